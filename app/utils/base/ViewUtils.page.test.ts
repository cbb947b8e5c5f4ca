import { expect, it } from 'vitest';
import { ViewUtils } from './ViewUtils';

it('makes room for the keyboard once, and takes it back', () => {
  const block = document.createElement('form');
  document.body.append(block);
  ViewUtils.enlargeScrollForKeyboard(block, 300);
  ViewUtils.enlargeScrollForKeyboard(block, 300);
  expect(block.offsetHeight).toBe(300);
  ViewUtils.shrinkScrollAfterKeyboardHidden(block);
  expect(block.offsetHeight).toBe(0);
});

it('a text encoded as HTML reads the same on the page', () => {
  const text = ' a < b & "c"\u00a0&lt;';
  expect(ViewUtils.htmlEncode(text)).toBe(' a &lt; b &amp; "c"&nbsp;&amp;lt;');
  expect(ViewUtils.htmlDecode(ViewUtils.htmlEncode(text))).toBe(text);
});
