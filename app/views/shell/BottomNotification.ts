import { render } from 'lit-html';
import { bottomNotificationTemplate } from '../../../templates/shell/bottomNotificationTemplate';
import type { Notice, NoticeParams } from '../../utils/base/NoticeParams';

const bar = () => document.getElementById('bottomNotification')!;

let shown: NoticeParams | undefined;

function setVisible(isVisible: boolean): void {
  bar().classList.toggle('visible', isVisible);
  // It keeps its content while it slides out, which no key and no screen reader may reach.
  bar().inert = !isVisible;
}

function change(part: Partial<NoticeParams>): void {
  if (shown) BottomNotification.update({ ...shown, ...part });
}

export const BottomNotification: Notice = {
  show(params) {
    setVisible(true);
    BottomNotification.update(params);
  },

  update(params) {
    shown = params;
    render(bottomNotificationTemplate(params, BottomNotification.hide), bar());
  },

  updateTitle: (title) => change({ title }),
  updateProgress: (progress) => change({ progress }),
  hide: () => setVisible(false),
};
