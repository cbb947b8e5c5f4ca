import type { Card } from '../../models/Card';
import { DatabaseError } from '../../platform/sql/DatabaseError';
import { Logger } from '../../utils/base/Logger';
import { CONST } from '../../utils/constants/Constants';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { Session } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { savedForms } from '../../utils/sync/savedForms';
import { DialogBox } from '../shell/DialogBox';

const countUnderReview = (cards: Card[]): number => cards.filter(({ state }) => state === CONST.STATE_LEARNING).length;

/** Runs `store`, which changes the states of cards of a list. A failure is told. Either way the cards say afterwards what is stored. */
export async function storeCardStates(cards: Card[], store: () => Promise<unknown>): Promise<void> {
  const underReview = countUnderReview(cards);
  await store().catch((error) => recover(cards, error));
  // A card that leaves the review, or comes back to it, changes the counts of home and of the menus.
  if (countUnderReview(cards) !== underReview) void DynValues.refreshValues();
  if (Device.isWebPlatform) savedForms.send();
  else if (Device.isWeb) void Session.saveSessionData(true);
}

async function recover(cards: Card[], error: unknown): Promise<void> {
  Logger.error(`The state of a card could not be stored: ${error}`);
  // The shell tells of a database that refuses to write. In a browser the change then holds until a reload.
  if (error instanceof DatabaseError) await Promise.allSettled(cards.map((card) => card.reload()));
  else void DialogBox.show({ message: STR.stateNotSavedMsg });
}
