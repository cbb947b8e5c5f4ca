import { expect, it } from 'vitest';
import texts from '../../../course/strings/en.json';
import { CONST } from './Constants';

it.each([
  // step, hidden steps → next step
  ['recordCompare', undefined, 'learnTO'],
  ['learnTO', 'none', 'writing'],
  ['learnTO', 'abc', 'writing'],
  ['learnTO', '3', 'evaluation'],
  ['recordCompare', '2:3', 'evaluation'],
  ['recordCompare', '3', 'learnTO'],
  ['recordCompare', '2:3:4', 'none'],
  ['evaluation', '3', 'none'],
  ['review', undefined, 'none'],
  ['no step', undefined, 'none'],
])('after %s with %s hidden comes %s', (step, hidden, next) => {
  expect(CONST.getNextLearningStepWithRestrictions(step, hidden)).toBe(next);
});

it('finds the place and the texts of a step by its name in the address', () => {
  expect(['writing', 'review', 'audio', 'chooseCard', 'finished', ''].map(CONST.getStepIndex)).toEqual([3, 5, 1, 4, 5, 0]);
  expect(CONST.getLearningStepByUrl('writing')).toBe('MODE_WRITE');
  expect(CONST.getLearningStepByUrl('audio')).toBeUndefined();
  expect(CONST.LEARNING_STEPS_STR_KEYS.MODE_WRITE).toBe('LearningStepWriting');
  expect(Object.keys(CONST.LEARNING_STEPS_ORDER)).not.toContain('MODE_REVIEW');
});

it('a card that was taken out of the review list goes back into review', () => {
  const mode = CONST.CARD_MODE_REMOVE_FROM_REVIEW;
  expect(CONST.getTypeFromClassState('is-learning', mode)).toBe(CONST.TYPE_REVIEW);
  expect(CONST.getTypeFromClassState('is-normal', mode)).toBe(CONST.TYPE_REVIEW);
  expect(CONST.getTypeFromClassState('is-normal', 'details')).toBe(CONST.TYPE_VIRGIN);
});

const content = CONST.ZORV_UPDATED_CONTENT_S3.S3_URL + CONST.ZORV_UPDATED_CONTENT_S3.BUCKET_NAME;
const builds = CONST.ZORV_S3_BUCKET_URL;
it.each([
  [CONST.getUpdatedContentTimestamp('web', 'de'), `${content}/web/de/timestamp.txt`],
  [CONST.getUpdatedContentLocation('android', 'en', 'en', 'fr'), `${content}/android/en/zorv_content_fr_en.json`],
  [CONST.getUpdatedContentForAppSwitchingLocation('ios', 'es', 'all'), `${content}/ios/es/sw/zorv_content_all_es.json`],
  [CONST.getUpdatedContentTestOnlyForAppSwitchingLocation('ios', 'es', 'fr'), `${content}/ios/es/swto/zorv_content_fr_es.json`],
  [CONST.getUpdatedContentSoundVersion('ios', 'es'), `${content}/ios/es/sound_version.txt`],
  [CONST.getUpdatedContentSoundVersion('ios', 'es', true), `${content}/ios/es/sw/sound_version.txt`],
  [CONST.getUpdatedContentSoundVersion('ios', 'es', true, true), `${content}/ios/es/swto/sound_version.txt`],
  [CONST.getS3LiteIOSAppsSoundLocation('en_7.mp3', 'en-vorl', 'en'), `${builds}/en-vorl/data/assets/sounds/en/sound/en_7.mp3`],
  [CONST.getNotificationsPermissionsFileS3Location('en'), `${builds}/en/permissions.html`],
])('builds %s', (address, expected) => {
  expect(address).toBe(expected);
});

it('puts what the learner typed into the address of the chat as it is', () => {
  const address = CONST.buildVivovudiAIUrl('$&[TYPE]@mail.example', 'premium', 'zh', 'pt-br');
  expect(address).toContain('&zorv_app_email=$&[TYPE]@mail.example&zorv_app_type=premium&');
  expect(address).toMatch(/&target_lang=zh&preferred=true&lang=pt-br$/);
  expect(CONST.buildVivovudiAIUrl('unknown', 'premium', 'es', 'fr')).not.toContain('&lang=');
});

it.each([
  // code, speech, sentence service, its pages, flag
  ['en', 'en-US', 'eng', 'eng', '🇬🇧'],
  ['fr', 'fr-FR', 'fra', 'fre', '🇫🇷'],
  ['pt', 'pt-BR', 'por', 'por', '🇧🇷'],
  ['ko', 'ko-KR', undefined, undefined, '🇰🇷'],
  ['ar', 'ar-XA', undefined, undefined, '🇸🇦'],
  ['nl', undefined, undefined, undefined, '🇳🇱'],
])('knows what others call "%s"', (code, speech, sentences, pages, flag) => {
  expect(CONST.getCodeLangSynthesis(code)).toBe(speech);
  expect(CONST.getTaetobaLangAbr(code)).toBe(sentences);
  expect(CONST.getTaetobaLangUIAbr(code)).toBe(pages);
  expect(CONST.getUnicodeFlagForLang(code)).toBe(flag);
});

it.each([
  ['cn', 'de', 'chinese-german'],
  ['ru', 'nl', 'russian-english'],
  ['es', 'fr', 'french'],
])('the dictionary from %s to %s is "%s"', (learned, translation, path) => {
  expect(CONST.getBilingualDictionaryURL(learned, translation)).toBe(path);
});

it('offers hosted editions on lite builds only, and a new list each time', () => {
  const hosted = ['en', 'nl'].map((lang) => ({ lang, apps: [{ app: `${lang}-firm`, description: 'Firm' }] }));
  const courses = (isLite: boolean) => CONST.getSupportedAppsList(isLite, hosted).flatMap(({ apps }) => apps.map(({ app }) => app));
  expect(courses(true)).toEqual(courses(false).toSpliced(5, 0, 'en-firm'));
  CONST.getSupportedAppsList(true, hosted)[0]!.apps.pop();
  expect(courses(true)).toContain('en-firm');
});

it.each([
  ['10.6', '10.70', true],
  ['10.60', '10.70', true],
  ['10.60', '10.80', false],
  ['10.50', '10.70', false],
])('from %s to %s forces a check: %s', (found, running, forced) => {
  expect(CONST.doesCurrentVersionApplyForDBReloadOrForcedUpgrade(found, running)).toBe(forced);
});

it('has a reminder for each day of the first four weeks, then one a month, and the texts of all', () => {
  const days = (message: (day: number) => object | undefined) => Array.from({ length: 200 }, (_, day) => day).filter(message);
  const first = Array.from({ length: 29 }, (_, index) => index + 1);
  expect(days(CONST.getNotStartedLearningMessageByDay)).toEqual(first);
  expect(days(CONST.getStartedLearningMessageByDay)).toEqual([...first, 60, 90, 120, 150, 180]);
  expect(CONST.getStartedLearningMessageByDay(23)?.TITLE).toBe('startToReviewSecondWeeksNotif_title_1');
  expect(CONST.getStartedLearningMessageByDay(180)?.TITLE).toBe('startToReviewLastMonthNotif_title_5');

  const tables = [
    CONST.EVERGREEN_PUSH_MESSAGES,
    CONST.EVERGREEN_PUSH_MESSAGES_AFTER_LEARNING,
    CONST.EVERGREEN_PUSH_MESSAGES_BEFORE_LEARNING,
  ];
  const keys = tables.flatMap((table) => Object.values(table)).flatMap(({ TITLE, MSG }) => [TITLE, MSG]);
  expect(keys.filter((key) => !(key in texts))).toEqual([]);
});
