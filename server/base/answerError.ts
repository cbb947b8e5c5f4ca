import type { ErrorHandler } from 'hono';
import { HTTPException } from 'hono/http-exception';
import { routePath } from 'hono/route';

/**
 * A refusal is answered as it is. Of a failure the log gets the route and the stack, no more: the query may hold a token, and
 * the other fields of an error a stored row or the database's password.
 */
export const answerError: ErrorHandler = (error, c) => {
  if (error instanceof HTTPException) {
    const refusal = error.getResponse();
    return c.newResponse(refusal.body, refusal);
  }
  // So Node calls it when a client hangs up within its request: whoever does that often would fill the log.
  if (error.message !== 'aborted') console.error(`${c.req.method} ${routePath(c)} failed: ${error.stack}`);
  return c.text('Internal Server Error', 500);
};
