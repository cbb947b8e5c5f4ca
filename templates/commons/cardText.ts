import { markup } from '../../app/platform/cleanHtml';
import { Util } from '../../app/utils/base/Util';

/** A text of a card in a list: bold stays, all other markup goes. */
export const cardText = (text: string | null | undefined) => markup(Util.cleanCard(text));
