/*
 * Sends errors through `wrap`, a structured clone and `unwrap`, and checks what is left of them at
 * the far end. The cases go from full fidelity, with class, data and causes, down to the fallbacks
 * for data that can't be copied.
 */
import { describe, expect, it } from 'vitest';
import { NoConnectionResponseError } from './error-classes.ts';
import { unwrap, wrap } from './errors.ts';
import { MicrophoneAccessError } from './speech-errors.ts';

/** What arrives at the other end of a port. */
function cross(thrown: unknown): unknown {
  // The clone matters: like a port, it throws on functions and loses the prototypes of class
  // instances, so a class can only come back through the registry.
  return unwrap(structuredClone(wrap(thrown)));
}

describe('errors between processes', () => {
  it('keep their class, message, stack and data', () => {
    const sent = new MicrophoneAccessError('not_found');
    const arrived = cross(sent);
    expect(arrived).toBeInstanceOf(MicrophoneAccessError);
    expect(arrived).toMatchObject({
      name: 'MicrophoneAccessError',
      message: 'No microphone device found',
      errorType: 'not_found',
      stack: sent.stack,
    });
  });

  it('keep their class when a bundle has shortened its name', () => {
    // Statics are inherited, so the parent's `id` is found before the short name is considered.
    class Shortened extends MicrophoneAccessError {}
    // A class's `name` is read-only but configurable, so it has to be redefined; assigning to it
    // would throw.
    Object.defineProperty(Shortened, 'name', { value: 'a' });
    expect(cross(new Shortened('not_found'))).toBeInstanceOf(MicrophoneAccessError);
  });

  it('are plain errors with their name where nobody registered the class', () => {
    const arrived = cross(new NoConnectionResponseError('settings'));
    // Compares the exact prototype, because `toBeInstanceOf(Error)` would also accept any
    // subclass.
    expect(Object.getPrototypeOf(arrived)).toBe(Error.prototype);
    expect(arrived).toMatchObject({
      name: 'NoConnectionResponseError',
      message: 'Did not receive a connection response from "settings"',
    });
  });

  it('bring their causes along', () => {
    const cause = Object.assign(new TypeError('fetch failed'), { code: 'ECONNRESET' });
    const arrived = cross(new Error('No answer', { cause }));
    expect(arrived).toMatchObject({ cause: { message: 'fetch failed', code: 'ECONNRESET' } });
    expect(arrived instanceof Error && arrived.cause).toBeInstanceOf(TypeError);
  });

  it('leave out what cannot be copied and keep the rest', () => {
    const request: Record<string, unknown> = { url: '/search', retries: [1, 2], abort() {} };
    // The request now contains itself, which must end in a marker instead of endless recursion.
    request.self = request;
    const error = Object.assign(new Error('Refused'), {
      status: 403,
      request,
      body: new Uint8Array(3),
      log: { pipe() {} },
      retry() {},
      at: new Date(0),
    });
    // Spreading takes enumerable fields only, so name, message and stack, which `deserialize`
    // defines as hidden, don't show up here. `retry` and `abort` are functions and were dropped.
    expect({ ...Object(cross(error)) }).toEqual({
      status: 403,
      request: { url: '/search', retries: [1, 2], self: '[Circular]' },
      body: '[object Buffer]',
      log: '[object Stream]',
      at: new Date(0),
    });
  });

  // The first two rows are the two fallbacks of `serialize`. A map holding a function can't be
  // cloned, but JSON turns it into {}. A bigint makes JSON throw as well, so only name, message
  // and stack remain, and the empty message is replaced.
  it.each([
    {
      name: 'with as much as JSON can take of data that no port carries',
      error: Object.assign(new Error('Broken'), {
        status: 500,
        callbacks: new Map([[1, () => {}]]),
      }),
      arrived: { message: 'Broken', status: 500, callbacks: {} },
    },
    {
      name: 'without data that nothing can take',
      error: Object.assign(new Error(''), { size: 1n, callbacks: new Map([[1, () => {}]]) }),
      arrived: { message: 'Unknown error', stack: expect.stringContaining('errors.test') },
    },
    {
      name: 'with no more than they want to show',
      error: Object.assign(new Error('Token abc refused'), {
        // Only what `toJSON` returns is sent, without the stack, whose first line would repeat the
        // original message. The stack seen on arrival is that of the rebuilt error.
        toJSON: () => ({ message: 'Refused', status: 401 }),
      }),
      arrived: { message: 'Refused', status: 401, stack: expect.not.stringContaining('abc') },
    },
  ])('arrive $name', ({ error, arrived }) => {
    expect(cross(error)).toBeInstanceOf(Error);
    expect(cross(error)).toMatchObject(arrived);
  });

  it('cross as they are when they are no error objects', () => {
    // A string isn't an `Error`, so it is marked as not serialized and `unwrap` returns it
    // untouched.
    expect(cross('enough')).toBe('enough');
  });
});
