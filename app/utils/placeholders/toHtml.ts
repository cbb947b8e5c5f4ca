import { render } from 'lit-html';
import { listCardsViewTemplate } from '../../../templates/commons/listCardsViewTemplate';
import { cleanHtml } from '../../platform/cleanHtml';
import { Logger } from '../base/Logger';
import { Localization } from '../localization/Localization';
import type { Value } from './providers';

/** The second class of a placeholder. Durations are in seconds. */
const formats = new Map<string, (value: Value) => unknown>([
  ['duration', (value) => Localization.secondsForHuman(Number(value))],
  ['duration2', (value) => Localization.secondsForHuman2(Number(value))],
  ['card', (value) => (Array.isArray(value) ? listCardsViewTemplate(value) : value)],
]);

const withoutFormat = (value: Value) => (typeof value === 'number' ? Localization.writeNumber(value) : value);

/** Text stays text. Only what comes as a template holds markup. */
export function toHtml(value: Value, format: string | undefined): string {
  const write = formats.get(format ?? '');
  if (format && !write) Logger.error(`getFormatedValue : unknown format : ${format}`);
  // Nothing loads in a document that is not shown.
  const hidden = document.implementation.createHTMLDocument();
  const place = hidden.createElement('div');
  render((write ?? withoutFormat)(value), place, { creationScope: hidden });
  return cleanHtml(place.innerHTML);
}
