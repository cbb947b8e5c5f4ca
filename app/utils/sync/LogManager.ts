import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { DB } from '../database/DB';
import { CachedVariable } from '../variables/CachedVariable';
import { DBSync } from './DBSync';

let isLoaded = false;

/** Keeps the log of one learner for the host, who switches it on at the server. Nobody else ever loads it. */
export const LogManager = {
  init(): void {
    DB.off('ready', LogManager._initSync);
    DB.on('ready', LogManager._initSync);
    DBSync.off('endSync', LogManager._initSync);
    DBSync.on('endSync', LogManager._initSync);
  },

  /** Switches the log on or off, as the variables say. Never rejects. */
  async _initSync(): Promise<void> {
    if (!isLoaded && !(Number(CachedVariable.get(CONST.VARIABLE.MAX_LOG_COUNT)) > 0)) return;
    try {
      const { followLogSettings } = await import('./log/followLogSettings');
      isLoaded = true;
      followLogSettings();
    } catch (error) {
      Logger.error(`The diagnostic log did not start: ${error}`);
    }
  },
};
