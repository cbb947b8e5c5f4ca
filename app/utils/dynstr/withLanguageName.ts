import { markup } from '../../platform/cleanHtml';
import { getOriginalLanguageName } from './languages';

/** A text of the interface, with the name of the learned language where it leaves room for it. */
export function withLanguageName(text: string) {
  const { body } = new DOMParser().parseFromString(text, 'text/html');
  for (const place of body.querySelectorAll('.originalLngName')) place.textContent = getOriginalLanguageName() ?? '';
  return markup(body.innerHTML);
}
