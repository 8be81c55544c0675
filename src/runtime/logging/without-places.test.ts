import { expect, test } from 'vitest';
import { loggable } from './loggable.ts';
import { withoutPlaces } from './without-places.ts';

test.each([
  [
    'at run (file:///home/ann/My%20Apps/vesk/.builds/a1b2/main/main.js:10:5)',
    'at run (main/main.js:10:5)',
  ],
  ['at /home/ann/src/vesk/src/api/route.ts:7:3', 'at src/api/route.ts:7:3'],
  ['at x (/home/ann b/node_modules/rxjs/a.js:1:2)', 'at x (node_modules/rxjs/a.js:1:2)'],
  ['at C:\\Users\\Ann\\vesk\\.builds\\a1\\main\\main.js:10:5', 'at main/main.js:10:5'],
  ['at draw (http://app.localhost/assets/index-x.js:1:200)', 'at draw (assets/index-x.js:1:200)'],
  ['at node:internal/timers:605:17', 'at node:internal/timers:605:17'],
  [
    '"stack":"Error: x\\n    at /opt/vesk/main.js:1:2\\n"',
    '"stack":"Error: x\\n    at main.js:1:2\\n"',
  ],
  ["ENOENT, open '/home/ann/My CV.pdf'", "ENOENT, open '[path]'"],
  ["open '/home/ann/Ann's will (old).pdf'\\n    at", "open '[path]'\\n    at"],
  ['{"path":"/home/ann/Ann\'s will (old).pdf"}', '{"path":"[path]"}'],
  ['{"path":"/Users/ann/a b.txt","code":"EIO"}', '{"path":"[path]","code":"EIO"}'],
  ['connect ECONNREFUSED 127.0.0.1:4000', 'connect ECONNREFUSED [address]'],
  ['connect ECONNREFUSED ::1:4000', 'connect ECONNREFUSED [address]'],
  ['getaddrinfo ENOTFOUND cloud.corp.example', 'getaddrinfo ENOTFOUND [address]'],
  ['{"hostname":"cloud.corp.example"}', '{"hostname":"[address]"}'],
  ['GET https://a.example/b?token=1 failed', 'GET [address] failed'],
  ['for ann.b@corp.example', 'for [address]'],
])('%s', (text, expected) => expect(withoutPlaces(text)).toBe(expected));

test.each([
  '/2/nzq/search answered 500: busy',
  '{"path":"/stacks/:shareId"}',
  'version 1.2.3 at 12:30:45 took 3.5 s, 10/12 done',
  'storage/json-file-store: std::vector',
])('nothing is taken from %s', (text) => expect(withoutPlaces(text)).toBe(text));

test.each([
  ['a short text', () => JSON.parse('salary, "Ann"')],
  ['the surroundings of a fault', () => JSON.parse(`{"a": salary\n "Ann" ${'x'.repeat(50)}`)],
  ['what is no address', () => new URL('the "salary" of', 'Ann')],
])('errors of parsers don’t quote %s', (_, parse) => {
  let thrown: unknown;
  try {
    parse();
  } catch (error) {
    thrown = error;
  }
  const { message } = thrown as Error;
  const texts = [message, JSON.stringify(loggable(thrown))].map(withoutPlaces);
  expect(texts.join('\n')).toMatch(/Unexpected token in JSON|Invalid URL/);
  expect(texts.join('\n')).not.toMatch(/salary|Ann/);
});

test('a long line takes no long time', () => {
  const text = `${'/a:'.repeat(100_000)} ${'('.repeat(100_000)}${'a.'.repeat(100_000)}`;
  // In steps that grow with the square of its length it would run into the limit of every test.
  expect(withoutPlaces(text)).toContain('a.a.a');
});
