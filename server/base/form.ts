import { every } from 'hono/combine';
import { createMiddleware } from 'hono/factory';
import { HTTPException } from 'hono/http-exception';
import { isValidEmail } from '../../app/utils/base/text';
import { limitBody } from './limitBody';

const MAX_FORM_BYTES = 16_384;
const MAX_ADDRESS_LENGTH = 254;

/** The message names the field and never its value. */
export const badField = (name: string) => new HTTPException(422, { message: `The field "${name}" is missing or not valid.` });

/** Addresses are stored and compared in lower case. Answers nothing for what is no address, or has a colon, where a Basic header is split. */
export function readAddress(value: unknown): string | undefined {
  const isAddress = typeof value === 'string' && value.length <= MAX_ADDRESS_LENGTH && !/[\p{Cc}:]/u.test(value) && isValidEmail(value);
  return isAddress ? value.toLowerCase() : undefined;
}

/** The fields of a request. Those that must be there end it with 422 when they are not. */
export class Form extends URLSearchParams {
  text(name: string): string {
    const value = this.get(name);
    if (!value) throw badField(name);
    return value;
  }

  address(name: string): string {
    const address = readAddress(this.get(name));
    if (!address) throw badField(name);
    return address;
  }
}

const readForm = createMiddleware<{ Variables: { form: Form } }>(async (c, next) => {
  c.set('form', new Form(c.req.method === 'POST' ? await c.req.text() : new URL(c.req.url).search));
  await next();
  c.header('Cache-Control', 'no-store');
});

/** Gives `c.var.form`: the body of a POST, else the query. The answer is about one person, so nobody may keep it. */
export const withForm: typeof readForm = every(limitBody(MAX_FORM_BYTES), readForm);
