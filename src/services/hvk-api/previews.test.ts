/*
 * Checks which addresses count as previews, then fetches images from a started cloud whose answers
 * repeat the query they were asked with. That makes the size parameters visible in the "data:" URL
 * or the blob.
 */
import { expect, test, vi } from 'vitest';
import { isPreviewAddress } from '#api/preview-address.ts';
import type { CloudPart } from '#cloud/cloud-part.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { email, startApi } from './testing/start-api.ts';

// Hoisted above the imports, so that the variables are set before any imported module can read
// them.
vi.hoisted(() => {
  process.env.VESK_PREVIEW_HOST = 'previews.example.com';
  process.env.VESK_CLOUD_ORIGIN = 'http://127.0.0.1:4000';
});
vi.setConfig({ testTimeout: 60_000 });

// A subdomain counts, but a host that merely ends in the same letters doesn't; scheme and port
// must fit, too.
test.each([
  ['https://previews.example.com/a.png', true],
  ['https://eu.previews.example.com/a.png', true],
  ['http://127.0.0.1:4000/a.png', true],
  ['https://evilpreviews.example.com/a.png', false],
  ['https://previews.example.com.evil.example/a.png', false],
  ['http://previews.example.com/a.png', false],
  ['http://127.0.0.1:4001/a.png', false],
])('whether %s may get the token: %s', (address, isAllowed) => {
  expect(isPreviewAddress(new URL(address))).toBe(isAllowed);
});

/** Images for who is signed in. Each answers with its own query. */
const part: CloudPart = {
  pages: {
    '/previews/': async (request, context) => {
      void context.user;
      return new Response(new URL(request.url).search, {
        headers: { 'content-type': 'image/png' },
      });
    },
  },
};

test('images come with the right size, and only images', async () => {
  await using run = await startApi({ parts: [part] });
  const { api, auth, cloud } = run;
  // The origin of the started cloud is known only now, and its addresses must pass as previews.
  Object.assign(buildSettings, { cloudOrigin: cloud.origin });
  const url = `${cloud.origin}/previews/a?v=2&size_mode=1`;
  const dataUrl = (text: string) => `data:image/png;base64,${btoa(text)}`;

  expect(await api.fetchMultimediaPreview(url)).toBe(dataUrl('?v=2&size_mode=1'));
  // Without a query the size starts one with "?", while the next case appends with "&" and leaves
  // `v=2` in front.
  expect(await api.fetchMultimediaPreview(`${cloud.origin}/previews/a`, true, 256)).toBe(
    dataUrl('?size=256x256&size_mode=2'),
  );
  expect(await api.fetchMultimediaPreview(`${cloud.origin}/previews/a?v=2`, false, 64)).toBe(
    dataUrl('?v=2&size=64x64&size_mode=2'),
  );
  const original = await api.fetchOriginalImage(url);
  // Here `size_mode` is replaced, not appended: 1 becomes 5 in its place.
  expect([original.type, await original.text()]).toEqual(['image/png', '?v=2&size_mode=5']);
  await expect(api.fetchOriginalImage('https://elsewhere.example/a')).rejects.toThrow(
    'Invalid preview URL',
  );

  const expired = await auth.getAccessToken();
  await cloud.control.expireTokens(email);
  // The refused fetch isn't repeated, but it has the token renewed before it fails, so the fetch
  // at the end succeeds.
  await expect(api.fetchMultimediaPreview(url)).rejects.toThrow('Failed to fetch preview');
  expect(await auth.getAccessToken()).not.toBe(expired);
  await api.fetchMultimediaPreview(url);
});
