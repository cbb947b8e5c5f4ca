import { html, nothing } from 'lit-html';

export type Action = { link: string; iconName: 'add' | 'edit' | 'help'; caption: string; line?: string };

export const rowActionViewTemplate = ({ link, iconName, caption, line }: Action) => html`
  <li class="action-row">
    <a class="row" href="#${link}" data-reverse="false">
      <i class="icon action-${iconName}"></i><div><h2>${caption}</h2>${line ? html`<p>${line}</p>` : nothing}</div>
    </a>
  </li>`;
