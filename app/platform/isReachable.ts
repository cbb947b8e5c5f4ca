/** Whether the address's server answers at all. A frame does not tell: it has "loaded" the browser's own error page too. */
export const isReachable = (address: string): Promise<boolean> =>
  fetch(address, { method: 'HEAD', mode: 'no-cors', credentials: 'omit', cache: 'no-store' }).then(
    () => true,
    () => false,
  );
