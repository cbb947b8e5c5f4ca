const en = {
  title: 'Help',
  close: 'Close',
  closed: 'See you soon! You can close this page.',
  questions: 'Frequent questions',
  entries: [
    {
      id: 11,
      question: 'How do I learn best?',
      answer: ['A little every day. Start with the flashcards that are due, then learn a few new ones. Ten minutes are enough.'],
    },
    {
      id: 12,
      question: 'Why does a flashcard come back?',
      answer: ['It comes back just before you would forget it. The better you knew it, the longer it stays away, so answer honestly.'],
    },
    {
      id: 21,
      question: 'I hear no sound',
      answer: [
        'Check the volume, and that your phone isn’t on silent. In a browser the sounds need an internet connection.',
        'If only some flashcards stay silent, install a voice for the language you learn in your device’s speech settings.',
      ],
    },
    {
      id: 81,
      question: 'The app doesn’t start',
      answer: [
        'Check that your device has some free space and is online. Close the app completely, then open it again.',
        'On Android, open Settings › Apps › KavaTrilo and clear the cache. Do the same for Google Play, then update the app.',
        'Please write to us before you clear the app’s data or remove it: progress that is only on this device would be lost.',
      ],
    },
  ],
  contact: 'Write to us',
  email: 'Your e-mail address',
  message: 'Your message',
  record: 'What is sent with your message',
  send: 'Send',
  sent: 'Thank you! We have your message, and will answer by e-mail.',
  failed: 'Your message could not be sent. Please check your connection and try again.',
  tooMany: 'We can’t take any more messages today. Please copy yours and try again tomorrow.',
};

export type HelpTexts = typeof en;

const fr: HelpTexts = {
  title: 'Aide',
  close: 'Fermer',
  closed: 'À bientôt ! Tu peux fermer cette page.',
  questions: 'Questions fréquentes',
  entries: [
    {
      id: 11,
      question: 'Comment bien apprendre ?',
      answer: ['Un peu chaque jour. Commence par les cartes à réviser, puis apprends-en quelques nouvelles. Dix minutes suffisent.'],
    },
    {
      id: 12,
      question: 'Pourquoi une carte revient-elle ?',
      answer: ['Elle revient juste avant que tu l’oublies. Mieux tu la connais, plus elle attend : réponds donc franchement.'],
    },
    {
      id: 21,
      question: 'Je n’entends rien',
      answer: [
        'Vérifie le volume, et que ton téléphone n’est pas en silencieux. Dans un navigateur, les sons ont besoin d’une connexion internet.',
        'Si seules certaines cartes restent muettes, installe une voix pour la langue que tu apprends dans les réglages de ton appareil.',
      ],
    },
    {
      id: 81,
      question: 'L’appli ne démarre pas',
      answer: [
        'Vérifie que ton appareil est connecté et qu’il lui reste de la place. Ferme complètement l’appli, puis rouvre-la.',
        'Sur Android, ouvre Paramètres › Applications › KavaTrilo et vide le cache. Fais de même pour Google Play, puis mets l’appli à jour.',
        'Écris-nous avant d’effacer les données de l’appli ou de la supprimer : les progrès qui ne sont que sur cet appareil seraient perdus.',
      ],
    },
  ],
  contact: 'Écris-nous',
  email: 'Ton adresse e-mail',
  message: 'Ton message',
  record: 'Ce qui est envoyé avec ton message',
  send: 'Envoyer',
  sent: 'Merci ! Nous avons bien reçu ton message et te répondrons par e-mail.',
  failed: 'Ton message n’a pas pu être envoyé. Vérifie ta connexion, puis réessaie.',
  tooMany: 'Nous ne pouvons plus recevoir de messages aujourd’hui. Copie le tien et réessaie demain.',
};

/** The help site is published apart from any course, so it has its own texts. */
export const helpTexts = { en, fr };
