import base from '../../../style/base.css?raw';
import dark from '../../../style/dark.css?raw';
import forms from '../../../style/forms.css?raw';
import own from '../../../style/help.css?raw';
import tokens from '../../../style/tokens.css?raw';
import script from './help.js?raw';
import { helpPage } from './helpPage';

const page = { type: 'text/html', text: `${helpPage}` };

/** The site has the app's look. It cannot know the theme chosen there, and follows the system's. */
const style = [tokens, base, forms, own, `@media (prefers-color-scheme: dark) { ${dark} }`].join('\n');

export const siteFiles = new Map([
  ['', page],
  // A phone closes the site when it goes here. In a browser the script does.
  ['closeFaq', page],
  ['help.js', { type: 'text/javascript', text: script }],
  ['help.css', { type: 'text/css', text: style }],
]);
