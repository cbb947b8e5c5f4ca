import { markup } from '../../platform/cleanHtml';

/** Puts values into the elements of a text that carry their names as classes: `<b class="nbCardKnown"></b>`. For a template. */
export function fillPlaces(text: string, values: Record<string, string | number | undefined>) {
  const { body } = new DOMParser().parseFromString(text, 'text/html');
  for (const [name, value = ''] of Object.entries(values))
    for (const place of body.getElementsByClassName(name)) place.textContent = `${value}`;
  return markup(body.innerHTML);
}
