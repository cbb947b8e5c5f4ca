import { fillText, STR } from '../../localization/STR';
import { DynSTR } from '../../placeholders/DynSTR';

/** The text of that key with its values and the language's name filled in; undefined when the course lacks it. */
export const textOf = (key: string, values: Record<string, string | number>): string | undefined =>
  STR[key] && fillText(STR[key], { lngName: DynSTR.getOriginalLanguageName() ?? '', ...values });
