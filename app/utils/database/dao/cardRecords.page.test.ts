import { expect, it } from 'vitest';
import { getCommaSeparatedString } from './cardRecords';

it('joins texts without their markup', () => {
  expect(getCommaSeparatedString(['<b>sal</b> &amp; pan', 'a &lt; b', 'no'])).toBe('sal & pan, a < b, no');
  expect(getCommaSeparatedString([])).toBe('');
});
