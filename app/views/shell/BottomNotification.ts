import { render } from 'lit-html';
import { bottomNotificationTemplate } from '../../../templates/shell/bottomNotificationTemplate';
import type { Notice, NoticeParams } from '../../utils/base/NoticeParams';
import { Session } from '../../utils/learning/Session';

const bar = () => document.getElementById('bottomNotification')!;

let usual: NoticeParams | undefined;
let isUsualShown = false;
let first: NoticeParams | undefined;

function draw(): void {
  const isFirst = first !== undefined && Session.getCurrentView() !== 'flashcard';
  const isVisible = isFirst || isUsualShown;
  bar().classList.toggle('visible', isVisible);
  // It keeps its content while it slides out, which no key and no screen reader may reach.
  bar().inert = !isVisible;
  const [shown, hide] = isFirst ? [first, BottomNotification.hideFirst] : [usual, BottomNotification.hide];
  if (isVisible && shown) render(bottomNotificationTemplate(shown, hide), bar());
}

function change(part: Partial<NoticeParams>): void {
  if (usual) BottomNotification.update({ ...usual, ...part });
}

export const BottomNotification: Notice = {
  show(params) {
    isUsualShown = true;
    BottomNotification.update(params);
  },

  update(params) {
    usual = params;
    draw();
  },

  updateTitle: (title) => change({ title }),
  updateProgress: (progress) => change({ progress }),

  hide() {
    isUsualShown = false;
    draw();
  },

  showFirst(params) {
    first = params;
    draw();
  },

  hideFirst() {
    first = undefined;
    draw();
  },
};

Session.on('view-changed', () => first && draw());
