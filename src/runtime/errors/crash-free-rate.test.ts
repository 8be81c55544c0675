/*
 * Checks how crashes are counted against sessions, and which errors are left out of that count.
 * The first test runs a sequence of starts, crashes and an end, then compares the collected
 * counters in order. The second feeds single texts to the ignore patterns.
 */
import { expect, test } from 'vitest';
import { collectTelemetry } from '#runtime/test-telemetry.ts';
import { recordCrash, recordSessionFinished, recordSessionStart } from './crash-free-rate.ts';
import { isErrorIgnored } from './ignore-patterns.ts';

const takeTelemetry = collectTelemetry();

test('the first crash of each process in a session is marked', async () => {
  const error = new Error('boom');
  recordSessionStart('pelloc', 'worker', 'search');
  recordCrash('pelloc', 'worker', error, { workerName: 'search' });
  recordCrash('pelloc', 'worker', error, { workerName: 'search' });
  recordCrash('pelloc', 'worker', error, { workerName: 'auth' });
  recordSessionStart('pelloc', 'main');
  // The start of the main process emptied the shared set of crashed origins, so "search" counts as
  // a first crash again.
  recordCrash('pelloc', 'worker', error, { workerName: 'search' });
  // A crash without an error counts as ignored and leaves no counter; the next call has none
  // either, but neverIgnore lets it through.
  recordCrash('pelloc', 'renderer', undefined);
  recordCrash('pelloc', 'renderer', undefined, { path: '/chat', neverIgnore: true });
  recordSessionFinished('pelloc', 'renderer');
  const { counters } = await takeTelemetry();

  const crash = (workerName: string, firstCrashThisSession: boolean) => {
    return { app: 'pelloc', process: 'worker', workerName, path: 'none', firstCrashThisSession };
  };
  expect(counters.map(({ metric, tags }) => [metric.name, tags])).toEqual([
    ['session_start', { app: 'pelloc', process: 'worker', workerName: 'search' }],
    ['crash', crash('search', true)],
    ['crash', crash('search', false)],
    ['crash', crash('auth', true)],
    ['session_start', { app: 'pelloc', process: 'main' }],
    ['crash', crash('search', true)],
    ['crash', { app: 'pelloc', process: 'renderer', path: '/chat', firstCrashThisSession: true }],
    ['session_finished', { app: 'pelloc', process: 'renderer' }],
  ]);
});

test.each([
  ['message', 'TypeError: Failed to fetch', true],
  ['message', 'typeerror: failed to fetch', false],
  ['message', 'Did not receive a connection response from "pelloc-devtools"', true],
  ['name', 'HavlundResponseError', true],
  ['stack', 'Error: x\n    at wait (Failed to find dependency: search)', true],
  ['message', 'Cannot read properties of undefined', false],
])('an error with the %s "%s" is ignored: %s', (field, text, isIgnored) => {
  // A real stack would repeat "Error: x" and file paths, so it is cleared to let the chosen field
  // alone decide. In the "stack" row the later object puts a text back.
  const error = Object.assign(new Error('x'), { stack: undefined }, { [field]: text });
  expect(isErrorIgnored(error)).toBe(isIgnored);
});
