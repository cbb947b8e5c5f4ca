import { Emitter } from '../../platform/Emitter';
import { storage } from '../../platform/storage';
import { Logger } from '../base/Logger';
import type { Tips } from '../base/TipParams';
import { UI } from '../base/UI';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { type CardEvent, type Tooltip, type TooltipRecord, tooltips, withTeacher } from './tooltips';

const ACTIVATED = 'ZORV.TUTORIAL.activated';
const displayedKey = (id: string) => `ZORV.TUTORIAL.tooltip.${id}.displayed`;

const NEXT_TIP_MS = 100;
const AFTER_TURN_MS = 200;

/** By page hash, by the id of a tip, or by the name of a collection, whose tips come one at a time. */
const table = new Map<string, TooltipRecord[]>();
/** No tip shows before `init` has taken it. */
let calloutMgr: Tips | undefined;
/** The graded step whose tip is due when a card has been turned. */
let armedPage: '#learn/review/none' | '#learn/evaluation/none' | undefined;
let afterTurn: ReturnType<typeof setTimeout> | undefined;
let currentTooltip: TooltipRecord | undefined;

const write = (record: TooltipRecord, key = record.id): void => void table.set(key, [record]);
const writeOwn = (id: string, tooltip: Tooltip) => write(withTeacher(id, tooltip));

/** Tips at the first use of a control: which is shown, where and when. The screens with cards trigger its events. */
export const Tutorial = Object.assign(new Emitter<Record<CardEvent, void>>(), {
  init(): void {
    calloutMgr = UI.tips;
    write(tooltips.learningStep(), '#learn/steps/listening');
    if (Localization.isMonoLingual()) write(tooltips.beforeSolution(), '#learn/learnTO');
    write(tooltips.cardsToLearn());
    if (Device.isNativeShell) write(tooltips.leaderboardTroubleshooting());
  },

  prepareEvaluationTooltip: () => write(tooltips.afterEvaluation(), '#learn/evaluation/none'),
  prepareReviewTooltip: () => write(tooltips.afterReview(), '#learn/review/none'),
  prepareDashboardTooltip: () => write(tooltips.dashboard(), '#dashboard'),
  prepareExploreTooltips(): void {
    const onClose = () => setTimeout(() => Tutorial.displayTooltip('#explore_category_search'), NEXT_TIP_MS);
    write({ ...tooltips.categoryList(), onClose }, '#explore');
    write(tooltips.categorySearch(), '#explore_category_search');
    write(tooltips.cardsToReview());
  },
  prepareFavouritesTooltip: writeOwn,
  prepareFirstUseTooltip: (tooltip: Tooltip) => write({ id: '#index_first_use', ...tooltip }, '#index'),
  prepareFirstAppSwitchUseTooltip: (tooltip: Tooltip) => writeOwn('first_usage_merged_app', tooltip),
  prepareNonLatinKeyboardTooltip: (tooltip: Tooltip) => writeOwn('no_latin_tooltip', tooltip),
  prepareReviewCounterTooltip: (tooltip: Tooltip) => write(tooltips.reviewCounter(tooltip)),
  prepareTTSOnExamplesTooltip: (target: Element) => write(tooltips.example(target)),
  prepareTranscriptAlphabetExplanationTooltip: (target: Element) => write(tooltips.transcript(target)),

  /** Appends a tip to a collection. One that is there keeps its place, but its screen may have been drawn anew, in another language. */
  addTooltip(id: string, tooltip: Tooltip, collection = id): void {
    const records = table.get(collection) ?? [];
    const known = records.find((record) => record.id === id);
    if (known) Object.assign(known, withTeacher(id, tooltip));
    else table.set(collection, [...records, withTeacher(id, tooltip)]);
  },
  containsTooltip: (id: string): TooltipRecord[] | undefined => table.get(id),
  removeTooltip: (id: string): void => void table.delete(id),

  /** Shows the first tip of the entry that is due and whose target can be seen. An entry with a leading "#" is due only on its page. */
  displayTooltip(id: string): void {
    if (!calloutMgr || !Tutorial.isActivated()) return;
    if (!id.startsWith('#') || id.includes(location.hash)) table.get(id)?.some(showIfDue);
    Tutorial.setSpecificHandlers(id);
  },
  cleanAndDisplayTooltip(id: string): void {
    Tutorial.cleanCurrentTooltip();
    Tutorial.displayTooltip(id);
  },
  showDelayedTooltip: (id: string, delayMs: number): void => void setTimeout(() => Tutorial.cleanAndDisplayTooltip(id), delayMs),
  cleanCurrentTooltip: (): void => calloutMgr?.hide(),

  setSpecificHandlers(page: string): void {
    if (page === '#learn/review' || page === '#learn/review/none') armedPage = '#learn/review/none';
    if (page === '#learn/evaluation' || page === '#learn/evaluation/none') armedPage = '#learn/evaluation/none';
  },

  activate: () => storage.set(ACTIVATED, 'true'),
  desactivate: () => storage.set(ACTIVATED, 'false'),
  isActivated: (): boolean => storage.get(ACTIVATED) !== 'false',

  setTooltipDisplayed: (id: string) => storage.set(displayedKey(id), 'true'),
  resetTooltip: (id: string) => storage.set(displayedKey(id), 'false'),
  isTooltipDisplayed: (id: string): boolean => storage.get(displayedKey(id)) === 'true',

  /** Every tip will show once more. */
  reset(): void {
    Tutorial.activate();
    Tutorial.cleanCurrentTooltip();
    for (const [key] of storage.entries()) if (/ZORV.TUTORIAL.tooltip.*displayed/.test(key)) storage.set(key, 'false');
    Tutorial.init();
  },
});

/** Answers whether the tip is on show now. */
function showIfDue(record: TooltipRecord): boolean {
  const { id, target: wanted, placement = 'top', alwaysShow } = record;
  if (!alwaysShow && Tutorial.isTooltipDisplayed(id)) return false;
  const found = typeof wanted === 'string' ? [...document.querySelectorAll(wanted)] : [wanted];
  if (!found.length) Logger.error(`Tooltip ERR: element not found for tooltip: ${id}`);
  const targets = found.filter(calloutMgr!.canPointAt);
  if (!targets.length) return false;
  if (calloutMgr!.shownId() === id) return true;
  calloutMgr!.show({ ...record, targets, placement });
  Tutorial.setTooltipDisplayed(id);
  currentTooltip = record;
  return true;
}

/** The tip on the answers is in the table only for this moment, so it never shows on the front of a card. */
function showAfterSolution(page: string): void {
  if (page === '#learn/review/none') Tutorial.prepareReviewTooltip();
  else Tutorial.prepareEvaluationTooltip();
  Tutorial.displayTooltip(page);
  Tutorial.removeTooltip(page);
}

Tutorial.on('turnCard', () => {
  const page = armedPage?.includes(location.hash) ? armedPage : undefined;
  if (page || currentTooltip?.closesAt === 'turnCard') Tutorial.cleanCurrentTooltip();
  if (page) afterTurn = setTimeout(() => showAfterSolution(page), AFTER_TURN_MS);
});

Tutorial.on('nextCard', () => {
  clearTimeout(afterTurn);
  if (currentTooltip?.closesAt === 'nextCard') Tutorial.cleanCurrentTooltip();
});
