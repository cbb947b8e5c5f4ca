import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';

const derive = (password: string, salt: string) =>
  new Promise<Buffer>((resolve, reject) => scrypt(password, salt, 32, (error, hash) => (error ? reject(error) : resolve(hash))));

/** Slow on purpose: call it outside of transactions. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16).toString('hex');
  return `scrypt:${salt}:${(await derive(password, salt)).toString('hex')}`;
}

export async function isPassword(password: string, passwordHash: string | null): Promise<boolean> {
  const [, salt, hash] = passwordHash?.split(':') ?? [];
  return !!salt && !!hash && timingSafeEqual(await derive(password, salt), Buffer.from(hash, 'hex'));
}
