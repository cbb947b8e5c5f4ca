/**
 * Scrolls a list of levels, if the panel has one, until the learner's own is in sight, clear of what lies over the panel's foot.
 * The panel may still be moving in, so only the places within it count.
 */
export function showCurrentLevel(panel: HTMLElement): void {
  const row = panel.querySelector('.level-row.selected')?.getBoundingClientRect();
  const { top, bottom, height } = panel.getBoundingClientRect();
  if (row && row.bottom + row.height > bottom) panel.scrollTop += row.top - top - (height - row.height) / 2;
}
