import { Device } from '../../utils/device/Device';
import { LevelTestMixin } from './levelTest/LevelTestMixin';
import type { PageMixinClass } from './PageMixin';
import { AccountSetupViewMixin } from './pages/AccountSetupViewMixin';
import { ChangeLevelViewMixin } from './pages/ChangeLevelViewMixin';
import { ChooseLanguageViewMixin } from './pages/ChooseLanguageViewMixin';
import { ChooseTimeToSpendViewMixin } from './pages/ChooseTimeToSpendViewMixin';
import { InlineVideoViewMixin } from './pages/InlineVideoViewMixin';
import { LearningObjectiveViewMixin } from './pages/LearningObjectiveViewMixin';
import { LocalNotificationsViewMixin } from './pages/LocalNotificationsViewMixin';
import { MixedChooseUILanguageOrAppViewMixin } from './pages/MixedChooseUILanguageOrAppViewMixin';
import { EndLevelTestMixin, MotivationView } from './pages/plainPages';
import { WelcomeViewMixin } from './pages/WelcomeViewMixin';

/** The mixins that this device has, in the order in which each phase runs. */
export const pageMixins = (): PageMixinClass[] => [
  WelcomeViewMixin,
  ...(Device.getPlatform() === 'ios' ? [MixedChooseUILanguageOrAppViewMixin, MotivationView] : [ChooseLanguageViewMixin]),
  ChangeLevelViewMixin,
  LearningObjectiveViewMixin,
  ChooseTimeToSpendViewMixin,
  LevelTestMixin,
  EndLevelTestMixin,
  InlineVideoViewMixin,
  ...(Device.isIOS ? [LocalNotificationsViewMixin] : []),
  AccountSetupViewMixin,
];
