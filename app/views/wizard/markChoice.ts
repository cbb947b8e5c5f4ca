/** Moves the mark of a list in a page's text to this row. Answers whether it was elsewhere. */
export function markChoice(chosen: Element): boolean {
  const isNew = !chosen.classList.contains('selected-list');
  for (const row of chosen.parentElement!.children) {
    const isChosen = row === chosen;
    row.classList.toggle('selected-list', isChosen);
    row.classList.toggle('not-selected-list', !isChosen);
    row.querySelector('.list-checkmark-right')?.classList.toggle('is-selected', isChosen);
  }
  const radio = chosen.querySelector('input');
  if (radio) radio.checked = true;
  return isNew;
}
