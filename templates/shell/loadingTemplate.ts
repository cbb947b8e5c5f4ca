import { html } from 'lit-html';
import { STR } from '../../app/utils/localization/STR';
import { messageTemplate } from './messageTemplate';

export const loadingTemplate = () => messageTemplate(html`<p class="dots">${STR.whileLoadingCaption}</p>`, { mood: 'busy' });
