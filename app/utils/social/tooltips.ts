import type { Side } from '../base/TipParams';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { fillText, STR } from '../localization/STR';

export type CardEvent = 'turnCard' | 'nextCard';

export type Tooltip = {
  /** An element, or a selector, of whose matches one that can be seen is chosen. */
  target: Element | string;
  title?: string;
  /** Markup. */
  content: string;
  /** "top", unless given. */
  placement?: Side;
  /** It shows at every request. */
  alwaysShow?: boolean;
  closesAt?: CardEvent;
  onClose?: () => void;
};

/** Under its id a tip is remembered as shown. */
export type TooltipRecord = Tooltip & { id: string };

/** The entry of whichever menu is on show. */
const LEARN_ENTRY = '#navbar_learn, #sideitem_learn';

const getTooltipContent = (text: string) => `<div class="message-icon message-teacher"></div><div>${text}</div>`;

export const withTeacher = (id: string, tooltip: Tooltip): TooltipRecord => ({
  ...tooltip,
  id,
  content: getTooltipContent(tooltip.content),
});

const tip = (id: string, target: Tooltip['target'], placement: Side, content: string, closesAt?: CardEvent) =>
  withTeacher(id, { target, placement, content, closesAt });

const learnedLanguageName = () => STR[`LngName_${Localization.LOCALIZED.LANGUAGE_ORIGINAL}`] ?? '';

/** The tips that no screen words itself. Functions, since the texts change with the language. */
export const tooltips = {
  learningStep: () => tip('learningstep', '.selected', 'top', STR.tooltipLearningStep),
  beforeSolution: () => tip('learning_practise_beforesolution', '.btn-returncard', 'top', STR.tooltipPractiseBeforesolution, 'turnCard'),
  afterEvaluation: () =>
    tip('learning_evaluation_aftersolution', '.btn-help', 'bottom', STR.tooltipLearningEvaluationAftersolution, 'nextCard'),
  afterReview: () => tip('learning_review_aftersolution', '.flashcard-actions', 'top', STR.tooltipLearningReviewAftersolution, 'nextCard'),
  example: (target: Element) => tip('tts_fail_on_examples', target, 'top', STR.tooltipTTSExamples),
  transcript: (target: Element) =>
    tip('tooltipTranscriptAlphabet', target, 'bottom', fillText(STR.tooltipTranscriptAlphabet, { LNG: learnedLanguageName() })),

  categoryList: () => tip('explore_category_list', '.list-row', 'bottom', STR.tooltipExploreCategoryList),
  categorySearch: () => tip('explore_category_search', '.btn-search', 'bottom', STR.tooltipExploreCategorySearch),
  cardsToLearn: () =>
    tip(`explore/${CONST.CATEGORY_CARDS_TO_LEARN}`, '.cardlist-element-state', 'bottom', STR.tooltipExploreCategoryDetails),
  cardsToReview: () => tip(`explore/${CONST.CATEGORY_CARDS_TO_REVIEW}`, '.btn-global-state', 'bottom', STR.tooltipRemoveCardsFromReview),

  dashboard: () => tip('dashboard_memorize', LEARN_ENTRY, 'bottom', STR.tooltipDashboardMemorize),
  reviewCounter: (tooltip: Tooltip): TooltipRecord => ({ ...tooltip, id: 'review_counter_tooltip', title: STR.Review, alwaysShow: true }),
  leaderboardTroubleshooting: (): TooltipRecord => ({
    id: 'leaderboard_troubleshooting',
    target: '.leaderboard-settings',
    title: STR.leaderboardTroubleshooting,
    content: Device.isIOS ? STR.leaderboardHowtoIOS : STR.leaderboardHowtoAndroid,
    alwaysShow: true,
  }),
};
