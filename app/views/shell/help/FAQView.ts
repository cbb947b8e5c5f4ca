import { inAppBrowser } from '../../../platform/inAppBrowser';
import { openOutside } from '../../../platform/openOutside';
import { settings } from '../../../platform/settings';
import { ZORV_FAQ_URL } from '../../../utils/constants/servers';
import { Device } from '../../../utils/device/Device';
import { Localization } from '../../../utils/localization/Localization';
import { STR } from '../../../utils/localization/STR';
import { savedLanguage } from '../../../utils/localization/savedLanguage';
import { DialogBox } from '../DialogBox';
import { compileUserData } from './compileUserData';

const CONTACT_FORM = '/category/5/entry/contactForm/';
const START_PROBLEMS = '/category/4/entry/81/';
const STORES = /^(market:|amzn:|itms-apps:|https?:\/\/(play\.google\.com|(apps|itunes)\.apple\.com|(www\.)?amazon\.[a-z.]+)\/)/;

// Help is needed most when not even the string table has come.
const builtIn = { language: 'en', done: 'Done', offline: 'Sorry, but this page requires an internet connection' };

/** While the site covers the app: what ends the listening to it. */
let listening: (() => void)[] = [];

/** The help site, which covers the app on a phone and opens beside it in a browser. Offline, the three `open…` say so instead. */
export const FAQView = {
  openHome: (): Promise<void> => ifOnline(async () => FAQView.show(await compileUserData())),

  /** The form starts with the message. A report names the card or page that it is about. */
  openContactForm: (message?: string, cardId?: number | string): Promise<void> =>
    ifOnline(async () => FAQView.show(await compileUserData(message, cardId), true)),

  openStartHelp: (): Promise<void> =>
    Device.isAndroid ? ifOnline(async () => FAQView.showSpecificURL(START_PROBLEMS, await compileUserData())) : FAQView.openContactForm(),

  compileUserData,

  show(userData: string, isContactForm = false): Promise<void> {
    const platform = Device.isNativeShell && Device.isAmazon ? 'kindle' : Device.getPlatform();
    if (isContactForm) return open(`${ZORV_FAQ_URL}#${platform}/${chosenLanguage()}${CONTACT_FORM}${userData}`);
    return open(`${ZORV_FAQ_URL}/#${platform}/${loadedLanguage()}/${userData}`);
  },

  showSpecificURL: (entryPath: string, userData: string): Promise<void> =>
    open(`${ZORV_FAQ_URL}#${Device.getPlatform()}/${chosenLanguage()}${entryPath}${userData}`),

  async close(): Promise<void> {
    if (!listening.length) return;
    stopListening();
    await inAppBrowser.close();
  },
};

const loadedLanguage = () => Localization.translationLoaded ?? builtIn.language;
const chosenLanguage = () => savedLanguage.get() ?? loadedLanguage();

async function ifOnline(openSite: () => Promise<void>): Promise<void> {
  if (Device.isOnline()) await openSite();
  else void DialogBox.show({ message: STR.needConnectionForThisPage ?? builtIn.offline });
}

function open(address: string): Promise<void> {
  stopListening();
  if (inAppBrowser.isAvailable()) listening = [inAppBrowser.onNavigate(follow), inAppBrowser.onClose(stopListening)];
  return inAppBrowser.open(address, STR.Done ?? builtIn.done);
}

function stopListening(): void {
  for (const stop of listening.splice(0)) stop();
}

/** The site closes itself by going to "closeFaq". The learner's own words in the record do not count. */
async function follow(address: string): Promise<void> {
  if (address.split('%7B')[0]!.includes('closeFaq')) return FAQView.close();
  if (!STORES.test(address) && !(Device.isAndroid && isMakersSite(address))) return;
  await FAQView.close();
  openOutside(address);
}

const isMakersSite = (address: string) => !!settings.siteLink && address.startsWith(settings.siteLink) && !address.startsWith(ZORV_FAQ_URL);
