import { Emitter } from '../../platform/Emitter';
import { CONST } from '../constants/Constants';
import { LocalParams } from '../device/LocalParams';
import { CachedVariable } from './CachedVariable';

const { DARK_MODE_ENABLED_VARIABLE } = CONST;
const systemIsDark = globalThis.matchMedia?.('(prefers-color-scheme: dark)');

function isDark(): boolean {
  const chosen = LocalParams.getParam(DARK_MODE_ENABLED_VARIABLE);
  return typeof chosen === 'boolean' ? chosen : !!systemIsDark?.matches;
}

const events = new Emitter<{ change: void }>();

const apply = () => {
  const sheet = document.querySelector<HTMLLinkElement>('#dark-mode-css');
  if (sheet) sheet.disabled = !isDark();
  events.trigger('change');
};

/** Day or night: what the learner chose, and until then what the system shows. */
export const theme = Object.assign(events, {
  isDark,

  /** The choice of the last start is known at once, so that the first screen does not flash. */
  init(): void {
    apply();
    systemIsDark?.addEventListener('change', apply);
  },

  /** Follows the learner's setting, if there is one. */
  checkDarkMode(): void {
    const isDark = CachedVariable.get(DARK_MODE_ENABLED_VARIABLE);
    if (typeof isDark === 'boolean') LocalParams.setParam(DARK_MODE_ENABLED_VARIABLE, isDark);
    else LocalParams.removeParam(DARK_MODE_ENABLED_VARIABLE);
    apply();
  },
});
