/** Tells where an installation came from. No shell has its plugin yet. */
export const AppsFlyer = {
  hasPluginInstalled: (): boolean => false,
  init(): void {},
};
