import { html, nothing, type TemplateResult } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import { SoundSynthesis } from '../../app/utils/sound/SoundSynthesis';
import type { ConfigView } from '../../app/views/settings/ConfigView';
import { fontSize } from '../../app/views/settings/fontSize';
import { reverseDirection } from '../../app/views/settings/reverseDirection';
import { reviewMaximum } from '../../app/views/settings/reviewMaximum';
import type { Setting } from '../../app/views/settings/Setting';
import { soundSettings } from '../../app/views/settings/soundSettings';
import { switches } from '../../app/views/settings/switches';
import { actionRow, type Bound, group, numbers, type Row, rangeRow, selectRow, switchRow } from './settingRows';
import { syncBlockTemplate } from './syncBlockTemplate';

const LEVEL_TEST = '#startwizard/after/37/40/config';

/** The row of a setting, where that is offered. */
const offer = <Value>(view: ConfigView, setting: Setting<Value>, row: (bound: Bound<Value>) => TemplateResult) =>
  setting.isOffered?.() === false ? nothing : row({ value: setting.get(), onChange: (value) => view.change(setting, value) });

const toggle = (view: ConfigView, setting: Setting<boolean>, name: string, title: Row['title'], description: string) =>
  offer(view, setting, (bound) => switchRow({ name: `${name}-switch`, title, description }, bound));

const rate = (view: ConfigView, setting: Setting<number>, name: string, title: string, label: string) =>
  offer(view, setting, (bound) =>
    rangeRow({ name, title, description: html`${label}${STR.colon} <b>${bound.value}</b>`, min: 1, max: 10 }, bound),
  );

function voice(view: ConfigView, language: string, name: string, title: string) {
  const voices = SoundSynthesis.getVoicesList(language).map(({ voiceURI, name }) => ({ value: voiceURI, label: name }));
  return offer(view, soundSettings.voice(language), (bound) => selectRow({ name, title }, voices, bound));
}

const language = (view: ConfigView) =>
  selectRow(
    { name: 'translation-available', title: STR.chooseYourLanguageMsg },
    DynSTR.getSupportedTranslationWithLabel().map(({ name, label }) => ({ value: name, label })),
    { value: DynSTR.get_translationLngCode(), onChange: (code) => view.changeTranslation(code) },
  );

const reviewLength = ({ value, onChange }: Bound<number>) =>
  selectRow({ name: 'review_cards_select', title: STR.maxCardsPerReviewSession }, numbers(1, CONST.MAX_NB_CARDS_TO_REVIEW), {
    value: `${value}`,
    onChange: (count) => onChange(Number(count)),
  });

function direction(bound: Bound<number>) {
  const valueText = bound.value === reverseDirection.OFF ? STR.directionOff : `${STR.FromLevel}${STR.colon} ${bound.value}`;
  const languages = `${DynSTR.getOriginalLanguageName()} → ${DynSTR.getTranslationLanguageName()}`;
  const description = html`${STR.settingsChangeLearningWayLabel} <span class="direction-languages">${languages}</span> <b class="from-level">${valueText}</b>`;
  const range = { min: reverseDirection.OFF, max: CONST.CHANGE_DIRECTION_FROM_LEVEL_MAX_LEVEL, valueText };
  return rangeRow({ name: 'reverse_language_range', title: STR.settingsChangeLearningWayTitle, description, ...range }, bound);
}

const textSize = ({ value, onChange }: Bound<number>) =>
  actionRow(
    { title: STR.configAccessibilityTitle, description: html`${STR.configAccessibilityDesc}${STR.colon} <output>${value}</output>` },
    html`<button class="btn font-size-input" data-action="smaller" aria-label=${STR.fontSmaller} @click=${() => onChange(value - 1)}>−</button>`,
    html`<button class="btn font-size-input" data-action="bigger" aria-label=${STR.fontBigger} @click=${() => onChange(value + 1)}>+</button>`,
  );

const levelTest = (view: ConfigView) =>
  actionRow(
    { title: STR.levelTestTitleSettingsPage },
    html`<a class="btn btn-retake-testlevel" href=${LEVEL_TEST} data-reverse="false" @click=${() => view.retakeTestLevel()}>${STR.levelTestActionSettingsPage}</a>`,
  );

const objective = (view: ConfigView) =>
  actionRow(
    {
      title: STR.objectiveTitle,
      description: html`<span class="selected-learning-objective">${DynSTR.get_currentLearningObjective()}</span>`,
    },
    html`<button class="btn change-learning-objective" @click=${() => view.changeLearningObjective()}>${STR.change}</button>`,
  );

const updateContent = (view: ConfigView) =>
  actionRow(
    { title: STR.updateContent, description: STR.updateContentDesc },
    html`<button class="btn btn-reload-content" @click=${() => view.reloadContent()}>${STR.updateContent}</button>`,
  );

const notificationsHeading = (view: ConfigView) =>
  html`<span id="notifications_header" @click=${view.pushIdentifier.onTap}>${STR.notifications}</span>`;

const general = (view: ConfigView) =>
  group(
    undefined,
    Localization.isLanguageFixed() ? nothing : language(view),
    toggle(view, switches.syncPeriodically, 'sync-periodically', STR.autoSyncPeriodicallyTitle, STR.autoSyncOnStartupDesc),
    toggle(view, switches.notifications, 'localnotification', notificationsHeading(view), STR.switchNotificationsMsg),
    toggle(view, switches.gameServices, 'game-services', STR.Leaderboard, STR.settingsLeaderboardDescription),
  );

const practice = (view: ConfigView) =>
  group(
    STR.settingsPractice,
    offer(view, reviewMaximum, reviewLength),
    toggle(view, switches.frontExample, 'front-example', STR.switchExampleOnFrontTitle, STR.switchExampleOnFrontLabel),
    toggle(view, switches.images, 'images', STR.images, STR.switchImagesMsg),
    toggle(view, switches.transcription, 'transcription', STR.enableTranscriptionSetting, STR.enableTranscriptionSettingDescription),
    offer(view, reverseDirection, direction),
  );

const sound = (view: ConfigView) =>
  group(
    STR.settingsSound,
    toggle(view, switches.soundEffects, 'soundeffects', STR.settingsSoundEffectsTitle, STR.settingsSoundEffectsLabel),
    rate(view, soundSettings.speechRate, 'adjust-speech-rate-range', STR.ChangeSpeechSpeedTitle, STR.ChangeSpeechSpeedLabel),
    voice(view, DynSTR.get_translationLngCode(), 'change_voice_select', STR.changeVoiceTranslation),
    voice(view, DynSTR.get_originalLngCode(), 'change_original_voice_select', STR.changeVoiceOriginal),
    rate(view, soundSettings.playbackRate, 'adjust-playback-rate-range', STR.ChangeMp3SpeedTitle, STR.ChangeMp3SpeedLabel),
  );

const display = (view: ConfigView) =>
  group(
    STR.settingsDisplay,
    toggle(view, switches.darkMode, 'dark-mode', STR.darkModeTitle, STR.darkModeConfiguration),
    offer(view, fontSize, textSize),
  );

const course = (view: ConfigView) =>
  group(
    STR.settingsCourse,
    Localization.hasLevelTest() ? levelTest(view) : nothing,
    Localization.LOCALIZED.OBJECTIVE_KNOWN ? nothing : objective(view),
    updateContent(view),
  );

export const configViewTemplate = (view: ConfigView) => html`
  <div class="settings">
    ${syncBlockTemplate(view.sync)} ${general(view)} ${practice(view)} ${sound(view)} ${display(view)} ${course(view)}
  </div>`;
