import { mail } from '../../platform/mail';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { Analytics } from '../native/Analytics';
import { DAOProxy } from '../placeholders/DAOProxy';
import { DynSTR } from '../placeholders/DynSTR';

/** Drafts an e-mail that recommends the app, or tells the learner why it cannot. */
export async function shareKavatriloByEmail(): Promise<void> {
  if (!Device.isOnline()) return void UI.dialog({ message: STR.needConnectionForThisPage });
  Analytics.trackEvent('marketing', 'emailComposer', 'show', 1);
  if (Device.isKindleFire) void UI.dialog({ message: STR.notAvailableOnKindleFire });
  else if (mail.hasComposer() && !Device.isAndroid) await compose().catch(tellFailure);
  else mail.draftText(STR.AppName, toText(await fill(STR.shareMsgEmailPlain, true)));
}

async function compose(): Promise<void> {
  if (await mail.hasAccount()) await mail.draftHtml(STR.AppName, await fill(STR.shareMsgEmail, false));
  else void UI.dialog({ title: STR.sendEmailTitle, message: STR.noEmailAccountConfigured });
}

function tellFailure(error: unknown): void {
  Logger.error(`The e-mail composer did not open: ${error}`);
  void UI.dialog({ title: STR.sendEmailTitle, message: STR.thereIsAPb });
}

/** A variant of a course that has a name of its own is recommended by that name. */
function fill(template: string, isPlain: boolean): Promise<string> {
  const isVariant = Localization.LOCALIZED.TYPE_VERSION && DynSTR.get_originalNamePlusVersionType();
  const named = isVariant ? template.replace(/\boriginalLngName\b/g, 'originalNamePlusVersionType') : template;
  return DAOProxy.replaceHTMLByValuePromise(named, null, isPlain);
}

function toText(messageHtml: string): string {
  const withBreaks = messageHtml.replace(/<\/?(br|p)\b[^>]*>/gi, '\n');
  return new DOMParser().parseFromString(withBreaks, 'text/html').body.textContent.trim();
}
