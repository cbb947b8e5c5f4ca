let ownAddress = 'http://localhost/';

/** The address that the server prints as it starts. */
export function setOwnAddress(address = ownAddress): void {
  ownAddress = address;
}

/** Where learners reach a path of this server. A request's Host header has no say: a stranger could have links mailed that lead to them. */
export const publicUrl = (path = ''): string => `${(process.env.PUBLIC_URL || ownAddress).replace(/\/+$/, '')}/${path}`;
