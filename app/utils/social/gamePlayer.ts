import { html } from 'lit-html';
import { markup } from '../../platform/cleanHtml';
import { gameServices } from '../../platform/gameServices';
import { Logger } from '../base/Logger';
import { UI } from '../base/UI';
import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';
import { STR } from '../localization/STR';

// The learner as the player of the phone's game service.

let loggingIn: Promise<void> | undefined;
let loggingInAloud: Promise<boolean> | undefined;

export const prepareMessage = (): string =>
  STR.LeaderboardGenericError.replace('LANG', Localization.getLoadedTranslationLang() || 'en').replace(
    'PLATFORM',
    Device.isIOS ? 'ios' : 'android',
  );

export const showAlertMessage = (textHtml: string): void => void UI.dialog({ message: html`${markup(textHtml)}` });

/** Says that the scoreboards do not open, and what may help. */
export const showErrorMessage = (): void => showAlertMessage(prepareMessage());

/** False too when the service does not say. */
export const isLoggedIn = (): Promise<boolean> =>
  gameServices.isLoggedIn().then(
    (player) => player.isLoggedIn,
    () => false,
  );

/** Resolves for a player who is logged in, and rejects when the log-in fails. Those who ask meanwhile share one. */
export function login(): Promise<void> {
  loggingIn ??= isLoggedIn()
    .then((isIn) => (isIn ? undefined : gameServices.logIn()))
    .finally(() => (loggingIn = undefined));
  return loggingIn;
}

/** Answers whether the player is logged in. If not, the learner has been told, once for all who waited. */
export function loginOrTell(): Promise<boolean> {
  loggingInAloud ??= login()
    .then(
      () => true,
      (error) => {
        Logger.warn(`No log-in to the game service: ${error}`);
        showErrorMessage();
        return false;
      },
    )
    .finally(() => (loggingInAloud = undefined));
  return loggingInAloud;
}

export async function logout(): Promise<void> {
  if (await isLoggedIn()) await gameServices.logOut();
}

export const getPlayerImage = async (): Promise<string | undefined> => (await gameServices.getPlayerImage()).address;
