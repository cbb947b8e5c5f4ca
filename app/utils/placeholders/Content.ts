import { Logger } from '../base/Logger';
import { evaluateCondition } from './evaluateCondition';
import type { Value } from './providers';

/** What a span of the content asks for: `<span class="name format" id="parameter">`. */
export type Request = { name: string; format?: string; param: string };
/** `valueHtml` is the value as it is written. Both are missing when there is none. */
export type Answer = Request & { value?: Value; valueHtml?: string };

function toRequest({ className, id }: HTMLElement): Request {
  const [name = '', format] = className.split(' ');
  return { name, format: name.startsWith('card') ? 'card' : format, param: id };
}

/** Names hold no blank, so no two values share a key. */
const keyOf = ({ name, param }: Request) => `${name} ${param}`;

/** Markup of the course, parsed: without the blocks whose condition is false, and with places for values. */
export class Content {
  /** Each value once. Of two places for the same value the last one says how to write it. */
  readonly requests: Request[];
  readonly #template = document.createElement('template');
  readonly #places: { element: HTMLElement; key: string }[];

  constructor(html: string) {
    this.#template.innerHTML = html;
    removeFailingBlocks(this.#template.content);
    const spans = [...this.#template.content.querySelectorAll<HTMLElement>('span[class]')];
    const requests = spans.map(toRequest);
    this.#places = spans.map((element, i) => ({ element, key: keyOf(requests[i]!) }));
    this.requests = [...new Map(requests.map((request) => [keyOf(request), request])).values()];
  }

  /** A place without a value keeps its stand-by text. `isPlain` puts the values there without their elements. */
  fill(answers: Answer[], isPlain: boolean): string {
    const values = new Map(answers.map((answer) => [keyOf(answer), answer.valueHtml]));
    for (const { element, key } of this.#places) {
      const valueHtml = values.get(key);
      if (valueHtml === undefined) continue;
      if (isPlain || element.getAttribute('plain') === 'true') element.outerHTML = valueHtml;
      else element.innerHTML = valueHtml;
    }
    return this.#template.innerHTML;
  }
}

function removeFailingBlocks(content: DocumentFragment): void {
  for (const block of content.querySelectorAll<HTMLElement>('div[data-type="condition"]')) {
    // It may have gone with a block around it.
    if (!content.contains(block)) continue;
    try {
      if (!evaluateCondition(block.dataset.condition ?? '')) block.remove();
    } catch (error) {
      Logger.error(`ERROR WHILE EVALING A CONDITIONAL BLOCK IN ZORV PAGE\n${(error as Error).message}`);
    }
  }
}
