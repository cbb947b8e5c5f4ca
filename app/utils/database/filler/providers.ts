import type { TemplateResult } from 'lit-html';
import { markup } from '../../../platform/cleanHtml';
import { DynSTR } from '../../DynSTR';
import { STR } from '../../STR';
import type { StoredCard } from '../cardClass';
import { DBDAO } from '../DBDAO';
import { DBDAOStats } from '../DBDAOStats';
import { get_learningObjective } from './learningObjective';
import * as velocity from './velocity';

/** Null and undefined stand for no value. A text is written as text: markup comes as a template, which escapes what is put into it. */
export type Value = string | number | boolean | null | undefined | TemplateResult | ReturnType<typeof markup> | StoredCard[];

/** Answers the value of a placeholder, which may have a parameter, and a name within the name: "string.Save". */
export type Provider = (param: string, subName?: string) => Value | Promise<Value>;

const statistics = [
  'nbTotalStats',
  'nbCardKnown',
  'nbCardMature',
  'nbCardToReview',
  'nbCardToReviewTomorrow',
  'nbCardToReviewForSync',
  'nbUserCard',
  'Level',
  'nbDay',
  'averageTimeByCard',
  'totalReviewTime',
  'currentLearningStreak',
  'allTimeLearningStreak',
  'learningStreakHistory',
] as const;

/** The learner's password and way to sign in are no values for content. */
const dynamicStrings = [
  'originalLngName',
  'originalLngNameUpper',
  'originalLongLngName',
  'originalLngCode',
  'originalNamePlusVersionType',
  'shortExamVersionType',
  'translationLngName',
  'translationLngNameUpper',
  'translationLngCode',
  'languageGoal',
  'languageGoalImage',
  'currentLearningObjective',
  'currentLevelDescriptionCEFR',
  'objectiveQuestion',
  'timeToSpendQuestion',
  'Version',
  'DevicePlatform',
  'AppName',
  'UserEmail',
  'nameStore',
  'urlStoreReview',
  'urlZorvSite',
  'btnLikeFaceBookPage',
] as const;

/** Buttons and forms of features that the app does not have yet. Each feature registers its own when it comes. */
const notThereYet = [
  'contactFormButton',
  'resetTutorial',
  'showLeaderBoardBtn',
  'btnShareSocial',
  'htmlVideoTutorial',
  'mlForm',
  'formCertificate',
];

type Entry = [name: string, provider: Provider];

/** Everything that content can ask for by name, and nothing else. */
export const providers = new Map<string, Provider>([
  ...statistics.map((name): Entry => [name, (param) => DBDAOStats[`get_${name}`]?.(param)]),
  ...dynamicStrings.map((name): Entry => [name, () => DynSTR[`get_${name}`]()]),
  ...Object.entries(velocity).map(([name, provider]): Entry => [name.replace('get_', ''), provider]),
  ...notThereYet.map((name): Entry => [name, () => undefined]),
  ['learningObjective', get_learningObjective],
  ['nativeBtnLikeFaceBookPage', () => DynSTR.get_btnLikeFaceBookPage()],
  ['btnContinueReviewingStr', () => STR.btnContinueReviewingStr],
  ['ZorvVersion', () => markup(DynSTR.get_ZorvVersion())],
  ['string', (_, key = '') => (Object.hasOwn(STR, key) ? markup(STR[key]) : undefined)],
  ['cardsWithTag', (tag) => DBDAO.getCardsWithTag(tag)],
]);
