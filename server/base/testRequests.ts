import { app } from '../app';

type Fields = Record<string, string>;

/** For tests: the two ways in which the app sends a form. */
export const get = async (path: string, fields: Fields) => app.request(`${path}?${new URLSearchParams(fields)}`);
export const post = async (path: string, fields: Fields) => app.request(path, { method: 'POST', body: new URLSearchParams(fields) });

/** The status with which the server answers these credentials. */
export const logIn = async (account: string, password: string) => (await post('/account/verifyCredentials', { account, password })).status;
