import { beforeEach, expect, it } from 'vitest';
import { openTestCourse } from '../utils/database/testCourse';
import { Content } from './Content';

const step = (level: number, more = {}) => ({ id: `${level}`, level: `${level}`, typeCard: 'PAGE', genre: 'START_WIZARD', ...more });

beforeEach(async () => {
  const txt_en = '<a href="https://a.example"><span class="nbCardKnown"></span></a><a href="#index">home</a>';
  await openTestCourse({ cards: [step(26, { txt_en, tags: 'a, b' }), step(31), step(40, { tags: 'only-if:online' })] });
});

it.each([
  [{ afterLevel: 20 }, [26, false]],
  [{ afterLevel: 26 }, [31, true]],
  [{ afterLevel: 26, conditionsList: ['online'] }, [31, false]],
  [{ afterLevel: 20, beforeLevel: 31 }, [26, true]],
  [{ afterLevel: 20, beforeLevel: '0' }, [26, false]],
  [{ afterLevel: 31 }, null],
])('finds the step for %j, and whether it is the last', async (params, expected) => {
  const found = await Content.fetch({ genre: 'START_WIZARD', ...params });
  expect(found && [found.attributes.level, found.attributes.isLastItem]).toEqual(expected);
});

it('fills a step and knows its tags as they are written', async () => {
  const found = (await Content.fetch({ genre: 'START_WIZARD', afterLevel: 0 }))!;
  expect(found.attributes.content).toContain('<a href="https://a.example"><span class="nbCardKnown">0</span>');
  expect(['a', 'b'].map(found.containsTag)).toEqual([true, false]);
});

it('opens only the first link of a page beside the app', async () => {
  expect((await Content.fetch({ page: '26' }))?.attributes).toEqual({
    title: 'en 26',
    content: '<a href="https://a.example" target="_blank"><span class="nbCardKnown">0</span></a><a href="#index">home</a>',
  });
  expect(await Content.fetch({ page: 5 })).toBeNull();
});

it('shows the name of a snippet until somebody serves it', async () => {
  const snippet = async () => (await Content.fetch({ type: 'snippet', name: 'greeting' }))?.attributes.content;
  expect(await snippet()).toBe('<span class="greeting">greeting</span>');
  Content.addTemplate({ name: 'wizard', get_greeting: () => 'Hola' });
  expect(await snippet()).toBe('<span class="greeting">Hola</span>');
});
