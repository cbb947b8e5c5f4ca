import { html } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import type { CardState } from '../../app/utils/constants/cards';
import { STR } from '../../app/utils/localization/STR';

function caption(globalstate: CardState): string {
  if (globalstate === CONST.STATE_VIRGIN) return STR.selectAll;
  return globalstate === CONST.STATE_NOLEARN ? STR.unselectAll : STR.ignoreAll;
}

/** The header answers a tap on "btn-global-state". */
export const exploreListSelection = (globalstate: CardState) => html`
  <div class="explore-type-list-header-selection">
    <button class="btn btn-global-state btn-global-state-explore-list" data-state=${globalstate}>${caption(globalstate)}</button>
  </div>`;
