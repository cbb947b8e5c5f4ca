/** The values of the parameters in pattern order, then the query. A parameter that is not there is undefined. */
export type RouteArguments = (string | undefined)[];

const syntax = /\((.*?)\)|:\w+|\*\w+|[^(:*\w\s/-]/g;

const asRegExp = (pattern: string): string =>
  pattern.replace(syntax, (found: string, optional?: string) => {
    if (optional !== undefined) return `(?:${asRegExp(optional)})?`;
    if (found.startsWith(':')) return '([^/?]+)';
    if (found.startsWith('*')) return '([^?]*?)';
    return `\\${found}`;
  });

const decode = (text: string | undefined) => {
  try {
    return text === undefined ? text : decodeURIComponent(text);
  } catch {
    return text; // a lone "%" typed into the address
  }
};

/**
 * Compiles a pattern such as "learn/:mode/:finished" or "startwizard/after/:step(/:end/:url)".
 * ":name" stands for one segment, "*name" for the rest. The answer is undefined where a route does not match.
 */
export function compileRoute(pattern: string): (route: string) => RouteArguments | undefined {
  const matcher = new RegExp(`^${asRegExp(pattern)}(?:\\?(.*))?$`);
  return (route) => {
    const found = matcher.exec(route)?.slice(1);
    return found && [...found.slice(0, -1).map(decode), found.at(-1)];
  };
}
