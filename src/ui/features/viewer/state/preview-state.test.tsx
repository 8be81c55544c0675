/*
 * Pins down how a file's name, size, limits and the cloud's answer or refusal become a preview
 * type or an error. The table runs single cases through `resolvePreviewState`, a separate test
 * fakes the network, and the last one compares `getPreviewType` before and after the cloud has
 * answered.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { FilePreviewError } from '../errors/file-preview-error.ts';
import { defaultFeatureConfig } from './feature-config.ts';
import { type PreviewFacts, resolvePreviewState } from './preview-state.ts';
import { getPreviewType } from './preview-type.ts';

// Puts the real `navigator` getters back, so a faked outage can't leak into other tests.
afterEach(() => vi.restoreAllMocks());

const text = { content: { '.tag': 'text' as const } };
const limits = defaultFeatureConfig;
/**
 * The limit itself still passes: 4194304 bytes are shown as text, 4194305 are too large.
 */
const limit = limits.text_size_limit ?? 0;

// The tag "constructor" is also a name that plain objects inherit, so it must end in the general
// failure like any other unknown tag.
test.each<[string, PreviewFacts, string]>([
  ['a text', { preview: text, fileName: 'a.txt', size: 12, limits }, 'text'],
  ['one as long as may be', { preview: text, fileName: 'a.txt', size: limit, limits }, 'text'],
  ['a longer one', { preview: text, fileName: 'a.txt', size: limit + 1, limits }, 'file_too_large'],
  [
    'an ending that only the cloud knows',
    { preview: { ...text, file_type_extension: '.txt' }, fileName: 'a' },
    'text',
  ],
  ['no ending at all', { preview: text, fileName: 'a' }, 'no_extension'],
  ['a program', { preview: text, fileName: 'a.exe' }, 'unsupported_preview_type'],
  [
    'a kind that nothing draws',
    { preview: { content: { '.tag': 'other' } }, fileName: 'a.xyz' },
    'unsupported_preview_type',
  ],
  [
    'an encrypted file, whatever it is',
    { routeError: { '.tag': 'encrypted_file_error' }, fileName: 'a' },
    'file_encrypted',
  ],
  [
    'half a file',
    { routeError: { '.tag': 'content_not_uploaded' }, fileName: 'a.txt' },
    'file_uploading',
  ],
  [
    'a refusal that nobody knows',
    { routeError: { '.tag': 'constructor' }, fileName: 'a.txt' },
    'previews_data_api_failure',
  ],
  ['no answer about it', { fileName: 'a.txt' }, 'missing_content_metadata'],
  [
    'what drawing it ran into',
    { preview: text, fileName: 'a.txt', localError: new FilePreviewError('unknown', 'render') },
    'unknown',
  ],
])('%s', (_, facts, expected) => {
  const { previewType, error } = resolvePreviewState(facts);
  // An error goes before the type, so one column of expectations serves both outcomes.
  expect(error?.type ?? previewType).toBe(expected);
});

test('without a network nothing is shown, unless something answers all the same', () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false);
  // `onLine` being false is not enough: a round trip time of 0 makes it offline, while 50 lets the
  // text through. `Reflect.get` reaches `connection` without needing a type for it.
  const rtt = vi.spyOn(Reflect.get(navigator, 'connection'), 'rtt', 'get').mockReturnValue(0);
  const facts = { preview: text, fileName: 'a.txt' };
  expect(resolvePreviewState(facts).error?.type).toBe('user_offline');
  rtt.mockReturnValue(50);
  expect(resolvePreviewState(facts).previewType).toBe('text');
});

test.each([
  ['Plan.PDF', 'ssr_doc'],
  ['Table.csv', 'excel'],
  ['.profile', 'other'],
  ['Setup.exe', 'error'],
  ['Buoy.glb', 'three_dimensional'],
  ['', 'error'],
])('"%s" is of the kind %s until the cloud has answered', (name, type) => {
  expect(getPreviewType(undefined, name)).toBe(type);
  // The content's tag outweighs the name, even for "Setup.exe". Refusing a program despite its
  // text content is up to `resolvePreviewState`, as the table above shows with "a.exe".
  expect(getPreviewType(text, name)).toBe('text');
});
