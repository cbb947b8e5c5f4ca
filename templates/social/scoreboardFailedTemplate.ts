import { html } from 'lit-html';
import { markup } from '../../app/platform/cleanHtml';
import { Leaderboards } from '../../app/utils/social/Leaderboards';
import { messageTemplate } from '../shell/messageTemplate';

export const scoreboardFailedTemplate = () => messageTemplate(html`<h2>${markup(Leaderboards.prepareMessage())}</h2>`, { mood: 'asleep' });
