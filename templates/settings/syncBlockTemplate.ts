import { html, nothing } from 'lit-html';
import { AccountManager } from '../../app/utils/account/AccountManager';
import { STR } from '../../app/utils/localization/STR';
import { DBSync } from '../../app/utils/sync/DBSync';
import type { SyncBlock } from '../../app/views/settings/SyncBlock';

/** The icons have no trade marks, so a provider goes by its name. */
const providers = { email: '', apple: '(Apple)', fb: '(Facebook)' };

function account(sync: SyncBlock) {
  const method = AccountManager.getAuthMethod();
  return html`
    <p class="sync-account ${providers[method] ? '' : 'icon'}" data-auth-method=${method}>${STR.account}${STR.colon} <b>${sync.userEmail}</b> ${providers[method]}</p>`;
}

// One button for both states, and never `disabled`, so that it keeps the keyboard's focus through a sync.
export const syncBlockTemplate = (sync: SyncBlock) => html`
  <div class="message sync-block">
    <div class="message-content">
      <h2>${STR.SaveProgressDesc}</h2>
      <p>${STR.startSyncDesc}</p>
      ${sync.userEmail ? account(sync) : nothing}
      ${sync.lastSyncDate ? html`<p class="lastSyncMessage">${STR.lastSync}${STR.colon} <span class="lastSyncDate">${sync.lastSyncDate}</span></p>` : nothing}
      <p class="sync-error">${sync.error || (sync.isSignedOut ? STR.syncFailWrongPasswordDescription : '')}</p>
    </div>
    <div class="message-icon message-teacher ${DBSync.syncing ? 'is-busy' : ''}"></div>
    <div class="pair">
      ${sync.userEmail ? html`<button class="btn-flat change-email" @click=${() => sync.changeEmail()}>${STR.changeAccount}</button>` : nothing}
      <button class="btn ${DBSync.syncing ? 'btn-sync-running' : 'btn-sync'}" aria-disabled=${DBSync.syncing} @click=${() => sync.setupAccountAndSync()}>
        ${DBSync.syncing ? `${STR.synchronizeInProgress}…` : sync.isSignedOut ? STR.goToAccountSettingsPage : STR.startSyncBtn}
      </button>
    </div>
  </div>`;
