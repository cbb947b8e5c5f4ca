const QUIET_TOPICS = ['variable', 'facebook', 'app-view', 'level-search', 'flashcard', 'video', 'tooltip', 'scroll', 'zoduvara'];

/** The app's one way to the console. Callers go through this object each time, as the remote log puts itself in front of `info` and `error`. */
export const Logger = {
  modeDebug: true,

  /** Only the debug output of the topics set to true prints, so at the start none. With no topic listed, all of it does. */
  enabledTopics: Object.fromEntries(QUIET_TOPICS.map((topic) => [topic, false])),

  DEBUG_TOPICS: { FACEBOOK: 'facebook', APP_VIEW: 'app-view', CARD_IMAGE: 'card-image', TRANSITION: 'transition' } as const,

  debug(text: string): void {
    if (Logger.modeDebug && listsNoTopic()) console.log(text);
  },

  debugOnTopic(topic: string, text: string): void {
    if (Logger.modeDebug && (listsNoTopic() || Logger.enabledTopics[topic])) console.log(`[${topic}] ${text}`);
  },

  info: (text: string): void => console.info(text),
  warn: (text: string): void => console.warn(text),
  error: (text: string): void => console.error(text),

  /** Like `error`, but the remote log leaves it as it is. */
  exception: (text: string): void => console.error(text),
};

const listsNoTopic = () => Object.keys(Logger.enabledTopics).length === 0;
