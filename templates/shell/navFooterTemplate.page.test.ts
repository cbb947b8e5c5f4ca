import '../../style/main.css';
import { render } from 'lit-html';
import { expect, it } from 'vitest';
import { page } from 'vitest/browser';
import { replaceStrings } from '../../app/utils/localization/STR';
import { learnEntry } from '../../app/views/shell/menus';
import strings from '../../course/strings/en.json';
import { navFooterTemplate } from './navFooterTemplate';

it.each([
  [390, 844],
  [740, 360],
])('the tabs have their names on a screen of %i × %i', async (width, height) => {
  await page.viewport(width, height);
  replaceStrings(strings);
  document.body.className = 'navigation-active';
  document.body.innerHTML = '<footer id="mainFooter"></footer>';
  const home = { id: 'navbar_index', label: 'menuHome', href: '#index' } as const;
  render(navFooterTemplate([home, learnEntry('navbar_learn', 0)], undefined), document.querySelector('footer')!);
  for (const name of ['Home', 'Learn']) await expect.element(page.getByRole('link', { name, exact: true })).toBeInTheDocument();
});
