/*
 * Handles the three buttons of the certificate form: saving the full name, previewing the document
 * and having it sent by e-mail. Saving stores the name that certificateFields later reads for the
 * other two. Preview and delivery run inside whileBusy and end in a dialog when they fail. How the
 * preview opens depends on the platform, which showPdf decides.
 */
import { html, render } from 'lit-html';
import { files } from '../../../platform/files/files';
import { fileViewer } from '../../../platform/files/fileViewer';
import { inAppBrowser } from '../../../platform/inAppBrowser';
import { openOutside } from '../../../platform/openOutside';
import { accountServer, statusOf, TOO_MANY_REQUESTS } from '../../../utils/account/accountServer';
import { Logger } from '../../../utils/base/Logger';
import { Util } from '../../../utils/base/Util';
import { CONST } from '../../../utils/constants/Constants';
import { Device } from '../../../utils/device/Device';
import { STR } from '../../../utils/localization/STR';
import { get_UserEmail } from '../../../utils/placeholders/dynstr/account';
import { savedForms } from '../../../utils/sync/savedForms';
import { CachedVariable } from '../../../utils/variables/CachedVariable';
import { VariableScope } from '../../../utils/variables/VariableScope';
import { whileBusy } from '../../commons/whileBusy';
import { DialogBox } from '../../shell/DialogBox';
import type { Tap } from '../pageTaps';
import { certificateFields } from './certificateFields';

// The buttons of the certificate's form.

const LONGEST_WAIT_MS = 30_000;
const DOWNLOADED_FILE = 'KavaTrilo/certificate.pdf';

/**
 * A function, because the time starts to run when the signal is made: each request needs a new
 * one.
 */
const inTime = () => ({ signal: AbortSignal.timeout(LONGEST_WAIT_MS) });

/** The name is given once, for all courses. */
export async function saveCertificateFullName({ element }: Tap): Promise<void> {
  // The fieldset is the whole form; the steps below look up the name and the buttons within it.
  const form = element.closest('fieldset')!;
  const name = form.querySelector('input')!.value;
  if (!name.trim()) return void DialogBox.show({ message: STR.FillRequiredFields });
  const answer = await DialogBox.show({
    message: { key: 'confirmFullNameMsg', values: { full_name: name } },
    btnOK: STR.Yes,
    btnNO: STR.No,
  });
  if (answer !== 'ok') return;
  // Stored under the user's scope and not the course's, which is what makes one name serve all
  // courses.
  await CachedVariable.set(CONST.VARIABLE.FULL_NAME, name, VariableScope.USER_SCOPE);
  savedForms.send();
  // Locks the name and its button once saved, while the controls inside .pdf_container become
  // usable.
  for (const control of form.querySelectorAll<HTMLButtonElement>('input, button')) control.disabled = !control.closest('.pdf_container');
  // The button just tapped may now be disabled, so the focus moves on to the next step. This must
  // follow the loop, since a disabled button cannot take the focus.
  form.querySelector<HTMLElement>('.btn-preview-certificate')!.focus();
}

export async function previewCertificate({ view }: Tap): Promise<void> {
  // Any answer but ok leaves before the figures are gathered or a request is made.
  if ((await DialogBox.show({ message: STR.certificateLoadingTime })) !== 'ok') return;
  const address = `${CONST.zorvUtilsBaseURL}/account/previewCertificate?${await certificateFields()}`;
  try {
    await whileBusy(() => showPdf(address, view.el.querySelector('#pdfRendered')), STR.certificateBusy);
  } catch {
    // The error may hold the address, and that the learner's name.
    Logger.warn('The preview of the certificate failed.');
    await DialogBox.show({ message: STR.certificatePreviewFailureMsg });
  }
}

/**
 * Without a valid address it stops before any request. The dialog of success names the same
 * address that was checked.
 */
export async function downloadCertificate(): Promise<void> {
  const address = get_UserEmail();
  if (!Util.isValidEmail(address)) return void DialogBox.show({ message: STR.needSetupAccountFirst });
  const fields = await certificateFields();
  try {
    await whileBusy(() => accountServer.post('sendEmailPDFCertificate', fields, CONST.zorvUtilsBaseURL), STR.certificateBusy);
  } catch (error) {
    // Returning here keeps the message of success from following a failure.
    return void DialogBox.show({ message: reasonOf(error) });
  }
  await DialogBox.show({ message: { key: 'certificateDeliveredMsg', values: { email_address: address } } });
}

function reasonOf(error: unknown): string {
  // A newsletter's address is stored like an account's, and only the server can tell them apart.
  if (statusOf(error) === 404) return STR.needSetupAccountFirst;
  // Only a 404 and too many requests have a message of their own; any other failure, a broken
  // connection included, gets the general one.
  return statusOf(error) === TOO_MANY_REQUESTS ? STR.certificateTooOftenMsg : STR.certificateDeliveryFailureMsg;
}

/**
 * Tries the ways to show the document in order: a frame in the page, the in-app browser on iOS, a
 * downloaded file in other native shells, and a new tab elsewhere. Each way rejects when the check
 * fails, which makes previewCertificate show its failure message.
 */
async function showPdf(address: string, place: HTMLElement | null): Promise<void> {
  if (fileViewer.showsPdfInPage()) return check(address).then(() => showInFrame(address, place));
  if (Device.isNativeShell && Device.isIOS) return check(address).then(() => inAppBrowser.open(address, STR.Close));
  if (Device.isNativeShell) {
    await check(address);
    // Replaces the stored file's content before the viewer opens it, so the download has to be
    // awaited.
    await files.download(address, DOWNLOADED_FILE, inTime());
    return fileViewer.open(DOWNLOADED_FILE);
  }
  // A browser opens a tab only right after a tap.
  openOutside(address);
  // The tab is open already; the check only decides whether the learner is told of a failure.
  await check(address);
}

/** No viewer tells whether it got the document. */
async function check(address: string): Promise<void> {
  // HEAD asks for the status and headers alone, without transferring the document.
  const { ok, headers } = await fetch(address, { method: 'HEAD', ...inTime() });
  // A successful answer with another type, such as an error page in HTML, counts as a failure, and
  // so does one without a type.
  if (!ok || !headers.get('Content-Type')?.includes('pdf')) throw new Error('No certificate came');
}

/** A new frame each time: a new address in the old one would be a step of the history. */
function showInFrame(address: string, place: HTMLElement | null): void {
  const holder = document.createElement('div');
  render(html`<iframe title=${STR.previewCertificate} src="${address}#view=FitH&navpanes=0"></iframe>`, holder);
  // Takes the place of an earlier preview, so repeated taps do not pile up frames. Without a place
  // nothing shows.
  place?.replaceChildren(holder);
  place?.scrollIntoView({ block: 'nearest' });
}
