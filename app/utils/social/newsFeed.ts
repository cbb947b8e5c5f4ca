import { isWebAddress } from '../../platform/openOutside';
import { origin, settings } from '../../platform/settings';
import { Localization } from '../localization/Localization';

/** `link` is a web address or a route of the app with its "#", and missing where the feed names neither. */
export type NewsItem = { title: string; link?: string; pubDate: string };

const LONGEST_FETCH_MS = 15_000;

const feedAddress = (language: string) =>
  language === 'fr' ? settings.frenchFeedHost : `${settings.newsHost}${language}/feed/?format=xml`;

/** Undefined where the settings name no web site. */
export const blogAddress = (language: string): string | undefined =>
  settings.siteLink ? `${settings.siteLink}${language === 'fr' ? '' : `${language}/`}blog/` : undefined;

/** Rejects when the feed does not come, or is none. */
export async function loadFeed(language: string): Promise<NewsItem[]> {
  const headers = { Accept: 'application/rss+xml' };
  const response = await fetch(feedAddress(language), { headers, signal: AbortSignal.timeout(LONGEST_FETCH_MS) });
  if (!response.ok) throw new Error(`status ${response.status}`);
  const feed = new DOMParser().parseFromString(await response.text(), 'text/xml');
  if (feed.querySelector('parsererror') || !feed.querySelector('channel')) throw new Error('not a feed');
  return [...feed.querySelectorAll('item')].map(toNewsItem);
}

function toNewsItem(item: Element): NewsItem {
  // By the whole name: feeds also have "media:title" and "atom:link".
  const text = (name: string) => [...item.children].find(({ tagName }) => tagName === name)?.textContent.trim() ?? '';
  const timeMs = Date.parse(text('pubDate'));
  return { title: text('title'), link: toLink(text('link')), pubDate: Number.isNaN(timeMs) ? '' : Localization.timeFromNow(timeMs) };
}

/** A page of the app opens here, where the learner's progress is, and not in a second copy of the app. */
function toLink(address: string): string | undefined {
  if (!isWebAddress(address)) return undefined;
  const ownServer = new URL('/', new URL(settings.syncHost, origin));
  return address.startsWith(`${ownServer}#`) ? address.slice(ownServer.href.length) : address;
}
