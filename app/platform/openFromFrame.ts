/** Hands an address to the app that has its scheme, in a browser that does so only for a frame. The content policy has to name the scheme. */
export function openFromFrame(address: string): void {
  const proxy = Object.assign(document.createElement('div'), { id: '__protoProxy', hidden: true });
  proxy.append(Object.assign(document.createElement('iframe'), { src: address }));
  document.body.append(proxy);
}
