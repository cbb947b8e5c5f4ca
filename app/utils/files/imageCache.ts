import { files } from '../../platform/files/files';
import { Logger } from '../base/Logger';
import { Device } from '../device/Device';
import { FileSystem } from './FileSystem';

const folder = () => (Device.isNativeShell && !Device.isIOS ? 'KavaTrilo/images' : 'images');

/** By a picture's address: the download that is under way, and what the page loads a kept one from. */
const underWay = new Map<string, Promise<string | undefined>>();
const known = new Map<string, string>();

/** Pictures from the network, kept as files. Both questions answer what to load the copy from, or nothing. */
export const imageCache = {
  /** A file that is still being tried does not count. */
  find: async (url: string): Promise<string | undefined> => (underWay.has(url) ? known.get(url) : addressOfCopy(url)),

  /** Fetches the picture unless it is kept. After a failure the next call tries again. */
  keep(url: string): Promise<string | undefined> {
    const keeping = underWay.get(url) ?? download(url).finally(() => underWay.delete(url));
    underWay.set(url, keeping);
    return keeping;
  },

  async clear(): Promise<void> {
    await files.remove(folder());
    known.clear();
  },
};

/** A phone tells a drawing from a photograph by the end of its name. */
async function fileNameOf(url: string): Promise<string> {
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(url)));
  const [ending = ''] = /\.(jpe?g|png|gif|webp|avif|svg)$/i.exec(new URL(url).pathname) ?? [];
  return Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('') + ending;
}

async function addressOfCopy(url: string): Promise<string | undefined> {
  try {
    if (!known.has(url)) known.set(url, await files.address(`${folder()}/${await fileNameOf(url)}`));
    return known.get(url);
  } catch {
    return undefined;
  }
}

async function download(url: string): Promise<string | undefined> {
  const kept = await addressOfCopy(url);
  if (kept || !Device.isOnline()) return kept;
  try {
    const path = await FileSystem.saveFileToDisk(url, folder(), await fileNameOf(url));
    if (await isPicture(await files.address(path))) return await addressOfCopy(url);
    // A network that wants a login has sent its own page.
    await files.remove(path);
  } catch (error) {
    Logger.debugOnTopic('images', `A picture was not kept: ${error}`);
  }
  return undefined;
}

const isPicture = (src: string) =>
  new Promise<boolean>((resolve) => Object.assign(new Image(), { onload: () => resolve(true), onerror: () => resolve(false), src }));
