import { render } from 'lit-html';
import { expect, it } from 'vitest';
import { cardText } from '../../../templates/commons/cardText';
import { Card } from '../../models/Card';
import { markup } from '../../platform/cleanHtml';
import { openTestCourse } from '../../utils/database/testCourse';
import { cleanTextForTTS } from '../../utils/sound/cleanTextForTTS';
import { getStrippedAnswer } from '../flashcard/writing/getStrippedAnswer';
import { CardDraft } from './CardDraft';

function draw(content: unknown) {
  const place = document.createElement('p');
  render(content, place);
  return { html: place.innerHTML.replace(/<!--.*?-->/g, ''), text: place.textContent };
}

it.each([
  // typed → as markup on the card, and as the voice and the written exercise have it
  ['ir a <lugar>', 'ir a &lt;lugar&gt;', 'ir a lugar'],
  ['a<b', 'a&lt;b', 'a b'],
  ['gato<i id=modalContainer <b>', 'gato&lt;i id=modalContainer <b></b>', 'gato i id=modalContainer'],
  ['luna <a href=x <b>log in</b>', 'luna &lt;a href=x <b>log in</b>', 'luna a href=x log in'],
  ['<b>el</b> águila', '<b>el</b> águila', 'el águila'],
  ['<B title="a>b" id="modalContainer">el</B> gato', '<b>el</b> gato', 'el gato'],
  ['<i<b>mg src=x></b> sol', '&lt;i<b>mg src=x&gt;</b> sol', 'img src=x sol'],
  ['yo <i think so> tú', 'yo &lt;i think so&gt; tú', 'yo i think so tú'],
  ['sí <!no', 'sí &lt;!no', 'sí !no'],
])('shows "%s" as it was typed, but for whole formatting tags', async (typed, html, said) => {
  await openTestCourse();
  const { attributes } = await Card.create({ original: typed, translation: 'a' });
  const [onCard, inList] = [draw(markup(attributes.original)), draw(cardText(attributes.original))];
  expect(onCard.html).toBe(html);
  expect(inList.text.trim()).toBe(onCard.text.trim());
  expect([cleanTextForTTS(attributes.original), getStrippedAnswer(attributes)]).toEqual([said, said]);
  expect(new CardDraft(attributes).fields.original).toBe(typed);
});

it('shows an "&" whatever letters follow it', async () => {
  await openTestCourse();
  const { attributes } = await Card.create({ original: 'por&para', translation: 'a' });
  expect([draw(markup(attributes.original)).text, draw(cardText(attributes.original)).text]).toEqual(['por&para', 'por&para']);
  expect([cleanTextForTTS(attributes.original), getStrippedAnswer(attributes)]).toEqual(['por&para', 'por para']);
});
