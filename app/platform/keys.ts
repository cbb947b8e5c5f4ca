import { isField } from './isField';

type KeyHandler = (event: KeyboardEvent) => void;
export type KeyMap = Record<string, KeyHandler>;

/** Lets go of the keys again. */
type Release = () => void;

const maps = new Set<{ keys: KeyMap; isActive: () => boolean }>();

/** Many keyboards need AltGr, or Alt on a Mac, for letters such as "ñ" and "¿". */
const isLetterWithAlt = (event: KeyboardEvent) => event.getModifierState('AltGraph') || (event.altKey && /^\P{ASCII}$/u.test(event.key));
const isCommand = (event: KeyboardEvent) => event.metaKey || ((event.ctrlKey || event.altKey) && !isLetterWithAlt(event));

/**
 * The keyboard, for the whole page. Keys are named as in `KeyboardEvent.key`; "Enter" and " " on a focused
 * button or link stay with that control. While the learner types into a field, only keys of the form "field:Enter" act.
 */
export const keys = {
  /** `isActive` is asked at each key: a screen's keys rest while it is not shown or a dialog is open. The newest active map wins. */
  bind(map: KeyMap, isActive: () => boolean): Release {
    const entry = { keys: map, isActive };
    maps.add(entry);
    return () => void maps.delete(entry);
  },
};

/** The top row counts as digits on every layout: a French one writes "é" for 2, unless Shift is held. */
const digitOf = (event: KeyboardEvent) => (isField(event.target) ? undefined : /^Digit(\d)$/.exec(event.code)?.[1]);

const findHandler = (name?: string) => (name ? [...maps].findLast((one) => one.isActive() && name in one.keys)?.keys[name] : undefined);

function onKey(event: KeyboardEvent) {
  if (event.defaultPrevented || isCommand(event)) return;
  const name = isField(event.target) ? `field:${event.key}` : event.key;
  const pressesControl = ['Enter', ' '].includes(name) && event.target instanceof Element && event.target.closest('a, button, summary');
  const handler = !pressesControl && (findHandler(name) ?? findHandler(digitOf(event)));
  if (!handler) return;
  event.preventDefault();
  handler(event);
}

globalThis.document?.addEventListener('keydown', onKey);
