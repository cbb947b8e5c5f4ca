import { clock } from '../../platform/clock';
import { getDaysBetweenDates } from '../base/dates';
import type { NoticeParams } from '../base/NoticeParams';
import { UI } from '../base/UI';
import { LocalParams } from '../device/LocalParams';
import { TRANSFER_ERROR, type TransferError } from '../files/TransferError';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';
import { SoundSynthesis } from './SoundSynthesis';
import { DO_NOT_ASK_DOWNLOAD_AGAIN, soundNotices } from './soundNotices';

const SUCCESS_MS = 2500;
const QUIET_DAYS = 15;

/** What the learner is told of the sounds' download, in the notice at the foot of the screen. */
export class DownloadNotice {
  #title = '';
  #progress = 1;
  #hiding?: ReturnType<typeof setTimeout>;

  constructor(readonly actions: { callBackStop(): void; callBackLater(): void }) {}

  /** `inPlace` leaves a notice away that the learner has pushed away. */
  begin(packName: string | undefined, inPlace: boolean): void {
    const ofPack = STR.soundPackDownloadingProgressTitleWithPackName.replace('{0}', () => `'${packName}'`);
    this.#title = packName ? ofPack : STR.soundDownloadingDownloadProgressTitle;
    this.#progress = 1;
    if (inPlace) UI.notice.update(this.#progressNotice());
    else this.displayProgress();
  }

  displayProgress = (): void => this.#show(this.#progressNotice());

  updateTitle(title: string): void {
    this.#title = title;
    UI.notice.updateTitle(title);
  }

  updateProgress(percent: number): void {
    if (percent <= 1) return;
    this.#progress = percent;
    UI.notice.updateProgress(percent);
  }

  displaySuccess(): void {
    this.#show(soundNotices.success());
    this.#hiding = setTimeout(this.hide, SUCCESS_MS);
  }

  displayNeedConnection = (callBackRetry: () => void): void => this.#show(soundNotices.needConnection({ ...this.actions, callBackRetry }));

  displayError({ code }: TransferError, packName: string | undefined, callBackRetry: () => void): void {
    if (wantsQuiet()) {
      this.hide();
      return;
    }
    LocalParams.removeParam(DO_NOT_ASK_DOWNLOAD_AGAIN);
    const notice = soundNotices.error({ ...this.actions, callBackRetry, errorMessage: messageOf(code), avoidNextTime: !packName });
    this.#show(packName ? { ...notice, title: `${STR.soundPackDownloadingTitleError}${STR.colon} '${packName}'` } : notice);
  }

  hide = (): void => UI.notice.hide();

  #progressNotice(): NoticeParams {
    const soundSynthesisAvailable = SoundSynthesis.isAvailableFor(Localization.LOCALIZED.LANGUAGE_ORIGINAL);
    return { ...soundNotices.progress({ ...this.actions, progress: this.#progress, soundSynthesisAvailable }), title: this.#title };
  }

  #show(notice: NoticeParams): void {
    clearTimeout(this.#hiding);
    UI.notice.show(notice);
  }
}

function wantsQuiet(): boolean {
  const sinceMs = Number(LocalParams.getParam(DO_NOT_ASK_DOWNLOAD_AGAIN));
  return sinceMs > 0 && getDaysBetweenDates(new Date(clock.now()), new Date(sinceMs)) < QUIET_DAYS;
}

function messageOf(code: TransferError['code']): string {
  if (code === TRANSFER_ERROR.FILE) return STR.soundDownloadingFileError;
  if (code === TRANSFER_ERROR.SERVER) return STR.soundDownloadingServerError;
  return code === TRANSFER_ERROR.CONNECTION ? STR.soundDownloadingConnectionError : STR.soundDownloadingDownloadError;
}
