import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { active } from './active';
import { getAppVersion } from './courseRecord';
import { getLocale } from './dates';

// Unit tests and scripts have no page.
const hasPage = () => 'document' in globalThis;

const classesOf = (language: string, variant: string | null) => (variant ? [language, variant, `${language}-${variant}`] : [language]);

/** Style sheets know the course by classes of the body: "en", and for a variant also "vorl" and "en-vorl". */
export function appendOriginalLangToBody(): void {
  if (!hasPage()) return;
  const { LANGUAGE_ORIGINAL, TYPE_VERSION } = active.LOCALIZED;
  document.body.classList.add(...classesOf(LANGUAGE_ORIGINAL, TYPE_VERSION));
}

/** After a change of course: the classes of the one left behind go, and a client's edition brings its own style sheet. */
export function updateCSS(previousType: string | null, previousCourse: string, previousLanguage: string): void {
  Logger.debugOnTopic('APP_SWITCH', 'Update the UI/CSS!');
  document.body.classList.remove(previousCourse, ...classesOf(previousLanguage, previousType));
  appendOriginalLangToBody();

  const sheetOf = (course: string) => document.getElementById(`custom_css_${course}`);
  const own = active.LOCALIZED.B2B && active.LOCALIZED.HOSTED_APP ? sheetOf(getAppVersion()) : null;
  for (const sheet of [sheetOf(previousCourse), sheetOf(getAppVersion())]) sheet?.toggleAttribute('disabled', sheet !== own);
  document.getElementById('main_css')?.toggleAttribute('disabled', own !== null);
}

/** Tells screen readers and the browser what language the texts are in. */
export function markPageLanguage(): void {
  if (hasPage()) document.documentElement.lang = getLocale();
}

/** In a browser the address names the interface language, so that a copied link opens in it. */
export function followInAddress(code: string): void {
  if (!hasPage() || !Device.isWeb) return;
  const address = new URL(location.href);
  address.searchParams.set('translation', code);
  history.replaceState(history.state, '', address);
}
