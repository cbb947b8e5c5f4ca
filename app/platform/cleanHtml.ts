import DOMPurify from 'dompurify';
import { unsafeHTML } from 'lit-html/directives/unsafe-html.js';

const tags =
  'a b blockquote br button code del details dfn div em figcaption figure font h1 h2 h3 h4 h5 h6 hr i img input ins kbd label li mark ol option p pre q ruby rp rt s select small span strong sub summary sup table tbody td tfoot th thead tr u ul';
const attributes =
  'alt aria-hidden aria-label checked class colspan dir disabled for height href id lang maxlength name open placeholder plain rel role rowspan selected size src start target title type value width';

const rules = {
  ALLOWED_TAGS: tags.split(' '),
  ALLOWED_ATTR: attributes.split(' '),
  ALLOW_DATA_ATTR: true,
  // Routes of the app, web, mail and phone addresses, app stores, and files beside the page
  ALLOWED_URI_REGEXP: /^(?:(?:https?|mailto|tel|blob|market|amzn|itms-apps):|data:image\/|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
};

/**
 * The one way for markup into the page: keeps the formatting, classes and placeholders that the course's pages use,
 * and removes what could run, load or send something.
 */
export const cleanHtml = (html: string): string => DOMPurify.sanitize(html, rules);

/** Markup in a template: `${markup(page.contentHtml)}`. */
export const markup = (html: string | null | undefined) => unsafeHTML(cleanHtml(html ?? ''));
