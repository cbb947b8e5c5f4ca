/*
 * Runs the account functions of DynSTR against real browser storage and a simulated phone, to see
 * where the password, address and sign-in method end up. Tests switch platform through become,
 * then write and read through DynSTR and look directly into the stores.
 */
import '../../../../test/phone';
import { createStore, values } from 'idb-keyval';
import { afterEach, expect, it } from 'vitest';
import { openTestCourse } from '../../database/testCourse';
import { ZorvwebUtils } from '../../social/ZorvwebUtils';
import { CachedVariable } from '../../variables/CachedVariable';
import { DynSTR } from '../DynSTR';

/**
 * The web is imitated by taking away both native bridges.
 */
const become = (platform: 'android' | 'ios' | 'web') => {
  if (platform !== 'web') window.phone.become(platform);
  else Object.assign(window, { androidBridge: undefined, webkit: undefined });
};
const readable = () => JSON.stringify([localStorage, sessionStorage]);
const phoneSecrets = async () => JSON.stringify(await values(createStore('phone.secrets', 'entries')));

afterEach(async () => {
  // Clearing localStorage does not reach the secrets, so the password is removed through its own
  // setter.
  await DynSTR.set_UserPassword('');
  localStorage.clear();
});

it.each(['android', 'ios', 'web'] as const)('on %s the password is kept where only the app can read it', async (platform) => {
  become(platform);
  expect(await DynSTR.get_UserPassword()).toBe('');
  // The quotes and the word true show that the password comes back as the same string, not parsed.
  await DynSTR.set_UserPassword('true "secret"');
  expect(await DynSTR.get_UserPassword()).toBe('true "secret"');
  expect(readable()).not.toContain('secret');
  expect((await phoneSecrets()).includes('secret')).toBe(platform !== 'web');
  await DynSTR.set_UserPassword('');
  expect(await DynSTR.get_UserPassword()).toBe('');
});

it('takes over the password of an older version, and leaves no readable copy', async () => {
  localStorage.setItem('userPassword', 'secret');
  // The first read moves the password to the secrets and deletes the old entry, so the second read
  // can find it only there.
  expect(await DynSTR.get_UserPassword()).toBe('secret');
  expect(readable()).not.toContain('secret');
  expect(await DynSTR.get_UserPassword()).toBe('secret');
});

it.each([
  ['ann@mail.example', 'granted'],
  ['bob@mail.example', null],
  ['', null],
])("after the address '%s' the companion site's token for Ann is %s", async (email, left) => {
  await openTestCourse();
  await CachedVariable.init();
  await DynSTR.set_UserEmail('ann@mail.example');
  // The token is stored after Ann's address, because a change of address removes it.
  await ZorvwebUtils.storeToken('granted');
  await DynSTR.set_UserEmail(email);
  expect(await ZorvwebUtils.getToken()).toBe(left);
});

it('forgets the address on every platform', async () => {
  await openTestCourse();
  await CachedVariable.init();
  for (const platform of ['android', 'ios', 'web'] as const) {
    become(platform);
    await DynSTR.set_UserEmail('ann@mail.example');
    expect(DynSTR.get_UserEmail()).toBe('ann@mail.example');
    // On an iPhone the getter falls back to the device's own copy, so removal must clear both
    // places.
    await DynSTR.set_UserEmail('');
    expect(DynSTR.get_UserEmail()).toBe('');
  }
});

it.each(['fb', 'apple', 'email', ''] as const)('the way to sign in %j', (method) => {
  DynSTR.set_AuthMethod(method);
  // An empty method matches none of the known ones and reads back as 'email'.
  expect(DynSTR.get_AuthMethod()).toBe(method || 'email');
});
