import { expect, it } from 'vitest';
import { courseOfLink, routeOfLink } from './siteLinks';

it.each([
  // path, the course has dialogs → course, route
  ['zorv_fr/?appUrl=page/1644739', true, 'fr', 'page/1644739'],
  ['zorv_en-vorl/a/?appUrl=explore/2/200500', true, 'en-vorl', 'explore/2/200500'],
  ['?appUrl=dialog&from=zorv_fr', true, undefined, 'dialog'],
  ['?appUrl=dialog', false, undefined, undefined],
  ['?appUrl=config', true, undefined, undefined],
])('the link %s', (path, hasDialogs, course, route) => {
  const link = `https://site.example/${path}`;
  expect([courseOfLink(link), routeOfLink(link, hasDialogs)]).toEqual([course, route]);
});
