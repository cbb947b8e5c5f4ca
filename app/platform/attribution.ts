import type { AppsFlyerPlugin } from 'appsflyer-capacitor-plugin';
import type { AppTrackingTransparencyPlugin } from 'capacitor-plugin-app-tracking-transparency';
import { phonePlugin } from './phonePlugin';

export type AttributionPlugin = Pick<AppsFlyerPlugin, 'initSDK' | 'logEvent'>;
export type TrackingPlugin = Pick<AppTrackingTransparencyPlugin, 'getStatus'>;

/** The service that tells the maker which advertisement led to an installation. */
export const attribution = phonePlugin<AttributionPlugin>('AppsFlyerPlugin');

/** iPhone only: whether the learner allows tracking. */
export const trackingConsent = phonePlugin<TrackingPlugin>('AppTrackingTransparency');
