import { advancedCardsTemplate } from '../../../templates/card/advancedCardsTemplate';
import { Card } from '../../models/Card';
import { Logger } from '../../utils/base/Logger';
import { ZORV } from '../../utils/base/ZORV';
import { CONST } from '../../utils/constants/Constants';
import type { CardTexts } from '../../utils/database/cardClass';
import { demandRoomForCards } from '../../utils/database/demandFit';
import { Device } from '../../utils/device/Device';
import { STR } from '../../utils/localization/STR';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { CategoryChoice } from './CategoryChoice';
import { fromFields, hasBothSides } from './cardTexts';
import { askForRequiredFields } from './questions';
import { type Pair, readCsv } from './readCsv';
import { Saving } from './Saving';

export type CardRow = CardTexts & { category: string };

const ROWS_AT_START = 2;

const emptyRow = (category: string): CardRow => ({ original: '', translation: '', moreTxt: '', moreTxtTr: '', category });
const emptyRows = (category: string): CardRow[] => Array.from({ length: ROWS_AT_START }, () => emptyRow(category));

/** Many cards of the learner at once, typed or read from a file. */
export class AdvancedFlashCardsView extends View {
  static override readonly panel = 'advanced-flashcards';

  override readonly showAfterRender = true;
  readonly saving = new Saving(() => this.#draw());
  readonly categories = new CategoryChoice(
    () => this.#draw(),
    (id) => this.#chooseForAll(id),
  );
  /** What the chooser for all rows says. */
  category: string = CONST.USER_CARDS_ROOT_CAT_ID;
  rows = emptyRows(this.category);
  /** The first row that lacked a side at the last try to save. */
  marked?: CardRow;
  /** Chosen, and read when the learner asks for the import. */
  file?: File;

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.advancedFlashCardsTitle, helpId: Device.isWeb ? CONST.HELP_ADVANCED_CARDS : undefined });
    await this.categories.load();
    this.#draw();
  }

  override hasUnsavedText(): boolean {
    const hasText = ({ category, ...texts }: CardRow) => Object.values(texts).some(Boolean);
    return !this.saving.isLocked && this.rows.some(hasText);
  }

  /** The field shows it already, and a thousand rows are not drawn anew for each letter. */
  change(index: number, name: keyof CardRow, value: string): void {
    const row = this.rows[index]!;
    row[name] = value;
    if (row !== this.marked || !hasBothSides(row)) return;
    this.marked = undefined;
    this.#draw();
  }

  addNewFields(): void {
    this.rows.push(emptyRow(this.rows[0]!.category));
    this.#draw();
    this.el.querySelector<HTMLElement>('.added-fields > :last-child textarea')?.focus();
  }

  removeFields(): void {
    if (this.rows.length > 1) this.rows.pop();
    this.#draw();
    // With one row left the button is disabled, and cannot keep the focus.
    if (this.rows.length === 1) this.el.querySelector<HTMLElement>('.btn-add')?.focus();
  }

  chooseFile(file?: File): void {
    this.file = file;
    this.#draw();
  }

  /** Only fills the form. */
  async importCsv(file?: File): Promise<void> {
    if (!file) return;
    const pairs = await readCsv(file).catch((error) => Logger.error(`The file could not be read: ${error}`));
    if (pairs?.length) await this.#fillIfRoom(pairs);
    else void this.#refuseFile();
  }

  async saveFlashCards(): Promise<void> {
    if (this.saving.isLocked) return;
    this.marked = this.rows.find((row) => !hasBothSides(row));
    if (this.marked) {
      this.#draw();
      return askForRequiredFields(this.el);
    }
    const cards = this.rows.map((row) => ({ ...fromFields(row), category: row.category }));
    if (await this.saving.run(() => Card.createAll(cards))) void this.#tellSaved();
  }

  async #refuseFile(): Promise<void> {
    // The message has a link to the help page, and must not lie over that.
    const stop = this.once('quit', DialogBox.hide);
    await DialogBox.show({ message: { key: 'flashcardsUseCSVFile' } });
    stop();
  }

  async #tellSaved(): Promise<void> {
    // The way back leads to this very form, which must not offer the same cards again.
    this.rows = emptyRows(this.category);
    this.saving.startAnew();
    this.#draw();
    await DialogBox.show({ message: STR.flashcardsSavedMSG });
    if (AppView.currentView === this) ZORV.trigger('gotoURL', 'index');
  }

  /** Tens of thousands of rows would hold the browser up for minutes, only to be refused. */
  async #fillIfRoom(pairs: Pair[]): Promise<void> {
    this.saving.failure = '';
    await demandRoomForCards(pairs).then(
      () => this.#fill(pairs),
      (error) => this.saving.fail(error),
    );
  }

  #fill(pairs: Pair[]): void {
    this.rows = this.rows.slice(0, ROWS_AT_START);
    for (const [index, pair] of pairs.entries()) this.rows[index] = { ...(this.rows[index] ?? emptyRow(this.category)), ...pair };
    this.#chooseForAll(this.category);
  }

  #chooseForAll(id: string): void {
    this.category = id;
    for (const row of this.rows) row.category = id;
    this.#draw();
  }

  #draw(): void {
    this.draw(advancedCardsTemplate(this));
  }
}
