import { phonePlugin } from './phonePlugin';

/** What a shell's native side has to offer. */
export interface VolumeSliderPlugin {
  /** In pixels of the page. */
  show(place: { x: number; y: number; width: number; height: number }): Promise<void>;
  hide(): Promise<void>;
}

/** The system's volume control, laid over the page. */
export const volumeSlider = phonePlugin<VolumeSliderPlugin>('VolumeSlider');
