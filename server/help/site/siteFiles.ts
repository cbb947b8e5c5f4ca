import { siteStyle } from '../../base/siteStyle';
import script from './help.js?raw';
import { helpPage } from './helpPage';

const page = { type: 'text/html', text: `${helpPage}` };

export const siteFiles = new Map([
  ['', page],
  // A phone closes the site when it goes here. In a browser the script does.
  ['closeFaq', page],
  ['help.js', { type: 'text/javascript', text: script }],
  ['help.css', { type: 'text/css', text: siteStyle }],
]);
