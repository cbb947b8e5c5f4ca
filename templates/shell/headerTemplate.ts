import { html, nothing } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { STR } from '../../app/utils/localization/STR';
import type { Header } from '../../app/views/shell/header';
import { courseFlagTemplate } from './courseFlagTemplate';

const leftButton = ({ left, logo }: Header) => {
  if (left === 'back') return html`<button class="btn-icon icon" data-back="true" aria-label=${STR.Back}></button>`;
  if (left === 'home') return html`<a class="btn-icon icon btn-home" href="#index" data-reverse="true" aria-label=${STR.menuHome}></a>`;
  return logo ? html`<i id="header-logo" class="face"></i>` : nothing;
};

const addButton = (category: string) =>
  html`<a class="btn-icon icon btn--add-card" href="#card/new/${category}" data-reverse="false" data-transition="down" aria-label=${STR.AddNewCard}></a>`;

const rightButtons = ({ helpId, searchBtn, isExplore, addcardCategory }: Header) => {
  if (helpId)
    return html`<a class="btn-icon icon btn-help" href="#page/${helpId}" data-reverse="false" data-transition="down" aria-label=${STR.help}></a>`;
  if (searchBtn)
    return html`${isExplore ? addButton('userCat_800') : nothing}
      <a class="btn-icon icon btn-search" href="#search" data-reverse="false" data-transition="down" aria-label=${STR.Search}></a>`;
  return addcardCategory ? addButton(addcardCategory) : nothing;
};

const searchField = (onSearch: (text: string) => void) =>
  html`<h1 class="only-heard">${STR.Search}</h1>
  <input class="search-field" type="search" maxlength="60" autocorrect="off" autocapitalize="off" spellcheck="false"
    placeholder="${STR.ClickToSearchShort} ..." aria-label=${STR.Search}
    @input=${(event: InputEvent) => onSearch((event.target as HTMLInputElement).value)} />`;

export const headerTemplate = (header: Header, isSyncing: boolean) => html`
  ${header.showLanguageSelection ? courseFlagTemplate() : nothing}
  ${leftButton(header)}
  ${header.onSearch ? searchField(header.onSearch) : html`<h1 id="pageTitle" class="page-title">${markup(header.title)}</h1>`}
  ${isSyncing ? html`<span class="btn-icon icon btn-sync" role="status" aria-label=${STR.synchronizeInProgress}></span>` : nothing}
  ${header.onSearch ? nothing : rightButtons(header)}`;
