import shipped from '../../course/news.json' with { type: 'json' };
import { readDataFile } from '../base/readDataFile';

/** `link` is a web address, or a route of the app with its "#". */
export type Post = { title: string; link: string; date?: string };

const isPost = (post?: Partial<Post>) => typeof post?.title === 'string' && typeof post.link === 'string';

/** The host's `news.json`, read at each request, or else the course's. A language without news gets the English ones. */
export async function readNews(language: string): Promise<Post[]> {
  return (await readDataFile('news.json', shipped, (news) => postsIn(news, language))) ?? [];
}

function postsIn(news: Record<string, Post[]>, language: string): Post[] {
  if (typeof news !== 'object' || Array.isArray(news)) throw new Error('it must hold a list for each language');
  const posts = (Object.hasOwn(news, language) ? news[language] : news.en) ?? [];
  if (!posts.every(isPost)) throw new Error('each item needs a title and a link');
  return posts;
}
