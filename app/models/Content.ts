import { CardType } from '../utils/database/CardType';
import type { StoredCard } from '../utils/database/cardClass';
import { DBDAO } from '../utils/database/DBDAO';
import { DAOProxy } from '../utils/placeholders/DAOProxy';

/** The first page of a genre between two levels, which are both left out. */
type Step = {
  genre: string;
  afterLevel: number | string;
  /** 0 is no limit. */
  beforeLevel?: number | string;
  /** A page tagged "only-if:online" is found only while "online" is in this list. */
  conditionsList?: string[];
};

export type ContentParams = { page: number | string } | Step | { type: 'snippet'; name: string };

/** `content` has its placeholders filled, and goes into a template by `markup`. */
type Attributes = Partial<StoredCard> & { content: string; isLastItem?: boolean };

/** The text of a screen that is built from the course's pages, such as a step of the start wizard. */
export class Content {
  private constructor(readonly attributes: Attributes) {}

  /** Null when no page fits. */
  static async fetch(params: ContentParams): Promise<Content | null> {
    const attributes = await read(params);
    return attributes && new Content(attributes);
  }

  /** Its values serve every later filling, on any screen. */
  static addTemplate = DAOProxy.addAdditionalReplacementObject;

  getTagList = (): string[] => this.attributes.tags?.split(',') ?? [];
  containsTag = (tag: string): boolean => this.getTagList().includes(tag);
}

function read(params: ContentParams): Promise<Attributes | null> {
  if ('page' in params) return readPage(params.page);
  return 'genre' in params ? readStep(params) : readSnippet(params.name);
}

const fill = ({ content, id, typeCard }: StoredCard) => DAOProxy.replaceHTMLByValuePromise(content ?? '', id, false, typeCard);

async function readPage(id: number | string): Promise<Attributes | null> {
  const page = await DBDAO.getCardFromId(Number(id));
  return page && { title: page.title, content: openFirstLinkOutside(await fill(page)) };
}

/** Two pages are asked for, to know whether the first is the last. */
async function readStep({ genre, afterLevel, beforeLevel, conditionsList }: Step): Promise<Attributes | null> {
  const { PAGE } = CardType.TYPE;
  const [page, next] = await (beforeLevel && Number(beforeLevel)
    ? DBDAO.getFirstCardByTypeAndGenreBetweenLevel(PAGE, genre, afterLevel, beforeLevel, 2, conditionsList)
    : DBDAO.getFirstCardByTypeAndGenreAfterLevel(PAGE, genre, afterLevel, 2, conditionsList));
  return page ? { ...page, content: await fill(page), isLastItem: !next } : null;
}

/** A name that nobody serves shows itself. */
async function readSnippet(name: string): Promise<Attributes> {
  const placeholder = Object.assign(document.createElement('span'), { className: name, textContent: name });
  return { content: await DAOProxy.replaceHTMLByValuePromise(placeholder.outerHTML) };
}

function openFirstLinkOutside(html: string): string {
  const template = document.createElement('template');
  template.innerHTML = html;
  template.content.querySelector('a')?.setAttribute('target', '_blank');
  return template.innerHTML;
}
