import { hashHistory } from '../../platform/hashHistory';
import { Util } from '../../utils/base/Util';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import { STR } from '../../utils/localization/STR';
import { DAOProxy } from '../../utils/placeholders/DAOProxy';
import { Leaderboards } from '../../utils/social/Leaderboards';
import { shareKavatriloByEmail } from '../../utils/social/shareKavatriloByEmail';
import { Tutorial } from '../../utils/social/Tutorial';
import { CachedVariable } from '../../utils/variables/CachedVariable';
import { DialogBox } from '../shell/DialogBox';
import { FAQView } from '../shell/help/FAQView';
import { downloadCertificate, previewCertificate, saveCertificateFullName } from './certificate/certificateTaps';
import { facebookPageOpen, openOtherZorvApp, rateKavatrilo } from './outsideTaps';
import { subscribeML } from './subscribeTap';
import type { TextView } from './TextView';

/** `element` is the one that the selector names, whichever of its parts was tapped. */
export type Tap = { event: Event; element: HTMLElement; view: Pick<TextView, 'el' | 'header' | 'pageId' | 'cardRows' | 'cardMode'> };

/** What the links and buttons of pages, remote pages and live content do. The first selector that fits acts. */
export const pageTaps: Record<string, (tap: Tap) => unknown> = {
  '.cardlist-btn-playsound': ({ element, view }) => view.cardRows.playSound(element),
  'button.cardlist-element-state': ({ element, view }) => view.cardRows.changeState(element as HTMLButtonElement, view.cardMode),
  '.btn-remindmelater': remindMeLater,
  'a.btn-ratezorv': rateKavatrilo,
  'a.btn-facebook-page': facebookPageOpen,
  '.other_zorv a, a[target="_system"][id*="other_zorv_"]': openOtherZorvApp,
  '.btn-sharezorv': shareKavatriloByEmail,
  '.btn-contact': () => FAQView.openContactForm(),
  '.btn-reportbug': reportbug,
  '.btn-subscribeml': subscribeML,
  '.btn-save-fullname': saveCertificateFullName,
  '.btn-preview-certificate': previewCertificate,
  '.btn-get-certificate': downloadCertificate,
  '.btn-showLeaderBoard': showLeaderBoard,
  '.btn-resettutorial': resetTutorial,
};

function reportbug({ view: { pageId, header } }: Tap): Promise<void> {
  const about = ['PAGE', pageId, Util.removeHtml(header?.title ?? '')].filter(Boolean).join(' - ');
  return FAQView.openContactForm(`${about} - \n\n${STR.descPb}`, pageId);
}

/** Who asks for the game service's boards has switched it on. */
async function showLeaderBoard(): Promise<void> {
  if (!Leaderboards.isGameCenterAvailable()) return ZORV.trigger('gotoURL', 'leaderBoards');
  await CachedVariable.set(CONST.GAME_SERVICES_ENABLED_VARIABLE, true);
  await Leaderboards.setupGameCenter(true);
}

async function resetTutorial(): Promise<void> {
  Tutorial.reset();
  await DialogBox.show({ message: STR.resetTutorialDone });
}

/** The bonus will be offered again. */
async function remindMeLater({ view }: Tap): Promise<void> {
  if (view.pageId) await DAOProxy.deleteCardStat(view.pageId);
  await DialogBox.show({ message: STR.SeeBonusAgain });
  hashHistory.back();
}
