/** Where the server finds its files. Paths are relative to the folder in which it was started. */
export const folders = {
  /** What the host of the server adds and what the server keeps: `storage/`, `config.json`. */
  data: process.env.DATA_FOLDER ?? 'server/files',
  /** The web build. */
  web: 'dist',
  /** The built course, which the web build carries along. */
  course: import.meta.env.PROD ? 'dist/data' : 'data',
};
