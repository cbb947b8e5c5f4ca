/** Where the server finds its files. Paths are relative to the folder in which it was started. */
export const folders = {
  /** What the host of the server adds and what the server keeps: `config.json`, and `storage/`, which alone is public. */
  data: process.env.DATA_FOLDER || 'server-data',
  /** The web build. */
  web: 'dist',
  /** The files that the web build carries along as they are. */
  public: import.meta.env.PROD ? 'dist' : 'public',
  /** The built course, which the web build carries along. */
  course: import.meta.env.PROD ? 'dist/data' : 'data',
};
