/*
 * Draws learning objectives as a list of radio buttons and marks the selected one.
 */
import { html } from 'lit-html';
import type { markup } from '../../app/platform/cleanHtml';

type Objectives = {
  /** Begins the ids of the list, since a page may have several. */
  parentId: string;
  items: { name: string; caption: ReturnType<typeof markup> }[];
  selectedObjective: string;
};

/**
 * The parentId names the radio group as well, so two lists on a page need different ones, or a
 * choice in one would clear the other. With 'goal' and 'travel' the entry's id is
 * 'goal-travel-choice'.
 */
export const learningObjectiveTemplate = ({ parentId, items, selectedObjective }: Objectives) => html`<ul class="wizard-choices">
  ${items.map(({ name, caption }) => {
    const id = `${parentId}-${name}-choice`;
    const isSelected = name === selectedObjective;
    return html`<li id=${id} class="learning-objective-choice choice-${name} ${isSelected ? 'selected-list' : 'not-selected-list'}" data-objective=${name}>
      <label class="label-objective-choice radio" data-checkbox=${name}><input type="radio" name=${parentId} ?checked=${isSelected}>${caption}</label>
      <div class="list-checkmark-right ${isSelected ? 'is-selected' : ''}"></div>
    </li>`;
  })}
</ul>`;
