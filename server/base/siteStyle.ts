import base from '../../style/base.css?raw';
import dark from '../../style/dark.css?raw';
import forms from '../../style/forms.css?raw';
import own from '../../style/help.css?raw';
import tokens from '../../style/tokens.css?raw';

/** The server's own pages have the app's look. They cannot know the theme chosen there, and follow the system's. */
export const siteStyle = [tokens, base, forms, own, `@media (prefers-color-scheme: dark) { ${dark} }`].join('\n');
