import type { Card } from '../../models/Card';
import { hashHistory } from '../../platform/hashHistory';
import { ZORV } from '../../utils/base/ZORV';
import { DynValues } from '../../utils/database/DynValues';
import { Device } from '../../utils/device/Device';
import { Session } from '../../utils/learning/Session';
import { AppView } from '../shell/AppView';
import type { FlashcardView } from './FlashcardView';
import type { StudySession } from './StudySession';

/** The learner opens the details of the card on show, and may mark it there or take it out of learning. */
export function followDetails(view: FlashcardView, session: StudySession): void {
  /** By the time its details come, the session may ask the next one. */
  let open: Card | undefined;
  // A browser may be closed at any moment.
  const syncInBrowser = () => void (Device.isWeb && Session.saveSessionData(true));

  view.on('showDetails', () => {
    open = session.currentCard;
  });
  view.listenTo(AppView, 'viewShown', ({ el }) => {
    if (el.id !== 'card') open = undefined;
  });
  view.listenTo(ZORV, 'updateCardFavourite', ({ cardId }) => {
    if (cardId === open?.id) syncInBrowser();
  });
  view.listenTo(ZORV, 'removeCardFromLearning', (id) => {
    if (!open || id !== open.id) return;
    session.remove(open);
    open = undefined;
    void DynValues.refreshValues();
    syncInBrowser();
    if (!session.currentCard) return view.finish();
    view.dealAgain();
    hashHistory.back();
  });
}
