/*
 * Builds the newsletter and certificate forms as lit templates, filled with what is known of the
 * learner at the time of the call. Offline, both give way to a notice. No handlers are attached
 * here, so renaming a class or id breaks the page that looks for it.
 */
import { html } from 'lit-html';
import { CONST } from '../../constants/Constants';
import { Device } from '../../device/Device';
import { STR } from '../../localization/STR';
import { CachedVariable } from '../../variables/CachedVariable';
import { get_UserEmail } from './account';
import { offlineNotice } from './offlineNotice';

// Forms in texts of the course. The page that shows them knows their buttons by class and their fields by id.

const { FIRST_NAME, FULL_NAME } = CONST.VARIABLE;

/** To subscribe to the newsletter. */
export function get_mlForm() {
  if (!Device.isOnline()) return offlineNotice();
  return html`
    <fieldset class="mlFieldSet">
      <legend><span>${STR.joinMailingListTitle}</span></legend>
      <input type="text" id="fname" name="fname"
        value=${CachedVariable.get(FIRST_NAME) ?? ''} placeholder=${STR.yourName} aria-label=${STR.yourName}>
      <input type="email" class="email" id="email" name="email" autocorrect="off" autocapitalize="off"
        value=${get_UserEmail()} placeholder=${STR.yourEmail} aria-label=${STR.yourEmail}>
      <button type="button" class="btn btn-subscribeml">${STR.btnSuscribe}</button>
    </fieldset>`;
}

/** The learner gives their name once, and can have a certificate from then on. */
export function get_formCertificate() {
  if (!Device.isOnline()) return offlineNotice();
  const name = CachedVariable.get(FULL_NAME);
  // One flag drives both halves of the form. Without a name, the field and Save are enabled and
  // the certificate buttons disabled; with 'Ann' it is the reverse. An empty name counts as none.
  const hasName = !!name;
  // The stored name appears as the placeholder, since the value starts empty in both cases.
  return html`
    <fieldset class="certificate_field">
      <legend><span class="float_left">${STR.provideFullNameMsg}</span></legend>
      <input type="text" class="fullname" id="fullname" name="fullname" value="" maxlength="200"
        placeholder=${name || STR.provideFullNameMsg} aria-label=${STR.provideFullNameMsg} ?disabled=${hasName}>
      <button type="button" class="btn btn-save-fullname" ?disabled=${hasName}>${STR.Save}</button>
      <section class="pdf_container">
        <button type="button" class="btn btn-preview-certificate" ?disabled=${!hasName}>${STR.previewCertificate}</button>
        <button type="button" class="btn btn-get-certificate" ?disabled=${!hasName}>${STR.emailCertificate}</button>
      </section>
    </fieldset>
    <div id="pdfRendered"></div>`;
}
