import { Device } from '../device/Device';
import { Localization } from '../localization/Localization';

type Value = string | number | boolean | null;
type Token = { operator?: string; value?: Value };

/** What a condition can ask about. Any other name stands for null. */
const names = new Map<string, () => Value>([
  ['true', () => true],
  ['false', () => false],
  ['original', () => Localization.LOCALIZED.LANGUAGE_ORIGINAL],
  ['typeVersion', () => Localization.LOCALIZED.TYPE_VERSION],
  ['isMonoLingual', Localization.isMonoLingual],
  ['isAndroid', () => Device.isAndroid],
  ['isiOS', () => Device.isIOS],
  ['isWeb', () => Device.isWeb],
]);

const TOKEN = /\s*(?:(?<operator>[=!]==?|&&|\|\||[!()])|(?<quoted>'[^']*'|"[^"]*")|(?<number>\d+(?:\.\d+)?)|(?<name>[a-z_$][\w$]*))\s*/iy;

function tokenize(text: string): Token[] {
  const tokens: Token[] = [];
  TOKEN.lastIndex = 0;
  while (TOKEN.lastIndex < text.length) {
    const start = TOKEN.lastIndex;
    const found = TOKEN.exec(text);
    if (!found) throw new Error(`cannot read "${text.slice(start)}"`);
    tokens.push(toToken(found.groups!));
  }
  return tokens;
}

function toToken({ operator, quoted, number, name = '' }: Record<string, string>): Token {
  if (operator) return { operator };
  if (quoted) return { value: quoted.slice(1, -1) };
  return { value: number ? Number(number) : (names.get(name)?.() ?? null) };
}

/**
 * The value of a condition in the course's pages, such as `original=='en' && !isWeb`. Nothing in it runs as code:
 * whatever is more than names, texts, numbers, comparisons, "!", "&&", "||" and brackets throws.
 */
export function evaluateCondition(text: string): boolean {
  const tokens = tokenize(text.trim());
  if (!tokens.length) return false;
  const value = either(tokens);
  if (tokens.length) throw new Error('something is left over');
  return !!value;
}

// From the loosest operator to the tightest. Each takes its tokens from the front of the list.

const take = (tokens: Token[], ...operators: string[]) =>
  operators.includes(tokens[0]?.operator ?? '') ? tokens.shift()!.operator : undefined;

function either(tokens: Token[]): Value {
  let value = both(tokens);
  while (take(tokens, '||')) {
    const right = both(tokens);
    value ||= right;
  }
  return value;
}

function both(tokens: Token[]): Value {
  let value = comparison(tokens);
  while (take(tokens, '&&')) {
    const right = comparison(tokens);
    value &&= right;
  }
  return value;
}

function comparison(tokens: Token[]): Value {
  let value = operand(tokens);
  for (let operator = take(tokens, '==', '===', '!=', '!=='); operator; operator = take(tokens, '==', '===', '!=', '!==')) {
    const isEqual = value === operand(tokens);
    value = operator.startsWith('=') ? isEqual : !isEqual;
  }
  return value;
}

function operand(tokens: Token[]): Value {
  if (take(tokens, '!')) return !operand(tokens);
  if (take(tokens, '(')) {
    const value = either(tokens);
    if (!take(tokens, ')')) throw new Error('a bracket is open');
    return value;
  }
  const { value } = tokens.shift() ?? {};
  if (value === undefined) throw new Error('a value is missing');
  return value;
}
