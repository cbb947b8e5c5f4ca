/*
 * Joins the sound, the pictures and the template for one dialog. `prepare` hands the fetched lines
 * to the playback; from then on taps and the space key steer the playback, and its `change` events
 * bring the picture into step and draw the page again. The choosing step has no scene, so there
 * the list scrolls along with the line instead. Leaving silences the dialog, and a return finds it
 * at the line where it stopped.
 */
import { dialogViewTemplate } from '../../../templates/dialog/dialogViewTemplate';
import { loadingTemplate } from '../../../templates/shell/loadingTemplate';
import type { Card } from '../../models/Card';
import { Cards } from '../../models/Cards';
import { CONST } from '../../utils/constants/Constants';
import { SoundManager } from '../../utils/sound/SoundManager';
import { CardList } from '../commons/CardList';
import { View } from '../shell/View';
import { DialogPictures } from './DialogPictures';
import { DialogPlayback } from './DialogPlayback';
import { SpeechNotice } from './SpeechNotice';
import { type DialogOptions, isPlayerStep } from './steps';

type DialogEvents = {
  /** The learner ends the step. */
  finish: DialogOptions;
  /** The dialog cannot be played on this device. */
  goToIndex: void;
};

/** Plays one dialog at one step. */
export class DialogView extends View<DialogOptions, DialogEvents> {
  static override readonly panel = 'dialog';

  readonly playback = new DialogPlayback();
  readonly pictures = new DialogPictures(() => this.render());
  /** The lines that the learner has turned to their translation. */
  readonly translated = new Set<Card>();
  /** The last step shows all lines, to choose from; the others show a scene. */
  readonly isChoosing = this.options.step === CONST.MODE_DIALOG_CHOOSE_TOLEARN;
  wasHeardToEnd = false;
  readonly #cards = new Cards();
  readonly #notice = new SpeechNotice();
  readonly #list = new CardList(() => this.render());
  /**
   * False once the view is left, so that neither a `prepare` that is still fetching nor the
   * `change` from the pause in `deactivate` starts a picture.
   */
  #isOnShow = true;

  constructor(options: DialogOptions) {
    super(options);
    this.listenTo(this.playback, 'change', () => this.#followPlayback());
    this.listenTo(this.playback, 'dialogEnded', () => this.#dialogEnded());
    this.listenTo(this.playback, 'recordingMissing', () => this.#refuseSpeech());
  }

  async prepare(): Promise<void> {
    const { dialogId, step } = this.options;
    this.renderHeader({ helpId: CONST.HELP_DIALOG_PAGE });
    this.draw(loadingTemplate());
    this.bindKeys({ ' ': () => this.playOrPause() });
    await this.#cards.fetchCategoryName(dialogId);
    this.renderHeader({ ...this.header, title: this.#cards.categoryName });
    // For an unknown step the lines stay empty, and `play` then finds nothing to start.
    if (isPlayerStep(step)) await this.#cards.fetch('fromCategory', { categoryParentId: dialogId, categoryType: 'dialog' });
    this.playback.lines = this.#cards.models;
    for (const line of this.playback.lines) void SoundManager.checkIfFileExists(line);
    // No `change` has announced the new lines, so this call replaces the loading template and lets
    // the scene begin.
    this.#followPlayback();
  }

  /** Lines may have been learned meanwhile. */
  override partialRefresh(): void {
    this.#isOnShow = true;
    this.#followPlayback();
    void this.#cards.reload().then(() => this.render());
  }

  override deactivate(): void {
    this.#isOnShow = false;
    this.playback.pause();
    this.pictures.stop();
    this.#notice.withdraw();
    SoundManager.trigger('dialogEnded');
  }

  render(): void {
    this.draw(dialogViewTemplate(this));
  }

  playOrPause(): void {
    // A line that plays alone takes this branch too: it starts again, and the dialog goes on from
    // there.
    if (this.playback.mode === 'sequence') this.playback.pause();
    else this.playback.play();
  }

  finish(): void {
    this.playback.pause();
    this.trigger('finish', this.options);
  }

  /** A tap on a line, in the last step. */
  dialogElementSelected(index: number, target: Element): void {
    const line = this.playback.lines[index]!;
    if (target.closest('.dialog-element-state')) {
      this.playback.moveTo(index);
      void this.#list.changeState(line, line.state);
      return;
    }
    // `delete` is true if the line was turned, which turns it back; otherwise the line is added. A
    // tap beside the content leaves the translation as it is, but still plays the line.
    if (target.closest('.dialog-element-content') && !this.translated.delete(line)) this.translated.add(line);
    this.playback.playAlone(index);
  }

  #followPlayback(): void {
    const { lines, currentPlayingIndex, mode } = this.playback;
    // `follow` returns at once for an index it already has, so a mere start or stop of the sound
    // leaves the picture alone.
    if (this.#isOnShow && !this.isChoosing) this.pictures.follow(lines, currentPlayingIndex);
    this.render();
    if (this.isChoosing && mode === 'sequence') this.#scrollToCurrentLine();
  }

  #dialogEnded(): void {
    this.wasHeardToEnd = true;
    this.render();
    this.#scrollToCurrentLine();
  }

  #scrollToCurrentLine(): void {
    this.el.querySelector('.is-playing')?.scrollIntoView({ block: 'nearest' });
  }

  #refuseSpeech(): void {
    void this.#notice.show(
      () => this.playback.pause(),
      () => this.trigger('goToIndex'),
    );
  }
}
