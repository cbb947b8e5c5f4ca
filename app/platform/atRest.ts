import { clock } from './clock';

/** Resolves when the element has come to rest, at the latest after `limitMs`: in a hidden page, for one, nothing moves. */
export const atRest = (element: Element, limitMs: number): Promise<unknown> => Promise.race([stop(element), clock.wait(limitMs)]);

async function stop(element: Element): Promise<void> {
  // To ask at once would have the page laid out twice.
  await new Promise(requestAnimationFrame);
  await Promise.allSettled(element.getAnimations().map(({ finished }) => finished));
}
