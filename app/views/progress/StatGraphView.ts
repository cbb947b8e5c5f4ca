import { statGraphTemplate } from '../../../templates/progress/statGraphTemplate';
import { hashHistory } from '../../platform/hashHistory';
import { byDay, type Day } from '../../utils/learning/progressCurves';
import { Statistics } from '../../utils/learning/Statistics';
import { STR } from '../../utils/localization/STR';
import { ChartBaseOptions } from '../commons/ChartBaseOptions';
import { placeOf, rangeOf } from '../commons/Plot';
import { AppView } from '../shell/AppView';
import { DialogBox } from '../shell/DialogBox';
import { View } from '../shell/View';
import { Zoom } from './Zoom';

/** How the known and the lasting cards grew, with a zoom along time. */
export class StatGraphView extends View {
  static override readonly panel = 'statDetail';

  /** Undefined while it loads. */
  chart?: { days: Day[]; zoom: Zoom };
  readonly #hasArrived = new Promise<void>((resolve) => this.once('shown', resolve));

  async prepare(): Promise<void> {
    this.renderHeader({ title: STR.Progression });
    this.render();
    const { known, mature } = await Statistics.getProgress();
    const days = byDay([known, mature]);
    this.chart = { days, zoom: new Zoom(rangeOf(days)) };
    this.render();
    this.bindKeys({ '+': () => this.#change((zoom) => zoom.scale(0.5)), '-': () => this.#change((zoom) => zoom.scale(2)) });
    if (known.length < ChartBaseOptions.leastPoints) await this.#tellNotEnoughData();
  }

  render(): void {
    this.draw(statGraphTemplate(this));
  }

  override onClose(): void {
    this.chart = undefined;
  }

  readonly onPointerDown = (event: PointerEvent): void => {
    const plot = (event.target as Element).closest('.graph-plot');
    if (!plot || event.button !== 0) return;
    // A drag may end beside the picture.
    plot.setPointerCapture(event.pointerId);
    if (event.pointerType === 'touch') this.chart?.zoom.putFinger(event.pointerId, placeOf(event));
    else this.chart?.zoom.startDrag(placeOf(event));
  };

  readonly onPointerMove = (event: PointerEvent): void => {
    if (this.chart?.zoom.move(event.pointerId, placeOf(event))) this.render();
  };

  readonly onPointerUp = ({ pointerId }: PointerEvent): void => this.#change((zoom) => zoom.release(pointerId));
  readonly onPointerCancel = ({ pointerId }: PointerEvent): void => this.#change((zoom) => zoom.cancel(pointerId));

  readonly resetZoom = (): void => {
    this.#change((zoom) => zoom.reset());
    // The button has gone, and the focus would go with it.
    this.el.querySelector<HTMLElement>('.graph')?.focus({ preventScroll: true });
  };

  #change(change: (zoom: Zoom) => void): void {
    if (!this.chart) return;
    change(this.chart.zoom);
    this.render();
  }

  async #tellNotEnoughData(): Promise<void> {
    await this.#hasArrived;
    if (AppView.currentView !== this) return;
    await DialogBox.show({ message: STR.statMessNotEnoughData });
    // The browser's own back button leaves the notice standing: that step back has been made.
    if (AppView.currentView === this) hashHistory.back();
  }
}
