import { learningStackTemplate } from '../../../templates/learn/learningStackTemplate';
import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { clock } from '../../platform/clock';
import { hashHistory } from '../../platform/hashHistory';
import { oneAtATime } from '../../platform/oneAtATime';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import { DynValues } from '../../utils/database/DynValues';
import { Session } from '../../utils/learning/Session';
import { STR } from '../../utils/localization/STR';
import { Tutorial } from '../../utils/social/Tutorial';
import { Variable } from '../../utils/variables/Variable';
import { storeCardStates } from '../commons/storeCardStates';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { lastStack } from './lastStack';
import { loadMore, loadStack, stateInStack } from './stackCards';
import { offerOtherCards, offerReview, showWarningChangeLevelNoEffect } from './stackQuestions';

export type LearningStackOptions = {
  mode: (typeof CONST.FETCH_MODES)[keyof typeof CONST.FETCH_MODES];
  /** The category whose cards are offered. */
  id?: string;
  /** The lesson whose cards are offered, or "levelChanged". */
  initiator?: string;
};

/** A tap that comes sooner was meant for what stood there before. */
const REST_MS = 250;

const TIPS = 'learningstack';
const CARDS = '#learningStack .learning-stack-lst > li';

/** Choosing the cards for the learning steps. */
export class LearningStackView extends View<LearningStackOptions> {
  static override readonly panel = 'learningStack';

  /** The cards to learn. The learning steps work through this very list. */
  readonly cards = new Cards();
  /** What is listed: the cards to learn, and those set aside since they were listed. */
  rows: Card[] = [];
  state: 'loading' | 'open' | 'nothingLeft' = 'loading';
  optionsDisplayed = Variable.isDisplayLearningStackOptions();

  readonly #arrival = new Promise<void>((resolve) => this.once('shown', resolve));
  readonly #inTurn = oneAtATime();
  #restsUntilMs = 0;

  async prepare(): Promise<void> {
    if (this.options.initiator) hashHistory.rename('learn/stack');
    Session.setCardsToLearn(this.cards);
    lastStack.remember(this.options);
    this.partialRefresh();
    const isReviewDue = await DynValues.isNbCardsToReviewLimited();
    await this.#list(loadStack(this.cards, this.options));
    await this.#arrival;
    if (AppView.currentView !== this) return;
    if (isReviewDue && (await this.#ask(offerReview()))) return;
    await this.#explainList();
    this.#showTips();
  }

  override partialRefresh(): void {
    this.renderHeader({ title: STR.Selection, helpId: CONST.HELP_LEARNINGSTACK_PAGE });
    this.#draw();
  }

  /** The first card decides for all of them which steps there are. */
  get stepsLink(): string {
    const type = this.cards.models[0]?.attributes.typeCard ?? '';
    const hidden = CardType.getNonValidLearningStepsForCardType(type).join(':') || 'none';
    return `#learn/steps/${CONST.MODE_RECORD_COMPARE}/${hidden}`;
  }

  /** Takes a card out, or puts it back at the end. */
  async toggleState(card: Card): Promise<void> {
    if (clock.now() < this.#restsUntilMs) return;
    await this.#change(async () => {
      const shown = stateInStack(card);
      await storeCardStates([card], () => card.changeState(shown, CONST.CARD_MODE_LEARNING_STACK));
      const state = stateInStack(card);
      // A change that was not stored leaves the card in its place.
      if (state === shown) return;
      const others = this.cards.models.filter((one) => one !== card);
      this.cards.reset(state === CONST.STATE_TOLEARN ? [...others, card] : others);
    });
  }

  /** Lists all anew: what was set aside is gone, and more has come. */
  async moreCards(): Promise<void> {
    await this.#change(() => this.#list(loadMore(this.cards)));
    // On a phone the new cards come under the edge of the screen.
    this.el.querySelector('.cardlist-element:last-child')?.scrollIntoView({ block: 'nearest' });
  }

  async toggleOptions(): Promise<void> {
    this.optionsDisplayed = !this.optionsDisplayed;
    this.#draw();
    await Variable.setLearningStackOptionsDisplayed(this.optionsDisplayed);
  }

  /** Keeps the learner here while there is nothing to learn. */
  async holdWhenEmpty(tap: Event): Promise<void> {
    if (this.cards.models.length) return;
    tap.preventDefault();
    await this.#ask(DialogBox.show({ message: STR.noCardsToLearn }));
  }

  #draw(): void {
    this.draw(learningStackTemplate(this));
  }

  /** Changes run one after the other: each goes by what the one before it has stored. */
  #change(change: () => Promise<void>): Promise<void> {
    return this.#inTurn(() => change().then(() => this.#draw()));
  }

  async #list(loading: Promise<void> | undefined): Promise<void> {
    await loading;
    const { models } = this.cards;
    if (this.rows.some(({ id }, index) => id !== models[index]?.id)) this.#rest();
    this.rows = [...models];
    this.state = loading && !models.length ? 'nothingLeft' : 'open';
    this.#draw();
  }

  #rest(): void {
    this.#restsUntilMs = clock.now() + REST_MS;
  }

  /** Cards lie under the buttons of a question, and its answer may be tapped twice. */
  async #ask<Answer>(question: Promise<Answer>): Promise<Answer> {
    const answer = await question;
    this.#rest();
    return answer;
  }

  #showTips(): void {
    if (AppView.currentView !== this) return;
    const level = this.el.querySelector('.btn-changelevel');
    if (this.rows.length)
      Tutorial.addTooltip('learncards_list', { target: CARDS, content: STR.tooltipLearncardsList, placement: 'bottom' }, TIPS);
    if (level) Tutorial.addTooltip('learncards_level', { target: level, content: STR.tooltipLearncardsLevel }, TIPS);
    Tutorial.displayTooltip(TIPS);
  }

  /** Says why the list is not what the learner came for. */
  async #explainList(): Promise<void> {
    const { mode, initiator } = this.options;
    if (this.state === 'nothingLeft') {
      if (mode === CONST.FETCH_MODES.FETCH_CARDS_TO_LEARN_FROM_PAGE) await this.#ask(offerOtherCards());
    } else if (initiator === 'levelChanged' && !this.rows.some(({ attributes }) => attributes.autoSelected))
      await this.#ask(showWarningChangeLevelNoEffect());
  }
}
