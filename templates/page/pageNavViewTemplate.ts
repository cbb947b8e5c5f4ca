import { html, nothing } from 'lit-html';
import { Util } from '../../app/utils/base/Util';
import type { StoredCard } from '../../app/utils/database/cardClass';
import { STR } from '../../app/utils/localization/STR';
import type { PageView } from '../../app/views/page/PageView';

const arrow = (view: PageView, place: string, page: StoredCard | null) =>
  page
    ? html`<button class="btn-icon icon btn-changepage ${place}" aria-label=${Util.removeHtmlTags(page.title)}
        @click=${() => view.trigger('changePage', { href: `#page/${page.id}` })}></button>`
    : nothing;

/** The pages before and after this one, and the way back to its beginning. */
export const pageNavViewTemplate = (view: PageView) => html`
  <nav class="pageNav">
    ${arrow(view, 'nav-left', view.previousPage)}
    <button class="btn-icon icon scrollToTop" aria-label=${STR.toTop}></button>
    ${arrow(view, 'nav-right', view.nextPage)}
  </nav>`;
