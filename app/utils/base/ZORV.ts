import { Emitter } from '../../platform/Emitter';
import { Latch } from '../../platform/Latch';

/** With a payload when the account form has run the sync that follows a sign-in. */
export type AccountFinished = { just_navigate: true } | undefined;

type ZorvEvents = {
  /** A route to open as a forward move; `extra` is a further segment. */
  gotoURL: string | { link: string; extra: string };
  gotoURLSkipWizard: string;
  /** Id of a content page to open. */
  showPage: string | number;
  needNetwork: void;
  /** The start wizard has ended. */
  exitWizard: void;
  /** The database is open and the variables are loaded. It comes again with every course switch. */
  dbIsReady: void;
  STRLoaded: void;
  STRChanged: void;
  tabletLayout: void;
  /** There is no newer content. */
  UPDATE_CHECK_DONE: void;
  backbuttonActivated: void;
  back_button_clicked: void;
  indexRenderUpdateMessage: void;
  /** The learner has progress worth keeping, and no account. */
  sync_reminder: void;
  /** The sync server has refused the stored credential, which is gone now: it comes once, whoever has started the sync. */
  credentialRefused: void;
  'app-paused': void;
  'app-resumed': void;
  /** Height of the phone's keyboard in pixels. */
  showKeyboard: number;
  hideKeyboard: void;
  removeCardFromLearning: number;
  updateCardFavourite: { cardId: number; favouriteState: boolean };
  parentCategoryInvalidate: string;
  /** The account page is done, or was skipped. */
  finished: AccountFinished;
  skip: void;
};

/** The app object: the bus for events that concern the whole app. The router is the only listener that navigates. */
class AppObject extends Emitter<ZorvEvents> {
  /** Open while the active course's database and variables can be used; "dbIsReady" announces it. */
  readonly course = new Latch();

  isDbReady = (): boolean => this.course.isOpen;
}

export const ZORV = new AppObject();
