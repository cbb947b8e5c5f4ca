import { reviewToolsTemplate } from '../../../templates/flashcard/reviewToolsTemplate';
import type { Card } from '../../models/Card';
import { CONST } from '../../utils/constants/Constants';
import { CardType } from '../../utils/database/CardType';
import type { CardRecord } from '../../utils/database/cardClass';
import { DBDAO } from '../../utils/database/DBDAO';
import { MediaTool } from '../../utils/sound/MediaTool';
import type { Face } from './Face';
import { ImageFlashcardView } from './ImageFlashcardView';
import { getRecordTime, OwnVoice } from './recordCompare/OwnVoice';
import { WritingFlashcardMixin } from './writing/WritingFlashcardMixin';

const hasTools = ({ typeCard }: CardRecord): boolean =>
  !CardType.isCustomTemplateCardType(typeCard) && typeCard !== CardType.TYPE.LONG_CONJUGATION;

/** The self-evaluation and the review. Before turning a card, the learner can write the answer, and in a review say it as well. */
export class ImageWritingFlashcardView extends WritingFlashcardMixin(ImageFlashcardView) {
  override deactivate(): void {
    super.deactivate();
    this.#stopVoice();
  }

  /** The card's sound comes with the turn, and is never mixed with the learner's voice. */
  override play(): void {
    this.#stopVoice();
    super.play();
  }

  /** Opens or closes the keyboard of the card on show. What was written stays. */
  toggleKeyboard(): void {
    const { writing } = this.currentFace!;
    writing!.isOpen = !writing!.isOpen;
    this.refresh();
    // On the button, Enter would close the keyboard again in place of turning the card.
    this.el.querySelector<HTMLElement>('.is-current .front .flashcard-content')!.focus({ preventScroll: true });
  }

  /** The learner's voice is played back as soon as the recording ends. Nothing is scored. */
  recordAgain(): void {
    const voice = this.currentFace!.voice!;
    if (voice.state !== 'playing') void voice.record(getRecordTime(MediaTool.getAudioDuration(), true));
  }

  protected override prepareCard(card: Card): Face {
    const face = super.prepareCard(card);
    face.writing!.isOpen = false;
    if (this.options.mode === CONST.MODE_REVIEW) face.voice = new OwnVoice(() => this.refresh());
    return {
      ...face,
      extraFrontOptions: () => (hasTools(card.attributes) ? reviewToolsTemplate(this, face) : undefined),
      image: () => (face.writing!.isOpen || !DBDAO.isImagesEnabled() ? undefined : face.image?.()),
    };
  }

  #stopVoice(): void {
    this.currentFace?.voice?.stop();
  }
}
