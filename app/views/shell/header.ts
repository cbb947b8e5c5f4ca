import { render } from 'lit-html';
import { headerTemplate } from '../../../templates/shell/headerTemplate';
import { hashHistory } from '../../platform/hashHistory';
import { isEndOfSession, isHome } from '../../routers/routes';
import { Session } from '../../utils/learning/Session';
import { Localization } from '../../utils/localization/Localization';
import { offersCourseChoice } from './courseChoice';

/** What a screen wants in the bar above it. */
export type HeaderOptions = {
  /** May hold bold and the like, as card texts do. */
  title?: string;
  /** Content page that the help button opens. */
  helpId?: number;
  searchBtn?: boolean;
  /** Category of the new card that the "+" button makes. */
  addcardCategory?: string;
  /** Browsing: "+" stands beside the search button. */
  isExplore?: boolean;
  /** A field in place of the title; called with each change of its text. */
  onSearch?: (text: string) => void;
  /** The screen has a button of the class "btn-global-state", which gives all its cards one state. */
  globalstate?: { changeAllState(tap: Event): unknown };
  /** By default there is a way back, and from the end of a session the way home. */
  left?: 'back' | 'home' | 'none';
  /** Going back builds the screen before this one anew. */
  reload?: boolean;
};

export type Header = HeaderOptions & Required<Pick<HeaderOptions, 'left'>> & { logo: boolean; showLanguageSelection: boolean };

/** The indicator stays a moment, so that a short sync is seen at all. */
const SYNC_SHOWN_MS = 1000;

let header: Header = { left: 'none', logo: false, showLanguageSelection: false };
let isSyncing = false;
let hideSync: ReturnType<typeof setTimeout> | undefined;

/** There is one header; each screen draws it anew. */
export function renderHeader(options: HeaderOptions): void {
  const route = hashHistory.route();
  const left = options.left ?? (isEndOfSession(route) ? 'home' : 'back');
  header = {
    ...options,
    left,
    logo: isHome(route) && left === 'none' && Localization.LOCALIZED.HAS_LOGO,
    showLanguageSelection: isHome(route) && offersCourseChoice(),
  };
  draw();
  document.addEventListener('click', onGlobalStateTap);
}

function onGlobalStateTap(tap: Event): void {
  if (tap.target instanceof Element && tap.target.closest('.btn-global-state')) header.globalstate?.changeAllState(tap);
}

const bar = () => document.getElementById('defaultHeader')!;

function draw(): void {
  const { classList } = bar().parentElement!;
  classList.toggle('left-icon-set', header.left !== 'none');
  classList.toggle('logo-set', header.logo);
  classList.toggle('extra-left-icon-set', isSyncing);
  render(headerTemplate(header, isSyncing), bar());
}

function setIsSyncing(isRunning: boolean): void {
  isSyncing = isRunning;
  draw();
}

Session.on('syncingStatusChanged', (isRunning) => {
  clearTimeout(hideSync);
  if (isRunning) setIsSyncing(true);
  else hideSync = setTimeout(() => setIsSyncing(false), SYNC_SHOWN_MS);
});
