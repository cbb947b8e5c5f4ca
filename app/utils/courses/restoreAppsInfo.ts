import { clock } from '../../platform/clock';
import { encodeBase64 } from '../base/encodings';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { STR } from '../localization/STR';
import { DynSTR } from '../placeholders/DynSTR';
import type { AuthMethod } from '../placeholders/dynstr/account';
import {
  getExistingAppsInfo,
  getOrSetLocalAppsInfo,
  storeAccountApps,
  storeLocalApps,
  type UserApp,
  type UserApps,
  withActiveCourse,
} from './userApps';

export type AppsCredentials = { username: string; password: string; authenticationMethod?: AuthMethod };
type Answer = { apps?: UserApp[] };

/** Asks the sync server for the account's courses. */
export async function fetchUserApps({
  username,
  password,
  authenticationMethod = CONST.AUTH_METHOD.EMAIL,
}: AppsCredentials): Promise<Answer> {
  const query = authenticationMethod === CONST.AUTH_METHOD.EMAIL ? '' : `authenticationMethod=${authenticationMethod}`;
  const response = await fetch(CONST.ZORV_GET_APPS_FOR_USER_URL + query, {
    method: 'POST',
    headers: { Authorization: `Basic ${encodeBase64(`${username}:${password}`)}`, Accept: 'application/json' },
    body: new URLSearchParams({ account: username }),
    signal: AbortSignal.timeout(CONST.FETCH_USER_APPS_TIMEOUT),
  });
  if (!response.ok) throw new Error(`The server answered ${response.status}`);
  return response.json();
}

export const parseUserAppsInfo = ({ apps = [] }: Answer): UserApps => ({ apps: apps.map(({ name, lng }) => ({ name, lng })) });

/** Fetches the account's courses and stores them. Answers whether the server had a list, and rejects when it did not answer. */
export async function fetchAndStoreUserApps(credentials: AppsCredentials): Promise<boolean> {
  const answer = await fetchUserApps(credentials).catch((error) => {
    Logger.error(`Unable to fetch user apps info: ${error}`);
    throw error;
  });
  await (answer.apps ? storeList(parseUserAppsInfo(answer)) : noteThatThereIsNone());
  return Boolean(answer.apps);
}

/** The same with the stored account. Without an account or a connection it tells the learner, and answers nothing. */
export async function restoreAppsInfo(): Promise<boolean | undefined> {
  const [username, password] = [DynSTR.get_UserEmail(), await DynSTR.get_UserPassword()];
  if (!username && !password) return void UI.dialog({ title: STR.createAccountTitle, message: STR.needSetupAccountFirst });
  if (!Device.isOnline()) return void UI.dialog({ message: STR.needConnectionForThisPage });
  return fetchAndStoreUserApps({ username, password, authenticationMethod: DynSTR.get_AuthMethod() });
}

async function storeList({ apps }: UserApps): Promise<void> {
  const date_fetched = new Date(clock.now()).toISOString();
  const isFirst = !getExistingAppsInfo() && !getExistingAppsInfo({ isLocal: true });
  const record = { apps: isFirst ? apps.map((app) => ({ ...app, date_fetched })) : apps };
  await storeAccountApps({ ...withActiveCourse(record, { date_fetched }), server_fetched: true });
  storeLocalApps(getOrSetLocalAppsInfo());
}

async function noteThatThereIsNone(): Promise<void> {
  const local = getOrSetLocalAppsInfo();
  if (local.server_fetched) return;
  await storeAccountApps({ ...local, server_fetched: true });
  storeLocalApps({ ...local, server_fetched: true });
}
