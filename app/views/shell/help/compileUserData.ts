import { clock } from '../../../platform/clock';
import { shell } from '../../../platform/shell';
import { dateForMySQL, getBuildNumber } from '../../../utils/base/dates';
import { ZORV } from '../../../utils/base/ZORV';
import { CONST } from '../../../utils/constants/Constants';
import { DynValues } from '../../../utils/database/DynValues';
import { Device } from '../../../utils/device/Device';
import { LocalParams } from '../../../utils/device/LocalParams';
import { Localization } from '../../../utils/localization/Localization';
import { CachedVariable } from '../../../utils/variables/CachedVariable';

const { LEVEL, NO_SOUNDS, SOUNDS_VERSION, USER_EMAIL } = CONST.VARIABLE;

/** What a request for help carries along, encoded for the help site's address. After a failed start it tells what is known. */
export async function compileUserData(message?: string, cardId?: number | string): Promise<string> {
  const record = {
    ...aboutApp(),
    ...(await aboutLearning()),
    ...(await aboutPhone()),
    email: CachedVariable.get(USER_EMAIL) || undefined,
    // The site decodes the message once more than the record around it.
    message: message ? encodeURIComponent(message) : undefined,
    card_id: cardId,
  };
  return encodeURI(JSON.stringify(record, (_, value) => value ?? undefined));
}

function aboutApp() {
  const { LOCALIZED, translationLoaded } = Localization;
  return {
    zorv_version: LOCALIZED.VERSION,
    build_number: getBuildNumber(LOCALIZED),
    sounds_version: Device.isIOS
      ? CachedVariable.getValueOrDefault(SOUNDS_VERSION, NO_SOUNDS)
      : LocalParams.getSoundsVersionNumber(Localization.getGuestCourseId()),
    type_version: LOCALIZED.TYPE_VERSION,
    isB2B: LOCALIZED.IS_EMAIL_VERIFICATION_MANDATORY,
    original: LOCALIZED.LANGUAGE_ORIGINAL,
    translation: translationLoaded,
    lng: translationLoaded,
  };
}

async function aboutLearning() {
  // The count would wait for a database that may never open.
  const known = ZORV.isDbReady() ? await DynValues.getNumberOfCardsKnown().catch(() => 0) : 0;
  return {
    date: dateForMySQL(new Date(clock.now())),
    levelChoose: CachedVariable.getValueOrDefault(LEVEL, 0),
    zorv_nbCardKnown: known || undefined,
  };
}

async function aboutPhone() {
  const phone = await shell.deviceInfo().catch(() => null);
  if (!phone) return {};
  return {
    device_platform: Device.isAmazon ? 'amazon' : phone.platform,
    device_version: phone.osVersion,
    device_name: phone.model,
    device_uuid: phone.identifier,
  };
}
