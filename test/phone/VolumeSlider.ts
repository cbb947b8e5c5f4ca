/*
 * Accepts calls to show and hide the volume slider, without effect.
 */
import type { VolumeSliderPlugin } from '../../app/platform/volumeSlider';

export default { show: async () => {}, hide: async () => {} } satisfies VolumeSliderPlugin;
