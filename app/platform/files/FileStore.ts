export type Progress = (done: number, total: number) => void;

export type DownloadOptions = {
  /** In bytes, and only while the total is known. */
  onProgress?: Progress;
  signal?: AbortSignal;
};

/** Paths start at the app's own folder and have "/" between their levels. A folder comes to be with its first file. */
export interface FileStore {
  read(path: string): Promise<Blob>;
  write(path: string, data: Blob): Promise<void>;
  /** A file or a folder. */
  exists(path: string): Promise<boolean>;
  /** The names of the files and folders in it; none if it is missing. */
  list(folder: string): Promise<string[]>;
  /** A file, or a folder with all that it holds. What is missing needs no removing. */
  remove(path: string): Promise<void>;
  /** What a picture or a sound loads the file from. It holds until the page is loaded again. */
  address(path: string): Promise<string>;
  /** The path gets the whole file or stays as it was. */
  download(url: string, path: string, options: DownloadOptions): Promise<void>;
}
