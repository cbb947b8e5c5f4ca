import { keptTexts } from '../../../platform/keptTexts';
import { Logger } from '../../base/Logger';
import { Device } from '../../device/Device';
import { LocalParams } from '../../device/LocalParams';
import { Localization } from '../../localization/Localization';
import { contentFileName, readDownloadedContent, readShippedContent } from './contentFiles';
import { contentKind } from './contentKind';
import type { Content } from './contentStatements';
import { forgetExportDate } from './exportDate';
import { isWhole } from './isWhole';

/** An update that was fetched, and the build whose own content has been found to be no newer. */
type Update = { content: Content; build?: string };

const currentBuild = () => Localization.getOriginallyShippedLocalized().BUILD_NUMBER;
const exportDate = ({ export_date }: Content) => Number(export_date) || 0;

/** What a rebuild loads: the update that was fetched last, unless the app has brought something newer. */
export async function readLatestContent(): Promise<Content> {
  const [name, course] = [contentFileName(), Localization.getGeneralAppVersion()];
  // A new browser takes long to open its store, and has no update in it: the file travels meanwhile.
  const ahead = Device.isWeb && LocalParams.isFirstLaunch() ? readOwnContent() : undefined;
  ahead?.catch(() => {});
  const update = await readKeptUpdate(name);
  if (!update) {
    const own = await (ahead ?? readOwnContent());
    // An update is kept for one interface language, and in the companion site's frame not at all.
    forgetExportDate(course);
    return own;
  }
  if (update.build && update.build === currentBuild()) return update.content;
  const own = await (ahead ?? readOwnContent()).catch((error) => Logger.warn(`The update is loaded without a comparison: ${error}`));
  if (!own) return update.content;
  if (exportDate(own) > exportDate(update.content)) {
    // If it stays, it only loses again next time.
    await keptTexts.remove(name).catch(() => {});
    return own;
  }
  await keepUpdate(name, { ...update, build: currentBuild() });
  return update.content;
}

const readOwnContent = (): Promise<Content> => (shipsWithBuild() ? readShippedContent() : readDownloadedContent());

/** For later rebuilds. Where the browser keeps nothing, the next one starts from what the app brought. */
export async function keepUpdate(name: string, update: Update): Promise<void> {
  if (Device.isWebPlatform) return;
  await keptTexts.write(name, JSON.stringify(update)).catch((error) => Logger.warn(`The update is not kept: ${error}`));
}

async function readKeptUpdate(name: string): Promise<Update | undefined> {
  // Nothing stays in the browser in the companion site's frame.
  if (Device.isWebPlatform) return undefined;
  const kind = contentKind();
  try {
    const text = await keptTexts.read(name);
    const update = text && JSON.parse(text);
    // Earlier versions took files that are damaged.
    return update && isWhole(update.content, kind) ? update : undefined;
  } catch (error) {
    Logger.warn(`No kept update can be read: ${error}`);
  }
}

/** Whether the active course is in the app's package. Only an iPhone downloads one, with a course switch. */
export function shipsWithBuild(): boolean {
  const { HOSTED_APP, B2B } = Localization.LOCALIZED;
  const isOwnCourse = Localization.getAppVersion() === Localization.getOriginalAppVersion();
  return Device.getPlatform() !== 'ios' || isOwnCourse || HOSTED_APP || B2B;
}
