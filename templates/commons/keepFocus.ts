/** A button that took the focus with a click would take the next Enter and Space as well, which turn the card. */
export function keepFocus(event: MouseEvent): void {
  if ((event.target as Element).closest('button')) event.preventDefault();
}
