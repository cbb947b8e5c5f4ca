/*
 * Opens the index screen and brings the home style sheet with it.
 */
import '../../../style/home.css';
import { IndexView } from '../../views/home/IndexView';
import { AppView } from '../../views/shell/AppView';
import type { Handlers } from '../families';

export const handlers: Handlers<'home'> = {
  index: () => AppView.open(new IndexView({})),
};
