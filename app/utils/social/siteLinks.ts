// Links of the companion site that are meant for the app.

/** The course in whose folder the link leads, if it names one. */
export const courseOfLink = (link: string): string | undefined => /zorv_([^/]*)\//.exec(link)?.[1];

/** Undefined for a link that the app has no screen for. */
export function routeOfLink(link: string, hasDialogs: boolean): string | undefined {
  if (link.includes('appUrl=page/')) return `page${link.slice(link.lastIndexOf('/'))}`;
  if (link.includes('appUrl=explore/')) return link.slice(link.indexOf('explore/'));
  return link.includes('appUrl=dialog') && hasDialogs ? 'dialog' : undefined;
}
