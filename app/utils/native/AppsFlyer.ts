/** Tells where an installation came from. The app does not report that yet, and answers as on a phone without the plugin. */
export const AppsFlyer = {
  hasPluginInstalled: (): boolean => false,
  init(): void {},
};
