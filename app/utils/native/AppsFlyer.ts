/** Tells where an installation came from. The app does not report that yet, and answers as on a phone without the plugin. */
export const AppsFlyer = {
  EVENTS: { EVENT_SIGNUP: { name: 'af_complete_registration', value: 'account_signup' } },
  hasPluginInstalled: (): boolean => false,
  init(): void {},
  async logEvent(_name: string, _values: Record<string, string | number>): Promise<void> {},
};
