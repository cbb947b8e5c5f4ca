import { CONST } from '../constants/Constants';
import { Device } from '../device/Device';
import { LocalParams } from '../device/LocalParams';
import { Localization } from '../localization/Localization';
import { CachedVariable } from '../variables/CachedVariable';

const { SOUNDS_VERSION, NO_SOUNDS } = CONST.VARIABLE;

/** Archives land here until they are unpacked. */
export const SOUNDS_ROOT = 'KavaTrilo';

/**
 * Where a phone keeps the sounds of a course, and what it has noted of them. It stays with the course that was active
 * when it was made, so a download that outlasts a course switch is not taken for the new course's.
 */
export class InstalledSounds {
  readonly code = Localization.getGeneralAppVersion();
  readonly #edition = Localization.getAppVersion();
  readonly #guestId = Localization.getGuestCourseId();
  readonly #course = Localization.LOCALIZED;

  /** Only an iPhone keeps the "LITE" sounds apart, and not in a client's hosted edition. */
  get hasLiteFolder(): boolean {
    return Device.isIOS && !(this.#course.B2B && this.#course.HOSTED_APP);
  }

  folder = (isLite = false): string => `${SOUNDS_ROOT}/${this.code}/sounds${isLite && this.hasLiteFolder ? '/lite' : ''}`;

  /** It ends in "-lite" on an iPhone that has only those sounds. */
  get version(): string | undefined {
    if (!Device.isIOS) return LocalParams.getSoundsVersionNumber(this.#guestId) ?? undefined;
    const synced = CachedVariable.getIsLoaded() ? `${CachedVariable.getValueOrDefault(SOUNDS_VERSION, NO_SOUNDS)}` : undefined;
    return LocalParams.getSoundsVersionNumber(this.#edition) ?? synced;
  }

  async setVersion(version: string): Promise<void> {
    if (!Device.isIOS) return LocalParams.setSoundsVersionNumber(version, this.#guestId);
    // The variables are those of the active course.
    if (this.#edition === Localization.getAppVersion()) await CachedVariable.set(SOUNDS_VERSION, version);
    LocalParams.setSoundsVersionNumber(version, this.#edition);
    LocalParams.setSoundsVersionNumber(version);
  }

  /** An iPhone's version can come from another device, so it does not tell this. */
  hasMainArchive = (): boolean => LocalParams.getParam(`premium_sounds_${this.code}`) === true;
  setMainArchive = (): void => LocalParams.setParam(`premium_sounds_${this.code}`, true);

  isSoundPackDownloaded = (key: string): boolean => LocalParams.isSoundPackDownloaded(this.#storedKey(key));
  setPackSoundDownloaded = (key: string): void => LocalParams.setSoundPackDownloaded(this.#storedKey(key));

  /** One phone can hold the same pack in several courses. */
  #storedKey(key: string): string {
    if (!Device.isIOS) return this.#guestId ? `${this.#guestId}-${key}` : key;
    return this.#course.CONTAINER_APP ? key : `${this.#course.LANGUAGE_ORIGINAL}-${key}`;
  }
}
