import type { InAppReviewPlugin } from '@capacitor-community/in-app-review';
import { phonePlugin } from './phonePlugin';

const plugin = phonePlugin<InAppReviewPlugin>('InAppReview');

/** The store's request to rate the app. */
export const reviewPrompt = {
  isAvailable: plugin.isAvailable,
  /** The system decides whether it shows, and does not tell. */
  request: (): Promise<void> => plugin.requestReview(),
};
