import { html } from 'lit-html';
import { Logger } from '../base/Logger';
import { CONST } from '../constants/Constants';
import { CardType } from '../database/CardType';
import { deleteCardStat } from '../database/dao/progress';
import { LocalParams } from '../device/LocalParams';
import { STR } from '../localization/STR';
import { type Answer, Content, type Request } from './Content';
import { get_learningObjective } from './learningObjective';
import { type Provider, providers, type Value } from './providers';
import { toHtml } from './toHtml';
import * as velocity from './velocity';

type PageId = number | string | null;
type Page = { id: PageId; isLesson: boolean };

/** Values that a screen or a service brings along: `{ name: 'help', get_contactFormButton: () => html`…` }`. */
export type ExtraProvider = { name: string } & { [name: `get_${string}`]: Provider };

/** The cards of the last lesson page, as the device keeps them for the learning stack. */
export type LearnPage = { pageId: PageId; listOfIds: number[]; listOfTags: string[] };

const { CARDS_WITH_TAG, GENERATE_CARDS_FROM_PAGE, PAGE_GEN_CARDS, LEARN_PAGE_CARDS } = CONST.COMMON_CLASSES_CARDS_IN_PAGE;

const extraProviders = new Map<string, ExtraProvider>();

/** Values that depend on the page they stand on, or on other placeholders. */
const pageValues = new Map<string, (page: Page) => Value | Promise<Value>>([
  [GENERATE_CARDS_FROM_PAGE, learnButton],
  [PAGE_GEN_CARDS, learnButton],
]);

/** Opens the learning stack with the cards that the page lists. */
function learnButton({ id, isLesson }: Page): Value {
  if (!id) return undefined;
  const route = `#learn/stack/${isLesson ? `${LEARN_PAGE_CARDS}/` : ''}${id}`;
  return html`<div class="align-center"><a class="btn btn-main btn-blue" href=${route} data-reverse="false">${STR.quizzLessonBtn}</a></div>`;
}

function findValue({ name, param }: Request, page: Page): Value | Promise<Value> {
  const extra = [...extraProviders.values()].find((one) => `get_${name}` in one);
  if (extra) return extra[`get_${name}`]!(param);
  const [base = '', subName] = name.split('.');
  const provider = providers.get(base);
  if (provider) return provider(param, subName);
  const pageValue = pageValues.get(name);
  if (!pageValue) Logger.debug(`Nobody serves the placeholder "${name}"`);
  return pageValue?.(page);
}

async function answer(request: Request, page: Page): Promise<Answer> {
  try {
    const value = await findValue(request, page);
    return { ...request, value, valueHtml: value == null ? undefined : toHtml(value, request.format) };
  } catch (error) {
    Logger.error(`The placeholder "${request.name}" got no value: ${error}`);
    return request;
  }
}

function rememberCards(pageId: PageId, answers: Answer[]): void {
  const lists = answers.flatMap(({ name, param, value }) =>
    name === CARDS_WITH_TAG && Array.isArray(value) ? [{ tag: param, ids: value.map(({ id }) => id) }] : [],
  );
  if (!lists.length) return;
  const listOfIds = [...new Set(lists.flatMap(({ ids }) => ids))];
  const listOfTags = lists.filter(({ ids }) => ids.length).map(({ tag }) => tag);
  LocalParams.setParam(LEARN_PAGE_CARDS, JSON.stringify({ pageId, listOfIds, listOfTags } satisfies LearnPage));
}

/**
 * Puts into a text of the course what its placeholders stand for now, and removes the blocks whose condition is false.
 * Never rejects: a placeholder without a value keeps its stand-by text. The answer goes into a template by `markup`.
 * With `isPlain` no placeholder's element is left, for texts that leave the app.
 */
async function replaceHTMLByValuePromise(text: string, pageId: PageId = null, isPlain = false, typeCard?: string | null): Promise<string> {
  const content = new Content(text);
  const page = { id: pageId, isLesson: CardType.isCardPage(typeCard) };
  const answers = await Promise.all(content.requests.map((request) => answer(request, page)));
  if (page.isLesson) rememberCards(pageId, answers);
  return content.fill(answers, isPlain);
}

/** The values that a text would get for these names, as they are before they are written. */
async function getValuesOfName(names: string[]): Promise<Record<string, Value>> {
  const answers = await Promise.all(names.map((name) => answer({ name, param: '' }, { id: null, isLesson: false })));
  return Object.fromEntries(answers.map(({ name, value }) => [name, value]));
}

/** Fills the placeholders in texts of the course and of the interface. */
export const DAOProxy = {
  ...velocity,
  get_learningObjective,
  getValuesOfName,
  replaceHTMLByValuePromise,
  /** Its values come first, whatever else has the name. One of the same name takes its place. */
  addAdditionalReplacementObject: (provider: ExtraProvider): void => void extraProviders.set(provider.name, provider),
  deleteCardStat,
};
