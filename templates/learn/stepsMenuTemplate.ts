import { html, nothing } from 'lit-html';
import { CONST } from '../../app/utils/constants/Constants';
import type { LearningStepKey } from '../../app/utils/constants/steps';
import { STR } from '../../app/utils/localization/STR';
import { withLanguageName } from '../../app/utils/placeholders/dynstr/withLanguageName';
import type { StepsMenu } from '../../app/views/learn/StepsMenu';

const { LEARNING_STEPS, LEARNING_STEPS_ORDER, LEARNING_STEPS_STR_KEYS, LEARNING_STEPS_DESC_STR_KEYS } = CONST;

type ListedStep = keyof typeof LEARNING_STEPS_ORDER;

const isListed = (key: LearningStepKey | undefined): key is ListedStep => key !== undefined && key in LEARNING_STEPS_ORDER;

const stepLink = (step: string, { view }: StepsMenu) => `#learn/${step}/${view.options.ignoreSteps}`;

const message = (key: LearningStepKey | undefined) =>
  isListed(key)
    ? html`
      <div class="message">
        <div class="message-icon message-teacher"></div>
        <div class="message-content"><p>${withLanguageName(STR[LEARNING_STEPS_DESC_STR_KEYS[key]])}</p></div>
      </div>`
    : nothing;

function stepRow(key: ListedStep, menu: StepsMenu) {
  const position = LEARNING_STEPS[key];
  const current = CONST.getStepIndex(menu.step);
  const isCurrent = position === current;
  return html`
    <li class=${isCurrent ? 'selected' : position < current ? 'step-done' : ''}>
      <a class="row" href=${stepLink(CONST[key], menu)} data-reverse="false" aria-current=${isCurrent ? 'step' : nothing}>
        <i class="icon"></i><div><h2>${STR[LEARNING_STEPS_STR_KEYS[key]]}</h2></div>
      </a>
    </li>`;
}

export function stepsMenuTemplate(menu: StepsMenu) {
  const hidden = menu.view.options.ignoreSteps.split(':');
  const listed = (Object.keys(LEARNING_STEPS_ORDER) as ListedStep[]).filter((key) => !CONST.isHiddenStep(LEARNING_STEPS[key], hidden));
  return html`
    <div class="screen" @click=${(tap: MouseEvent) => menu.holdWhileResting(tap)}>
      ${message(CONST.getLearningStepByUrl(menu.step))}
      <ol class="steps content-list">
        <li class="step-done">
          <a class="row" href=${menu.stackLink} data-reverse="true"><i class="icon"></i><div><h2>${STR.LearningStep0}</h2></div></a>
        </li>
        ${listed.map((key) => stepRow(key, menu))}
      </ol>
      <div class="actions">
        <a id="btn-next-learn-step" class="btn btn-main" href=${stepLink(menu.step, menu)} data-reverse="false">${STR.Next}</a>
      </div>
    </div>`;
}
