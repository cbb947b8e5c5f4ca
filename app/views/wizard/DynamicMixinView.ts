import { View } from '../shell/View';
import type { PageMixin } from './PageMixin';

/** A screen whose text decides what it does: it runs the phases of the mixins that the text has switched on. */
export abstract class DynamicMixinView<Options extends object> extends View<Options> {
  protected mixins: PageMixin[] = [];
  /** The learner has left. Nothing that the page has begun moves them any more. */
  hasEnded = false;

  protected async invokeSpecific(phase: 'prepare' | 'render' | 'shown'): Promise<void> {
    for (const mixin of this.mixins) if (!this.hasEnded) await mixin[phase]?.();
  }

  protected closeMixins(): void {
    for (const mixin of this.mixins.splice(0)) mixin.close();
  }

  override deactivate(): void {
    this.hasEnded = true;
    this.closeMixins();
  }
}
