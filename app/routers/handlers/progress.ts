import '../../../style/progress.css';
import { DashboardView } from '../../views/progress/DashboardView';
import { ProgressView } from '../../views/progress/ProgressView';
import { StatDetailView } from '../../views/progress/StatDetailView';
import { StatGraphView } from '../../views/progress/StatGraphView';
import { StatisticView } from '../../views/progress/StatisticView';
import { AppView } from '../../views/shell/AppView';
import type { AnyView } from '../../views/shell/View';
import type { Handlers } from '../families';

/** On the way back too: a kept screen would show the figures of before. */
function openAnew(view: AnyView): void {
  AppView.reloadPage(view.el.id);
  AppView.open(view);
}

function statGraph(): void {
  const view = new StatGraphView({});
  view.once('quit', () => view.close());
  openAnew(view);
}

export const handlers: Handlers<'progress'> = {
  dashboard: () => openAnew(new DashboardView({})),
  progress: () => openAnew(new ProgressView({})),
  statList: () => openAnew(new StatisticView({})),
  statDetail: (mode = '') => openAnew(new StatDetailView({ mode })),
  statGraph,
};
