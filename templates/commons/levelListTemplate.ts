import { html, nothing } from 'lit-html';
import type { CategoryAttributes } from '../../app/models/Category';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { ChangeLevelBaseMixin } from '../../app/views/commons/ChangeLevelBaseMixin';
import { learnedLanguage } from './learnedLanguage';
import { rowStatMeterTemplate } from './rowStatMeterTemplate';

function levelRow(list: ChangeLevelBaseMixin, level: CategoryAttributes) {
  const isCurrent = list.isCurrent(level);
  return html`
    <li class="level-row ${isCurrent ? 'selected' : ''}" data-level=${level.level}>
      <button class="row" @click=${() => list.changeLevel(level)}>
        <div>
          <h2>${markup(level.name)} ${isCurrent ? STR.Current : nothing}</h2>
          <p>${markup(level.description)}</p>
          <p class="list-inset-row-samplecard" lang=${learnedLanguage()}>${level.sampleCards}</p>
        </div>
        ${rowStatMeterTemplate(level)}
      </button>
    </li>`;
}

export const levelListTemplate = (list: ChangeLevelBaseMixin) =>
  list.levels.length
    ? html`<ol id="changeLevelList" class="content-list">${list.levels.map((level) => levelRow(list, level))}</ol>`
    : nothing;
