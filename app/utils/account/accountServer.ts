import { isPage } from '../base/isPage';
import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';

const LIMIT_MS = 30_000;

export const TOO_MANY_REQUESTS = 429;

type Fields = Record<string, string> | URLSearchParams;

/** `status` is 0 when no answer of the server came. The message is fit for the log: it has neither the request's fields nor the answer. */
export class RequestError extends Error {
  constructor(
    readonly status: number,
    readonly answer = '',
  ) {
    super(status ? `the server answered ${status}` : 'no answer');
  }
}

export const statusOf = (error: unknown): number => (error instanceof RequestError ? error.status : 0);

async function send(url: string, init?: RequestInit): Promise<string> {
  const { ok, status, answer } = await fetch(url, { ...init, cache: 'no-store', signal: AbortSignal.timeout(LIMIT_MS) })
    .then(async (response) => ({ ok: response.ok, status: response.status, answer: await response.text() }))
    .catch(() => ({ ok: false, status: 0, answer: '' }));
  if (!ok) throw new RequestError(status, answer);
  if (isPage(answer)) throw new RequestError(0);
  return answer;
}

const usualHost = (): string => (Device.isNativeShell && Device.isAndroid ? CONST.zorvSyncFallbackURL : CONST.zorvSyncBaseUrl);

/** Requests under "/account/". Each answers the text of a success, rejects with a `RequestError`, and is never repeated. */
export const accountServer = {
  get: (name: string, fields: Fields): Promise<string> => send(`${usualHost()}/account/${name}?${new URLSearchParams(fields)}`),

  post: (name: string, fields: Fields, host = usualHost()): Promise<string> =>
    send(`${host}/account/${name}`, { method: 'POST', body: new URLSearchParams(fields) }),
};
