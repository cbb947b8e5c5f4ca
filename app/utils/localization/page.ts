import { Device } from '../Device';
import { active } from './active';
import { getLocale } from './dates';

// Unit tests and scripts have no page.
const hasPage = () => 'document' in globalThis;

/** Style sheets know the course by classes of the body: "en", and for a variant also "vorl" and "en-vorl". */
export function appendOriginalLangToBody(): void {
  if (!hasPage()) return;
  const { LANGUAGE_ORIGINAL, TYPE_VERSION } = active.LOCALIZED;
  const ofVariant = TYPE_VERSION ? [TYPE_VERSION, `${LANGUAGE_ORIGINAL}-${TYPE_VERSION}`] : [];
  document.body.classList.add(LANGUAGE_ORIGINAL, ...ofVariant);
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
