import { html, type TemplateResult } from 'lit-html';
import { scoreboardFailedTemplate } from '../../../templates/social/scoreboardFailedTemplate';
import { settings } from '../../platform/settings';
import { Logger } from '../../utils/base/Logger';
import { STR } from '../../utils/localization/STR';
import { LoadingMask } from '../commons/LoadingMask';
import { View } from '../shell/View';

const LONGEST_WAIT_MS = 15_000;

/** A page that shows one answer of the scoreboard server, and waits for it under the mask. */
export abstract class ScoreboardView<Options extends object = object> extends View<Options> {
  #answer?: unknown[];
  #request?: AbortController;
  readonly #mask = new LoadingMask();

  protected abstract readonly path: string;
  protected abstract template(answer: unknown[]): TemplateResult;

  prepare(): Promise<void> {
    this.renderHeader({ title: STR.Leaderboard });
    return this.#load();
  }

  /** A page that has failed, or was left too early, asks again. */
  override partialRefresh(): void {
    if (!this.#answer) void this.#load();
  }

  override deactivate(): void {
    this.#endRequest();
  }

  async #load(): Promise<void> {
    const request = new AbortController();
    this.#request = request;
    this.draw(html``);
    this.#mask.show(LONGEST_WAIT_MS, STR.leaderboardLoading);
    const answer = await ask(this.path, request).catch((error) => Logger.warn(`The scoreboard did not come: ${error}`));
    if (request !== this.#request) return;
    this.#endRequest();
    this.#answer = answer ?? undefined;
    this.draw(answer ? this.template(answer) : scoreboardFailedTemplate(() => void this.#load()));
    // Behind the mask the panel could not take the focus.
    this.el.focus({ preventScroll: true });
  }

  #endRequest(): void {
    this.#request?.abort();
    this.#request = undefined;
    this.#mask.hide();
  }
}

async function ask(path: string, request: AbortController): Promise<unknown[]> {
  const timer = setTimeout(() => request.abort(), LONGEST_WAIT_MS);
  try {
    const response = await fetch(`${settings.scoreboardHost}${path}`, { signal: request.signal, credentials: 'omit' });
    if (!response.ok) throw new Error(`status ${response.status}`);
    const answer = await response.json();
    if (!Array.isArray(answer)) throw new Error('the answer is no list');
    return answer;
  } finally {
    clearTimeout(timer);
  }
}
