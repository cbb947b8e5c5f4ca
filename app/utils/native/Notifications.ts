/** Reminders and push messages. The app sends none yet, and answers as on a device without notifications. */
export const Notifications = {
  init(): void {},
  /** The planned reminders no longer fit the learner's progress. */
  invalidate(): void {},
  /** Plans the reminders anew. */
  async refresh(): Promise<void> {},
  /** Whether the learner has reminders switched on. */
  isActivated: (): boolean => false,
  areIOSNotificationsDenied: (): boolean => false,
  async allowIOSNotifications(_isAllowed: boolean): Promise<void> {},
  async configureIOSNotifications(): Promise<void> {},
};
