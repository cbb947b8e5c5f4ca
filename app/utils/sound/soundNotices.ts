import { clock } from '../../platform/clock';
import type { NoticeParams } from '../base/NoticeParams';
import { LocalParams } from '../device/LocalParams';
import { STR } from '../localization/STR';

/** When the learner asked not to hear of failed downloads for a while, in milliseconds since the epoch. */
export const DO_NOT_ASK_DOWNLOAD_AGAIN = 'DO_NOT_ASK_DOWNLOAD_AGAIN';

type Progress = { progress?: number; soundSynthesisAvailable?: boolean; callBackStop?: () => void };
type Retry = { callBackLater?: () => void; callBackRetry?: () => void };
type Failure = Retry & { errorMessage: string; avoidNextTime?: boolean };

const avoidBox = () => ({
  label: STR.soundDownloadingAvoidNextTime,
  onTick: () => LocalParams.setParam(DO_NOT_ASK_DOWNLOAD_AGAIN, clock.now()),
});

/** What `UI.notice` says about a download. After "stop" and "retry" the notice stays: the download hides it or shows the next. */
export const soundNotices = {
  progress: ({ progress = 1, soundSynthesisAvailable = true, callBackStop }: Progress): NoticeParams => ({
    title: STR.soundDownloadingDownloadProgressTitle,
    message: soundSynthesisAvailable ? STR.soundDownloadingInstallProgressMsg : STR.soundDownloadingInstallProgressMsgSynthesisNotAvailable,
    progress,
    buttons: [{ label: STR.btnDownloadLater, onTap: callBackStop, keepsNotice: true }],
  }),

  success: (): NoticeParams => ({ title: STR.soundDownloadingDownloadSuccessTitle, message: STR.soundDownloadingDownloadSuccessMsg }),

  error: ({ errorMessage, avoidNextTime, callBackLater, callBackRetry }: Failure): NoticeParams => ({
    title: STR.soundDownloadingTitleError,
    message: errorMessage,
    tickBox: avoidNextTime ? avoidBox() : undefined,
    buttons: [
      { label: STR.btnRetryLater, onTap: callBackLater },
      { label: STR.btnRetryNow, onTap: callBackRetry, keepsNotice: true },
    ],
  }),

  needConnection: (retry: Retry): NoticeParams => soundNotices.error({ ...retry, errorMessage: STR.soundDownloadingNeedConnectionMsg }),
};
