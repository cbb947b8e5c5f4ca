import type { UnknownCursor, WireAnswer, WireRequest } from '../database/sync/wire';
import { readAnswer } from '../database/sync/wireRules';
import type { Credentials } from './TableSync';

type Code = 'timeout' | 'noConnection' | 'httpError' | 'badAnswer';

export class RequestFailure extends Error {
  constructor(
    readonly code: Code,
    /** 0 without a response. */
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}

/** Rejects with a `RequestFailure`. A request with `keepalive` outlives the page, if it is short. */
export async function postRows(
  url: string,
  credentials: Credentials | null,
  request: WireRequest,
  options: Pick<RequestInit, 'signal' | 'keepalive'>,
) {
  const headers = { 'Content-Type': 'application/json', ...(credentials && { Authorization: basic(credentials) }) };
  const noAnswer = (): never => {
    throw options.signal?.aborted ? new RequestFailure('timeout', 0, 'Timeout') : new RequestFailure('noConnection', 0, 'No connection');
  };
  const response = await fetch(url, { method: 'POST', headers, body: JSON.stringify(request), ...options }).catch(noAnswer);
  const text = await response.text().catch(noAnswer);
  if (!response.ok) throw new RequestFailure('httpError', response.status, `HTTP ${response.status}`);
  const answer = parse(text);
  // The login page of a public network answers in the server's place.
  if (!answer) throw new RequestFailure('badAnswer', response.status, 'Unexpected answer');
  return answer;
}

function parse(text: string): WireAnswer | UnknownCursor | undefined {
  try {
    return readAnswer(JSON.parse(text));
  } catch {
    return undefined;
  }
}

const basic = ({ email, secret }: Credentials) => `Basic ${btoa(String.fromCharCode(...new TextEncoder().encode(`${email}:${secret}`)))}`;
