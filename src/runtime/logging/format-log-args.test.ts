/*
 * Checks how the arguments of a log call are split into a message and extra objects, and what of
 * errors, secrets and refusals of the cloud is still in them. The first table covers placeholders
 * and the split itself; the tests after it go through the same function but look at what the
 * objects have become.
 */
import { expect, test } from 'vitest';
import { ApiResponseError } from '#api/api-response-error.ts';
import { deserialize, serialize } from '#mesh/errors.ts';
import { formatLogArgs } from './format-log-args.ts';

const object = { a: 1 };
const circular: Record<string, unknown> = { name: 'loop' };
// Plain JSON.stringify throws on an object that holds itself.
circular.self = circular;

// "%%" becomes "%" only if some value is filled in, so "100%%" alone stays. Plain values join the
// message up to the first object; whatever follows that, like "c", stays in the extra list. If the
// first argument is an object, all of them become one JSON text.
test.each([
  [[], undefined, []],
  [['50%% of %s', 'x'], '50% of x', []],
  [['lone %s'], 'lone %s', []],
  [['100%%'], '100%%', []],
  [['%s and %s', 'one'], 'one and %s', []],
  [['%d items, %i whole, %j%c', '3', 2.7, object, 'color: red'], '3 items, 2 whole, {"a":1}', []],
  [['a', 'b', object, 'c'], 'a b', [object, 'c']],
  [['failed: %s', new TypeError('bad')], 'failed: TypeError: bad', []],
  [[7], 7, []],
  [[7, null], '7 null', []],
  [[object, 'y'], '[{"a":1},"y"]', []],
  [['loop', circular], 'loop', [{ name: 'loop', self: '[Circular]' }]],
  [[circular, 10n], '[{"name":"loop","self":"[Circular]"},"10"]', []],
])('%j', (args, message, extra) => {
  // toEqual ignores undefined properties, so the first row also fits a result without a message.
  expect(formatLogArgs(args)).toEqual({ message, extra });
});

test('errors keep their data, wherever they are', () => {
  const error = Object.assign(new Error('offline'), { code: 'ENOTFOUND' });
  const expected = { name: 'Error', message: 'offline', code: 'ENOTFOUND' };

  const { extra } = formatLogArgs(['failed', error, { causes: [error] }]);
  expect(extra).toMatchObject([expected, { causes: [expected] }]);

  // With an error as the first argument everything is in the message, as JSON, and has to be
  // parsed to compare it.
  const { message } = formatLogArgs([error]);
  expect(JSON.parse(String(message))).toMatchObject([expected]);
});

test('secrets are hidden', () => {
  const request = {
    headers: { Authorization: 'Bearer abc', 'set-cookie': ['a=b'], accept: 'text/html' },
    body: { refresh_token: 'abc', clientSecret: 'abc', hasToken: true },
  };
  // The name of a property decides, and its whole value is replaced, even a list. "hasToken" stays
  // readable.
  const hidden = {
    headers: { Authorization: '[hidden]', 'set-cookie': '[hidden]', accept: 'text/html' },
    body: { refresh_token: '[hidden]', clientSecret: '[hidden]', hasToken: true },
  };
  const error = Object.assign(new Error('refused'), { request });

  expect(formatLogArgs(['sent', request, error]).extra).toMatchObject([
    hidden,
    { message: 'refused', request: hidden },
  ]);
});

test('of the cloud’s refusals only the names of errors are told, not what they repeat', () => {
  const error = new ApiResponseError('/2/save', 409, {
    error: { '.tag': 'path', path: { '.tag': 'conflict', name: 'Salaries' } },
    user_message: { text: 'There is “Salaries” already' },
  });
  // Stands for an error that came from another process, where it was turned into data and back.
  const fromAnotherProcess = deserialize(serialize(error));
  const outer = new Error('not saved', { cause: error });
  const { extra } = formatLogArgs(['failed', error, outer, fromAnotherProcess]);
  const told = { status: 409, error: { error: { '.tag': 'path', path: { '.tag': 'conflict' } } } };
  expect(extra).toMatchObject([told, { cause: told }, told]);
  // toMatchObject lets additional properties pass, so the whole text is searched for the name as
  // well.
  expect(JSON.stringify(extra)).not.toContain('Salaries');
});
