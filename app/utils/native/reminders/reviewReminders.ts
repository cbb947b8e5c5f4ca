import { random } from '../../../platform/random';
import { HOUR_MS } from '../../base/dates';
import { Logger } from '../../base/Logger';
import { DBDAO } from '../../database/DBDAO';
import { DynValues } from '../../database/DynValues';
import type { Planned } from './addNotification';
import { textOf } from './textOf';

/** The numbers of a point's texts: for a learner without cards (one is drawn), with few cards due, and with many. */
type Texts = { beginner: number[]; few: number; many: number };

const MANY_DUE_ABOVE = 50;
const SECONDS_FOR_A_WORD = 10;

/** Hours from now. A point without texts is only counted, for the log. */
export const intervals: { hours: number; notif?: Texts }[] = [
  { hours: 4 },
  { hours: 9 },
  { hours: 12 },
  { hours: 16 },
  { hours: 24, notif: { beginner: [1], few: 1, many: 2 } },
  { hours: 31 },
  { hours: 36 },
  { hours: 42 },
  { hours: 48, notif: { beginner: [2], few: 3, many: 2 } },
  { hours: 56 },
  { hours: 72, notif: { beginner: [3], few: 4, many: 5 } },
  { hours: 96 },
  { hours: 120, notif: { beginner: [1, 2, 3], few: 6, many: 6 } },
  { hours: 144 },
  { hours: 168, notif: { beginner: [1, 2, 3], few: 7, many: 7 } },
  { hours: 720, notif: { beginner: [3], few: 8, many: 8 } },
  { hours: 1440, notif: { beginner: [3], few: 8, many: 8 } },
];

/** The invitations to come back, each with the cards that will be due by then. Rejects when those cannot be counted. */
export async function reviewReminders(nowMs: number, nbCardsKnown: number): Promise<Planned[]> {
  const timeOf = (hours: number) => nowMs + hours * HOUR_MS;
  const dueAt = await DBDAO.getNbCardsToReviewMultipleDates(intervals.map(({ hours }) => timeOf(hours)));
  if (dueAt.size === 0) throw new Error('The cards due were not counted.');
  return intervals.flatMap(({ hours, notif }) => {
    const due = dueAt.get(timeOf(hours))!;
    Logger.debug(`Due in ${hours} h: ${due}`);
    if (!notif) return [];
    const values = { nbToReview: DynValues.getNbCardsToReviewLimitedStrLater(due), nbCardsKnown, xSeconds: SECONDS_FOR_A_WORD };
    const text = textOf(keyOf(notif, nbCardsKnown, due), values);
    return { atMs: timeOf(hours), text, badge: DynValues.getNumberOfCardsToReviewLimitedLater(due) };
  });
}

function keyOf({ beginner, few, many }: Texts, known: number, due: number): string {
  if (known === 0) return `noCardsKnownNotif_${random.shuffled(beginner)[0]}`;
  if (due === 0) return 'noCardsToReview';
  return `cardsToReviewNotif_${due > MANY_DUE_ABOVE ? many : few}`;
}
