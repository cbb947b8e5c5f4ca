/** How the log lies in the variables. The app writes it, and the server's command reads it. */
export const logFormat = {
  SLOT_PREFIX: 'log-',

  // The two codes are the reverse of what they mean in HTML.
  encode: (text: string): string => text.replaceAll('"', '&#39;').replaceAll("'", '&quot;'),
  decode: (text: string): string => text.replaceAll('&#39;', '"').replaceAll('&quot;', "'"),

  writeEntry: (timeMs: number, topic: string, message: string): string => `[${timeMs}][${topic}] ${logFormat.encode(message)}`,

  /** Undefined for a text that is no entry. */
  readEntry(entry: string) {
    const [, time, topic, message] = /^\[(\d{1,15})\]\[(.*?)\] (.*)$/s.exec(entry) ?? [];
    return time ? { timeMs: Number(time), topic: topic!, message: logFormat.decode(message!) } : undefined;
  },
};
