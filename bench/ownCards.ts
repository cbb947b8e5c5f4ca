import { measureInPage } from './parts/measureInPage';

/** The form for many cards with a file of 1,000 lines, on a course of 10,000 cards. */
export async function measure() {
  const { reading, saving } = await measureInPage('ownCards');
  return [
    { name: 'a file of 1,000 lines, into the laid-out form', value: reading, unit: '× its markup as a text', limit: 2 },
    { name: 'saving its cards, until the browser keeps them', value: saving, unit: '× their rows on the bare engine and store', limit: 2 },
  ];
}
