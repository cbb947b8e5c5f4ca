import { render } from 'lit-html';
import { headerTemplate } from '../../templates/shell/headerTemplate';
import { hashHistory } from '../platform/hashHistory';
import { Localization } from '../utils/Localization';
import { Session } from '../utils/Session';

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
  /** By default there is a way back, and from the end of a session the way home. */
  left?: 'back' | 'home' | 'none';
};

const endOfSession = ['learn/evaluation/finished', 'learn/review/finished'];

/** The indicator stays a moment, so that a short sync is seen at all. */
const SYNC_SHOWN_MS = 1000;

let options: HeaderOptions = {};
let isSyncing = false;
let hideSync: ReturnType<typeof setTimeout> | undefined;

function draw(): void {
  const left = options.left ?? (endOfSession.includes(hashHistory.route()) ? 'home' : 'back');
  const isHome = ['', 'index'].includes(hashHistory.route());
  const hasLogo = isHome && left === 'none' && Localization.LOCALIZED.HAS_LOGO;
  const bar = document.getElementById('defaultHeader')!;
  bar.parentElement!.className = left === 'none' ? '' : 'left-icon-set';
  render(headerTemplate({ ...options, left, hasLogo, isSyncing }), bar);
}

/** There is one header; each screen draws it anew. */
export function renderHeader(wanted: HeaderOptions): void {
  options = wanted;
  draw();
}

Session.on('syncingStatusChanged', (isRunning) => {
  clearTimeout(hideSync);
  const update = () => {
    isSyncing = isRunning;
    draw();
  };
  if (isRunning) update();
  else hideSync = setTimeout(update, SYNC_SHOWN_MS);
});
