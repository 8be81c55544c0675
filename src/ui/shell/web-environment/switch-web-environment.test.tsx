/*
 * Runs the switch and the hand-off in one real page, with its cookies. Which environment the page
 * belongs to is decided by the origins written into the build settings, and navigations are noted
 * and cancelled, so that the test page stays open.
 */
import { afterAll, expect, test } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { startTestProcess } from '#runtime/test-process.ts';
import type { AuthenticationData, ExternalTokens } from '#services/vesk-auth/contract.ts';
import { acceptEnvironmentHandOff, switchWebEnvironment } from './switch-web-environment.ts';

/**
 * The token contains ';' and '=', which would cut the cookie short if the value were not encoded.
 */
const maya: AuthenticationData = {
  accessToken: 'access;=',
  refreshToken: 'refresh',
  accessTokenExpiresAt: 1,
  uid: '7',
  accountId: 'a',
};
/**
 * Read anew at each call, so a test can change who is signed in between two switches.
 */
let authentication: AuthenticationData | undefined = maya;
const accepted: ExternalTokens[] = [];
startTestProcess().provide('vesk-auth', {
  getAuthenticationData: async () => authentication,
  migrateFromExternalManagement: async (tokens) => void accepted.push(tokens),
});
/**
 * Another port makes another origin, but cookies don't tell ports apart, so both environments see
 * the same ones.
 */
const elsewhere = `${location.protocol}//${location.hostname}:1`;

const destinations: string[] = [];
const stay = (event: Event & { destination?: { url: string } }) => {
  destinations.push(event.destination?.url ?? '');
  event.preventDefault();
};
const { navigation } = window as unknown as { navigation: EventTarget };
navigation.addEventListener('navigate', stay);
afterAll(() => navigation.removeEventListener('navigate', stay));

test('the same page opens in the other environment, where the sign-in can be taken once', async () => {
  Object.assign(buildSettings, { webOrigin: location.origin, stagingWebOrigin: elsewhere });
  // Neither of the next two switches may navigate: the first finds no sign-in, the second asks for
  // the environment that is already open.
  authentication = undefined;
  await switchWebEnvironment('staging');
  authentication = maya;
  await switchWebEnvironment('prod');
  expect(destinations).toEqual([]);

  await switchWebEnvironment('staging');
  const { pathname, search, hash } = location;
  expect(destinations).toEqual([`${elsewhere}${pathname}${search}${hash}`]);
  // The hand-off isn't for this page.
  await acceptEnvironmentHandOff();
  expect(accepted).toEqual([]);

  // With the origins swapped this same page counts as staging, for which the cookies were left.
  // The first call takes and removes them, so the second finds nothing and `accepted` keeps one
  // entry.
  Object.assign(buildSettings, { webOrigin: elsewhere, stagingWebOrigin: location.origin });
  await acceptEnvironmentHandOff();
  await acceptEnvironmentHandOff();
  expect(accepted).toEqual([{ ...maya, emitCompletion: true }]);
  expect(document.cookie).not.toContain('vesk_environment');
});

test('a sign-in that is too long for the browser isn’t lost on the way', async () => {
  Object.assign(buildSettings, { webOrigin: location.origin, stagingWebOrigin: elsewhere });
  // Browsers refuse a cookie of more than about 4096 bytes. Reading it back then fails, and the
  // error comes before the navigation.
  authentication = { ...maya, accessToken: 'x'.repeat(5000) };
  destinations.length = 0;
  await switchWebEnvironment('staging');
  expect(destinations).toEqual([]);
});
