import { markup } from '../../../platform/cleanHtml';
import { STR } from '../../localization/STR';

/** Any text of the interface, for a template: the placeholder "string.Save". */
export const get_string = (key = '') => (Object.hasOwn(STR, key) ? markup(STR[key]) : undefined);

export const get_btnContinueReviewingStr = () => STR.btnContinueReviewingStr;
