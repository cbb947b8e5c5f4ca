import { html, nothing } from 'lit-html';
import { Localization } from '../../app/utils/localization/Localization';
import { STR } from '../../app/utils/localization/STR';
import { DynSTR } from '../../app/utils/placeholders/DynSTR';
import type { ChangeLevelView } from '../../app/views/learn/ChangeLevelView';
import { levelListTemplate } from '../commons/levelListTemplate';

const objective = (view: ChangeLevelView) => html`
  <p>
    ${STR.objectiveTitle}${STR.colon} <b class="selected-learning-objective">${DynSTR.get_currentLearningObjective()}</b>
    <button class="btn-flat change-learning-objective" @click=${() => view.changeLearningObjective()}>${STR.change}</button>
  </p>`;

export const changeLevelTemplate = (view: ChangeLevelView) => html`
  <div class="screen">
    <div class="message">
      <div class="message-content">
        <p>${STR.changeLevelMessage}</p>
        ${Localization.LOCALIZED.OBJECTIVE_KNOWN ? nothing : objective(view)}
      </div>
      <div class="message-icon message-teacher"></div>
    </div>
    <div class="levelChoice">${levelListTemplate(view.levelList)}</div>
  </div>`;
