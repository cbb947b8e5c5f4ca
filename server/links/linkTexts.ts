import { MIN_PASSWORD_LENGTH } from '../accounts/isAllowedPassword';

const en = {
  email: 'E-mail',
  password: 'New password',
  passwordRule: `At least ${MIN_PASSWORD_LENGTH} characters. The longer, the safer.`,
  badPassword: `This password won’t do: it needs at least ${MIN_PASSWORD_LENGTH} characters, and can’t begin with “token:” or “email_hash:”.`,
  openApp: 'Open KavaTrilo',
  verify: {
    title: 'Confirm your address',
    ask: 'Is this your address, and did you just enter it in KavaTrilo?',
    button: 'Yes, confirm it',
    done: 'Thank you, your address is confirmed! You can close this page and go on in the app.',
    dead: 'This link has expired or was already used. If the app still asks for a confirmation, log in there and have the e-mail sent again.',
  },
  reset: {
    title: 'New password',
    ask: 'Choose a new password. Afterwards, each of your devices will ask you to log in again.',
    button: 'Save the password',
    done: 'Your new password is saved! Go back to the app and log in with it.',
    dead: 'This link has expired or was already used. For a new one, go to the login in the app and say that you forgot your password.',
  },
};

const fr: typeof en = {
  email: 'E-mail',
  password: 'Nouveau mot de passe',
  passwordRule: `Au moins ${MIN_PASSWORD_LENGTH} caractères. Plus il est long, plus il est sûr.`,
  badPassword: `Ce mot de passe ne convient pas : il lui faut au moins ${MIN_PASSWORD_LENGTH} caractères, et il ne peut pas commencer par « token: » ou « email_hash: ».`,
  openApp: 'Ouvrir KavaTrilo',
  verify: {
    title: 'Confirme ton adresse',
    ask: 'C’est bien ton adresse, et tu viens de la saisir dans KavaTrilo ?',
    button: 'Oui, je confirme',
    done: 'Merci, ton adresse est confirmée ! Tu peux fermer cette page et continuer dans l’application.',
    dead: 'Ce lien a expiré ou a déjà servi. Si l’application demande encore une confirmation, connecte-toi et fais renvoyer l’e-mail.',
  },
  reset: {
    title: 'Nouveau mot de passe',
    ask: 'Choisis un nouveau mot de passe. Ensuite, chacun de tes appareils te demandera de te reconnecter.',
    button: 'Enregistrer le mot de passe',
    done: 'Ton nouveau mot de passe est enregistré ! Retourne dans l’application et connecte-toi avec lui.',
    dead: 'Ce lien a expiré ou a déjà servi. Pour en recevoir un autre, va à la connexion dans l’application et indique que tu as oublié ton mot de passe.',
  },
};

export const linkTexts = { en, fr };
