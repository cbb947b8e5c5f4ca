import { storage } from '../../platform/storage';
import { breaksToBlanks } from './text';

const locales: Partial<Record<string, string>> = { en: 'en_US', it: 'it_IT', fr: 'fr_FR', pt: 'pt_BR', es: 'es_ES', de: 'de_DE' };

/** As the push service names them. Other languages have none. */
export const getLanguageAndRegion = (language: string): string | undefined => locales[language];

/** A query parameter of the page's address; empty when there is none. */
export const getParameterByName = (name: string): string => new URLSearchParams(globalThis.location?.search).get(name) ?? '';

/** A character takes two bytes. */
export const getLocalStorageSizeInKBytes = (): number =>
  (storage.entries().reduce((sum, [key, text]) => sum + key.length + text.length, 0) * 2) / 1024;

/** The text of the markup, in one line. What a template holds neither runs nor loads anything. */
export function removeHtml(html: string): string {
  const template = document.createElement('template');
  template.innerHTML = breaksToBlanks(html);
  return template.content.textContent;
}

export function clearInputFields(fields: Iterable<{ value: string }>): void {
  for (const field of fields) field.value = '';
}

/** With padding, border and margin. */
export const outerHeight = (element: Element): number => element.getBoundingClientRect().height + margins(element, 'top', 'bottom');
export const outerWidth = (element: Element): number => element.getBoundingClientRect().width + margins(element, 'left', 'right');

function margins(element: Element, ...sides: string[]): number {
  const style = getComputedStyle(element);
  return sides.reduce((sum, side) => sum + (Number.parseInt(style.getPropertyValue(`margin-${side}`), 10) || 0), 0);
}

type Fitting = {
  textContainer: Element;
  tries: number;
  /** Each step, as a part of the size at the start. */
  squeezeFactor: number;
};

/** Makes the element's text smaller, step by step, until its container is no higher than the element. */
export function dynamicFontSize(element: HTMLElement, { textContainer, tries, squeezeFactor }: Fitting): void {
  const { display } = element.style;
  element.style.display = 'block';
  const size = Number.parseFloat(getComputedStyle(element).fontSize);
  for (let step = 1; step <= tries && element.clientHeight < textContainer.clientHeight; step++)
    element.style.fontSize = `${size * (1 - step * squeezeFactor)}px`;
  element.style.display = display;
}
