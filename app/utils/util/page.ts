const locales: Partial<Record<string, string>> = { en: 'en_US', it: 'it_IT', fr: 'fr_FR', pt: 'pt_BR', es: 'es_ES', de: 'de_DE' };

/** As the push service names them. Other languages have none. */
export const getLanguageAndRegion = (language: string): string | undefined => locales[language];

/** A query parameter of the page's address; empty when there is none. */
export const getParameterByName = (name: string): string => new URLSearchParams(globalThis.location?.search).get(name) ?? '';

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
