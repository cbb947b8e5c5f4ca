/** @typedef {import('./sources.mjs').Sources} Sources */
/** @typedef {import('./sources.mjs').Row} Row */

/**
 * A further course says only what differs from the first: what both have in common is written once.
 * @param {Sources} own
 * @param {Sources} first
 * @returns {Sources}
 */
export function overlay(own, first) {
  const strings = own.languages.map((language) => [language, { ...first.strings[language], ...own.strings[language] }]);
  return {
    ...own,
    pages: overlayRows(own.pages, first.pages, own),
    categories: overlayRows(own.categories, first.categories, own),
    pageHtml: { ...sharedPages(own, first), ...own.pageHtml },
    strings: Object.fromEntries(strings),
  };
}

/** An empty cell is filled from the first course's row of that id. @param {Row[]} rows @param {Row[]} shared @param {Sources} course */
function overlayRows(rows, shared, { languages }) {
  /** @param {[string, string]} cell */
  const isInOwnLanguage = ([column]) => !/^(name|txt|title)_/.test(column) || languages.some((code) => column.endsWith(`_${code}`));
  return rows.map((row) => {
    const below = Object.entries(shared.find(({ id }) => id === row.id) ?? {}).filter(isInOwnLanguage);
    return { ...row, ...Object.fromEntries(below.map(([column, cell]) => [column, row[column] || cell])) };
  });
}

/** The first course's texts of the pages that this one lists, with its own language and icon in them. @param {Sources} own @param {Sources} first */
function sharedPages(own, first) {
  /** @type {Record<string, string>} */
  const pages = {};
  for (const language of own.languages) {
    const [theirs, ours] = [first, own].map(({ original }) => first.strings[language]?.[`LngName_${original}`]);
    for (const file of own.pages.map(({ id }) => `${id}.${language}.html`)) {
      const html = first.pageHtml[file]?.replaceAll(`zorv_${first.id}.png`, `zorv_${own.id}.png`);
      if (html) pages[file] = theirs && ours ? html.replaceAll(theirs, ours) : html;
    }
  }
  return pages;
}
