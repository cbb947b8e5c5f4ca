const en = {
  locale: 'en-GB',
  title: 'Certificate of progress',
  awarded: 'awarded to',
  reason: 'for the progress made in the course',
  known: (count: number): string => (count === 1 ? 'card learned' : 'cards learned'),
  memorized: 'in long-term memory',
  reviewTime: 'of practice',
  appTime: 'with the course',
  visits: (count: number): string => (count === 1 ? 'visit' : 'visits'),
  since: 'Learning since',
  issued: 'Issued on',
  fileName: 'KavaTrilo-certificate.pdf',
  mail: {
    subject: 'Your KavaTrilo certificate',
    paragraphs: ['Well done!', 'Your certificate is attached, ready to be printed or passed on.'],
    note: 'You can ask for a new one in the app whenever you have made progress.',
  },
};

const fr: typeof en = {
  locale: 'fr',
  title: 'Attestation de progrès',
  awarded: 'décernée à',
  reason: 'pour les progrès accomplis dans le cours',
  known: (count) => (count < 2 ? 'carte apprise' : 'cartes apprises'),
  memorized: 'en mémoire à long terme',
  reviewTime: 'd’entraînement',
  appTime: 'avec le cours',
  visits: (count) => (count < 2 ? 'visite' : 'visites'),
  since: 'Apprend depuis le',
  issued: 'Délivrée le',
  fileName: 'KavaTrilo-attestation.pdf',
  mail: {
    subject: 'Ton attestation KavaTrilo',
    paragraphs: ['Bravo !', 'Ton attestation est en pièce jointe, prête à être imprimée ou transmise.'],
    note: 'Tu peux en demander une nouvelle dans l’application chaque fois que tu as progressé.',
  },
};

export const certificateTexts = { en, fr };
