export const TRIGGER_EVENTS = {
  /** Also the device parameter that marks the reminder as shown. */
  SYNC_REMINDER: 'sync_reminder',
  EVENT_NUM_CARDS_REVIEW_UPDATED: 'nbCardToReviewUpdated',
  EVENT_FORCE_DB_RELOAD_DUE_TO_UPGRADE: 'forceDBReloadDueToUpgrade',
  EVENT_PLAY_WITH_SOUND_SYNTHESIS: 'playWithSoundSynthesis',
  EVENT_DIALOG_ENDED: 'dialogEnded',
  EVENT_INCOMING_PHONE_CALL: 'incomingPhoneCall',
  EVENT_APP_UPDATE_SETTINGS: 'UpdateAppSettings',
  EVENT_APP_SWITCH_CHANGE_JSON_SUCCESS: 'APPChangeSuccess',
  EVENT_APP_SWITCH_CHANGE_GENERIC_FAILURE: 'AppSwitchGenericFailure',
  EVENT_APP_SWITCH_CHANGE_JSON_FAILURE: 'AppSwitchFailure',
  EVENT_APP_SWITCH_REFRESH_UI: 'APPChangeRefreshUI',
  EVENT_APP_SWITCH_REFRESH_PAGE_TITLE: 'APPChangeRefreshPageTitle',
  EVENT_APP_SWITCH_OFFLINE: 'AppSwitchOffline',
  EVENT_APP_SWITCH_APP_RELOAD_STARTED: 'AppSwitchAppReloadStarted',
  EVENT_APP_SWITCH_APP_RELOAD_ENDED: 'AppSwitchAppReloadEnded',
  /** Never triggered, as the next one: device parameters that tell a finished switch from an interrupted one. */
  EVENT_APP_SWITCH_STARTED: 'AppSwitchStarted',
  EVENT_APP_SWITCH_ENDED: 'AppSwitchEnded',
  EVENT_APP_SWITCH_CHANGE_UI_LANGUAGE_NEEDED: 'AppSwitchChangeUI',
  EVENT_APP_SWITCH_JSON_PARSE_ERROR: 'AppSwitchContentPrseError',
  EVENT_DB_SWITCH: 'dbSwitch',
  EVENT_DB_READY: 'ready',
  /** Also a device parameter. */
  EVENT_HANDS_FREE_STARTED: 'hands-free-started',
  EVENT_HANDS_FREE_PAUSED: 'hands-free-paused',
} as const;
