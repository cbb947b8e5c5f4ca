import { clock } from '../../platform/clock';
import { active } from './active';

/** Where the app's own code of a language is not the one that `Intl` and the page know. */
const standardCodes: Record<string, string> = { cn: 'zh', jp: 'ja', all: 'en' };

const units = [
  ['year', 365 * 86_400],
  ['month', 30 * 86_400],
  ['day', 86_400],
  ['hour', 3600],
  ['minute', 60],
] as const;

/** The interface language for `Intl` and for `lang` attributes. */
export function getLocale(): string {
  const code = active.translationLoaded ?? 'en';
  return standardCodes[code] ?? code;
}

/** A fraction has the decimal sign of the interface language. */
export const writeNumber = (value: number): string => value.toLocaleString(getLocale(), { useGrouping: false });

/** How long ago something was, in words of the interface language: "3 days ago". */
export function timeFromNow(timeMs: number): string {
  const seconds = (clock.now() - timeMs) / 1000;
  const [unit, size] = units.find(([, length]) => seconds >= length) ?? [];
  if (!unit) return new Intl.RelativeTimeFormat(getLocale(), { numeric: 'auto' }).format(0, 'second');
  return new Intl.RelativeTimeFormat(getLocale()).format(-Math.trunc(seconds / size), unit);
}
