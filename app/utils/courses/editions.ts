import { CONST } from '../constants/Constants';
import { Localization } from '../localization/Localization';

const LITE = '-lite';
const shipped = () => Localization.getOriginallyShippedLocalized();

/** The active course or the build's own is a lite edition. */
export const isLiteBuild = (): boolean => Localization.LOCALIZED.LITE_VERSION || shipped().LITE_VERSION;

export const isBuilt = (course: string): boolean => shipped().BUILT_COURSES.includes(course);

/** A lite build goes to the lite edition of a course, unless the full one is asked for. A client's edition has no lite one. */
export const editionOf = (course: string, isFullEdition: boolean): string =>
  isFullEdition || !isLiteBuild() || CONST.isB2BAppName(course) || course.includes(LITE) ? course : course + LITE;
