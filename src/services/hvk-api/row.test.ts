/*
 * Checks which address a browser is sent back to after sign-in, with and without a link address
 * from the host.
 */
import { afterEach, expect, test } from 'vitest';
import { buildSettings, setCloudOrigin } from '#runtime/build-settings.ts';
import { apiWorkerRow } from './row.ts';

const { cloudOrigin } = buildSettings;
// The cloud origin is state shared by the module, so the value read at load is put back after each
// case.
afterEach(() => setCloudOrigin(cloudOrigin));

test.each([
  ['http://127.0.0.1:1/link/', 'http://127.0.0.1:1/link/vesk/oauth-redirect'],
  [undefined, 'vesk://oauth-redirect'],
])('from a cloud elsewhere, browsers come back to %s by %s', (linkAddress, address) => {
  setCloudOrigin('https://cloud.test');
  const surroundings = { host: { app: { linkAddress } }, pathOf: String, tokenKey: '' };
  expect(apiWorkerRow.parameters(surroundings as never).oauthRedirectURL).toBe(address);
});
