const en = {
  welcome: {
    subject: 'Welcome to KavaTrilo',
    paragraphs: [
      'Your account is ready. Log in with this address on any device, and your progress comes along.',
      'One tip to start with: ten minutes every day do more than an hour on Sunday.',
    ],
    button: 'Open KavaTrilo',
    note: 'You get this e-mail because an account was created with your address.',
  },
  verify: {
    subject: 'Confirm your e-mail address',
    paragraphs: ['One last step: confirm that this address is yours, then go back to KavaTrilo.'],
    button: 'Confirm my address',
    note: 'The link works once, for one day. If you didn’t ask for it, please don’t confirm: just delete this e-mail.',
  },
  reset: {
    subject: 'Choose a new password',
    paragraphs: ['Forgot your KavaTrilo password? It happens. Choose a new one: your progress stays as it is.'],
    button: 'Choose a new password',
    note: 'The link works once, for one hour. If you didn’t ask for it, just delete this e-mail: your password stays the same.',
  },
};

const fr: typeof en = {
  welcome: {
    subject: 'Bienvenue sur KavaTrilo',
    paragraphs: [
      'Ton compte est prêt. Connecte-toi avec cette adresse sur n’importe quel appareil, et tes progrès te suivent.',
      'Un conseil pour commencer : dix minutes par jour valent mieux qu’une heure le dimanche.',
    ],
    button: 'Ouvrir KavaTrilo',
    note: 'Tu reçois cet e-mail parce qu’un compte a été créé avec ton adresse.',
  },
  verify: {
    subject: 'Confirme ton adresse e-mail',
    paragraphs: ['Dernière étape : confirme que cette adresse est bien la tienne, puis retourne dans KavaTrilo.'],
    button: 'Confirmer mon adresse',
    note: 'Le lien sert une seule fois, pendant un jour. Si tu n’as rien demandé, ne confirme pas : supprime simplement cet e-mail.',
  },
  reset: {
    subject: 'Choisis un nouveau mot de passe',
    paragraphs: ['Tu as oublié ton mot de passe KavaTrilo ? Ça arrive. Choisis-en un nouveau : tes progrès restent intacts.'],
    button: 'Choisir un nouveau mot de passe',
    note: 'Le lien sert une seule fois, pendant une heure. Si tu n’as rien demandé, supprime cet e-mail : ton mot de passe ne change pas.',
  },
};

export const mailTexts = { en, fr };
