/*
 * Draws the level test: a back button, a title and a progress bar above the cards. The bar reads
 * the test's percentage anew at each render.
 */
import { html } from 'lit-html';
import { styleMap } from 'lit-html/directives/style-map.js';
import { STR } from '../../app/utils/localization/STR';
import type { LevelTestScreen } from '../../app/views/wizard/levelTest/LevelTestView';
import { cardsTemplate } from '../flashcard/cardsTemplate';

/**
 * Expects 0 to 100. The width takes the exact value and the spoken one is rounded: 99.6 is
 * announced as 100, but 'done' waits for exactly 100.
 */
const meter = (percent: number) => html`
  <div class="meter ${percent === 100 ? 'done' : ''}" role="progressbar" aria-labelledby="level-test-title" aria-valuenow=${Math.round(percent)}>
    <div class="meter-progress" style=${styleMap({ width: `${percent}%` })}></div>
  </div>`;

export const levelTestTemplate = (screen: LevelTestScreen) => html`
  <div class="level-test">
    <header>
      <button class="btn-icon icon btn-back" aria-label=${STR.Back} @click=${screen.options.onBack}></button>
      <div>
        <h1 id="level-test-title">${STR.testingLevelProgress}</h1>
        ${meter(screen.options.test.percent)}
      </div>
    </header>
    ${cardsTemplate(screen)}
  </div>`;
