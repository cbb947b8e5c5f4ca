import { measureInPage } from './parts/measureInPage';

/** The category browser and the search on a course of 10,000 cards, from the request to the laid-out rows. */
export async function measure() {
  const ratios = await measureInPage('lists');
  return Object.entries(ratios).map(([name, value]) => ({ name, value, unit: '× bare statements and markup', limit: 2 }));
}
