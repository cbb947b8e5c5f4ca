/** Opens an address beside the app: a new tab in a browser; a phone's web view hands it to the system's browser. */
export function openOutside(address: string): void {
  window.open(address, '_blank', 'noopener');
}
