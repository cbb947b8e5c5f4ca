import { Localization } from '../../app/utils/localization/Localization';
import { theme } from '../../app/utils/variables/theme';

export const PACKAGED_PICTURES = 'data/assets/images/category/';

/** A course may bring its own pictures for dialogs. */
export const dialogPictures = (): string =>
  Localization.LOCALIZED.HAS_CUSTOM_PALLET ? `images/app-specific/${Localization.getAppVersion()}/category/` : PACKAGED_PICTURES;

/** Every packaged picture is a drawing, and has a lighter twin for the night. */
export const byTheme = (image: string): string => image.replace(/\.(svg|png)$/, theme.isDark() ? '-light.svg' : '.svg');

/** The file of a category's picture. Those of a course's variant are taken as they are named. */
export const categoryPicture = (image: string): string => (Localization.isSpecificTypeVersion() ? image : byTheme(image));
