/*
 * Answers a request for a review at once, showing nothing.
 */
import type { InAppReviewPlugin } from '@capacitor-community/in-app-review';

export default { requestReview: async () => {} } satisfies InAppReviewPlugin;
