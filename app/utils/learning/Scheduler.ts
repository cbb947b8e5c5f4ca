/** Wake-up alarms. The app sets none yet, as on a device that cannot. */
export const Scheduler = {
  init(): void {},
};
