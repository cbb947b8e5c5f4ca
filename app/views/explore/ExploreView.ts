import { exploreViewTemplate } from '../../../templates/explore/exploreViewTemplate';
import { failedTemplate } from '../../../templates/shell/failedTemplate';
import { getNextState } from '../../models/cardStates';
import { Logger } from '../../utils/base/Logger';
import { CONST } from '../../utils/constants/Constants';
import type { CardState } from '../../utils/constants/cards';
import { STR } from '../../utils/localization/STR';
import { CardList } from '../commons/CardList';
import { LoadingMask } from '../commons/LoadingMask';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { CategoryContents, type Place } from './CategoryContents';
import { showExploreTips } from './showExploreTips';

/** The page manager knows a kept view by its class, and a class has one panel. */
const classes = new Map<string, typeof ExploreView>();

/** One place of the category tree: what can be done there, its cards and its sub-categories. */
export class ExploreView extends View<Place> {
  /** Each depth has a panel of its own, so that it stays as it is for the way back. */
  static on(panel: string, place: Place): ExploreView {
    const OnPanel =
      classes.get(panel) ??
      class extends ExploreView {
        static override readonly panel = panel;
      };
    classes.set(panel, OnPanel);
    return new OnPanel(place);
  }

  override readonly showAfterRender = true;
  readonly isInReviewList = this.options.categoryParentId === CONST.CATEGORY_CARDS_TO_REVIEW;
  readonly #mode = this.isInReviewList ? CONST.CARD_MODE_REMOVE_FROM_REVIEW : undefined;
  readonly list = new CardList(() => this.#draw(), this.#mode);
  /** Null when the address names no category. */
  contents: CategoryContents | null = null;
  /** The state that the select-all button gave the cards last. */
  globalstate: CardState = CONST.STATE_VIRGIN;
  #hasAsked = false;
  #hasArrived = false;

  prepare(): Promise<void> {
    return whileMasked(this.#show());
  }

  /** Cards are learned, edited and synced while the list is kept. */
  override partialRefresh(): void {
    void this.#show();
  }

  override onAnimationEnd(): void {
    if (!this.#hasArrived) void this.showMeters();
    this.#hasArrived = true;
    showExploreTips(this);
  }

  /** The first move to the screen does not wait for these: each is a count of its own. */
  async showMeters(): Promise<void> {
    if (!this.contents?.childCategories.models.length) return;
    await this.list.inTurn(async () => {
      await this.contents?.fetchMeters();
      this.#draw();
    });
  }

  async changeAllState(): Promise<void> {
    if (this.isInReviewList && !this.#hasAsked && !(await this.#confirmRemoval())) return;
    const next = getNextState(this.globalstate, this.#mode);
    await this.list.changeAll(next, () => (this.globalstate = next));
  }

  async #confirmRemoval(): Promise<boolean> {
    this.#hasAsked = true;
    const message = STR.removeReviewCardsConfirmMsg.replace('{NUM}', `${this.list.cards.length}`);
    return (await DialogBox.show({ title: STR.removeAllCardsMsg, message, btnOK: STR.Yes, btnNO: STR.No })) === 'ok';
  }

  async #show(): Promise<void> {
    try {
      await this.list.inTurn(() => this.#load());
    } catch (error) {
      Logger.error(`The category ${this.options.categoryParentId} could not be read: ${error}`);
      this.#drawFailure();
    }
  }

  async #load(): Promise<void> {
    const contents = await CategoryContents.load(this.options);
    if (this.#hasArrived) await contents?.fetchMeters();
    this.contents = contents;
    this.list.cards = contents?.cards ?? [];
    this.#renderExploreHeader();
    this.#draw();
  }

  #drawFailure(): void {
    this.contents = null;
    this.renderHeader({ searchBtn: true });
    this.draw(failedTemplate(() => void this.#show()));
  }

  #renderExploreHeader(): void {
    const isRoot = !this.options.categoryParentId;
    const title = isRoot ? STR.theCategories : this.contents?.parentCategory?.attributes.name;
    this.renderHeader({ title, isExplore: isRoot, searchBtn: !this.list.selectable.length, globalstate: this });
  }

  #draw(): void {
    this.draw(exploreViewTemplate(this));
  }
}

/** The screen before stays on show while this one loads. When that takes long, the app says that it works. */
async function whileMasked(loading: Promise<void>): Promise<void> {
  const mask = new LoadingMask();
  const timer = setTimeout(() => mask.show(CONST.MAX_PAGE_LOAD_TIME_SPINNER), CONST.MIN_PAGE_LOAD_SPINNER);
  await loading;
  clearTimeout(timer);
  mask.hide();
}
