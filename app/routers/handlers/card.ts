import '../../../style/card.css';
import { hashHistory } from '../../platform/hashHistory';
import { CONST } from '../../utils/constants/Constants';
import { AdvancedFlashCardsView } from '../../views/card/AdvancedFlashCardsView';
import { CardEditView } from '../../views/card/CardEditView';
import { CardView } from '../../views/card/CardView';
import { UserCategoryView } from '../../views/card/UserCategoryView';
import { AppView } from '../../views/shell/AppView';
import type { AnyView } from '../../views/shell/View';
import type { Handlers } from '../families';

/** On the way back, the screen that is kept on the panel may be that of another card. */
const open = (view: AnyView) => AppView.open(view, { isConsiderOptions: true, viewOptions: view.options });

function card(cardId = '', mode?: string, category: string = CONST.USER_CARDS_ROOT_CAT_ID): void {
  // After a reload or a step through the history the card is no longer news.
  const isJustCreated = mode === 'createAnother' && hashHistory.isLedByApp();
  open(mode === 'edit' ? new CardEditView({ cardId }) : new CardView({ cardId, anotherIn: isJustCreated ? category : undefined }));
}

export const handlers: Handlers<'card'> = {
  card,
  newCard: (category, word) => open(new CardEditView({ cardId: undefined, category, word })),
  newCategory: (id = '') => open(new UserCategoryView({ mode: 'new', id })),
  editCategory: (id = '') => open(new UserCategoryView({ mode: 'edit', id })),
  advancedFlashCards: () => open(new AdvancedFlashCardsView({})),
};
