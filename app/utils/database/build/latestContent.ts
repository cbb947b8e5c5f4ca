import { keptTexts } from '../../../platform/keptTexts';
import { Device } from '../../Device';
import { Localization } from '../../Localization';
import { Logger } from '../../Logger';
import { contentFileName, readDownloadedContent, readShippedContent } from './contentFiles';
import type { Content } from './contentStatements';

/** An update that was fetched, and the build that the app had then. */
type Update = { build: string; content: Content };

const currentBuild = () => Localization.getOriginallyShippedLocalized().BUILD_NUMBER;
const exportDate = ({ export_date }: Content) => Number(export_date) || 0;

/** What a rebuild loads: the update that was fetched last, unless the app has brought something newer since. */
export async function readLatestContent(): Promise<Content> {
  const name = contentFileName();
  const update = await readKeptUpdate(name);
  if (update?.build && update.build === currentBuild()) return update.content;
  const own = await (shipsWithBuild() ? readShippedContent() : readDownloadedContent());
  if (!update) return own;
  if (exportDate(update.content) <= exportDate(own)) {
    // If it stays, it only loses again next time.
    await keptTexts.remove(name).catch(() => {});
    return own;
  }
  await keepUpdate(name, update.content);
  return update.content;
}

/** For later rebuilds. Where the browser keeps nothing, the next one starts from what the app brought. */
export async function keepUpdate(name: string, content: Content): Promise<void> {
  const update: Update = { build: currentBuild(), content };
  await keptTexts.write(name, JSON.stringify(update)).catch((error) => Logger.warn(`The update is not kept: ${error}`));
}

async function readKeptUpdate(name: string): Promise<Update | undefined> {
  try {
    const text = await keptTexts.read(name);
    return text === undefined ? undefined : JSON.parse(text);
  } catch (error) {
    Logger.warn(`No kept update can be read: ${error}`);
  }
}

/** Whether the active course is in the app's package; if not, a course switch has downloaded it. */
function shipsWithBuild(): boolean {
  const { HOSTED_APP, CONTAINER_APP, B2B } = Localization.LOCALIZED;
  const isOwnCourse = Localization.getAppVersion() === Localization.getOriginalAppVersion();
  // On iOS, a container course of another edition is downloaded too. Android packages carry every course.
  const platform = Device.getPlatform();
  return isOwnCourse || HOSTED_APP || B2B || platform === 'android' || (CONTAINER_APP && platform !== 'ios');
}
