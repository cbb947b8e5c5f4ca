import { html, nothing } from 'lit-html';
import type { Statistic } from '../../app/models/Statistics';
import { STR } from '../../app/utils/localization/STR';
import type { StatDetailView } from '../../app/views/progress/StatDetailView';
import { categoryPicture, PACKAGED_PICTURES } from '../commons/categoryPicture';
import { loadingTemplate } from '../shell/loadingTemplate';
import { messageTemplate } from '../shell/messageTemplate';

/** Without a network, the browser would draw an empty frame. */
const hidePicture = ({ target }: Event) => (target as Element).classList.add('invisible_class');

const picture = (image: Statistic['image']) =>
  image ? html`<img src="${PACKAGED_PICTURES}${categoryPicture(image)}" alt="" loading="lazy" @error=${hidePicture} />` : nothing;

const meter = ({ percent, value1, value2 }: Statistic) => html`
  <div class="meter-wrap p${percent ?? 0}">
    ${percent === undefined ? nothing : html`<span class="done">${value1}</span><span class="total">/${value2}</span>`}
  </div>`;

const row = (statistic: Statistic) => html`
  <li id=${statistic.id}><div class="row">${picture(statistic.image)}<div><h2>${statistic.name}</h2></div>${meter(statistic)}</div></li>`;

export function statDetailTemplate({ rows }: StatDetailView) {
  if (!rows) return loadingTemplate();
  if (!rows.length) return messageTemplate(html`<p>${STR.statNoRows}</p>`);
  // No row takes the focus, and the keys scroll only what has it.
  return html`<ul class="content-list meter-list" tabindex="0">${rows.map(row)}</ul>`;
}
