import { render } from 'lit-html';
import { startFailedTemplate } from '../../templates/shell/startFailedTemplate';
import { mask } from '../platform/mask';
import { Logger } from '../utils/Logger';

/** The app cannot start: the learner reads why and what to do, instead of waiting for ever. */
export function showStartFailure(error: unknown): void {
  Logger.error(`The app could not start: ${error}`);
  mask.idle();
  const panel = document.querySelector<HTMLElement>('.panel.active') ?? document.getElementById('index')!;
  panel.classList.add('active');
  render(
    startFailedTemplate(() => location.reload()),
    panel,
  );
}
