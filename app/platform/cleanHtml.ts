import DOMPurify from 'dompurify';
import { unsafeHTML } from 'lit-html/directives/unsafe-html.js';
import { settings } from './settings';

const tags =
  'a b blockquote br button code del details dfn div em fieldset figcaption figure font h1 h2 h3 h4 h5 h6 hr i iframe img input ins kbd label legend li mark ol option p pre q ruby rp rt s section select small span strong sub summary sup table tbody td tfoot th thead tr u ul';
const attributes =
  'allowfullscreen alt aria-hidden aria-label autocapitalize autocorrect checked class colspan dir disabled for height href id lang maxlength name open placeholder plain rel role rowspan sandbox selected size src start target title type value width';

const rules = {
  ALLOWED_TAGS: tags.split(' '),
  ALLOWED_ATTR: attributes.split(' '),
  ALLOW_DATA_ATTR: true,
  // Routes of the app, web, mail and phone addresses, app stores, and files beside the page. Pictures may also be data addresses.
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|blob|market|amzn|itms-apps|fb):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
};

const isVideoPlayer = (address: string): boolean =>
  [settings.youtubePlayerHost, settings.vimeoPlayerHost].some((host) => host && address.startsWith(`${host}/`));

// The only frames are those of the tutorial video. Without a page, as in scripts, there is nothing to clean.
if (DOMPurify.isSupported)
  DOMPurify.addHook('uponSanitizeElement', (node) => {
    if (node.nodeName === 'IFRAME' && !isVideoPlayer((node as Element).getAttribute('src') ?? '')) (node as Element).remove();
  });

/**
 * The one way for markup into the page: keeps the formatting, classes and placeholders that the course's pages use,
 * and removes what could run, load or send something.
 */
export const cleanHtml = (html: string): string => DOMPurify.sanitize(html, rules);

const isPlain = (text: string): boolean => !/[<&]/.test(text);

/** Markup in a template: `${markup(page.contentHtml)}`. Cleaning is slow for the hundreds of texts of a list, and most need none. */
export function markup(html: string | null | undefined) {
  if (!html || isPlain(html)) return html ?? '';
  return unsafeHTML(isPlain(html.replace(/<\/?b>/g, '')) ? html : cleanHtml(html));
}
