import type { TemplateResult } from 'lit-html';
import { markup } from '../../platform/cleanHtml';
import type { StoredCard } from '../database/cardClass';
import { DBDAO } from '../database/DBDAO';
import { DBDAOStats } from '../database/DBDAOStats';
import { Statistics } from '../learning/Statistics';
import { DynSTR } from './DynSTR';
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
  'nameStore',
  'urlStoreReview',
  'urlZorvSite',
  'btnLikeFaceBookPage',
  'nativeBtnLikeFaceBookPage',
  'btnContinueReviewingStr',
  'btnShareSocial',
  'btnShareByEmail',
  'btnInviteFacebookFriends',
  'contactFormButton',
  'resetTutorial',
  'showLeaderBoardBtn',
  'htmlVideoTutorial',
  'mlForm',
  'formCertificate',
] as const;

type Entry = [name: string, provider: Provider];

/** Everything that content can ask for by name, and nothing else. */
export const providers = new Map<string, Provider>([
  ...statistics.map((name): Entry => [name, (param) => DBDAOStats[`get_${name}`](param)]),
  ...dynamicStrings.map((name): Entry => [name, () => DynSTR[`get_${name}`]()]),
  ...Object.entries(velocity).map(([name, provider]): Entry => [name.replace('get_', ''), provider]),
  ['learningObjective', get_learningObjective],
  ['learningStreakHistory', () => Statistics.getCurrentLearningStreakHistory()],
  ['UserEmail', () => DynSTR.get_UserEmail() || undefined],
  ['ZorvVersion', () => markup(DynSTR.get_ZorvVersion())],
  ['string', (_, key) => DynSTR.get_string(key)],
  ['cardsWithTag', (tag) => DBDAO.getCardsWithTag(tag)],
]);
