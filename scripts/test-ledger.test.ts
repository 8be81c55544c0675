/*
 * Feeds hand-written events to the ledger, so no test runner is involved. Each `addRun` stands for
 * one run, and each of its arguments for a part with its own end. The ledger carries outcomes from
 * run to run, so the order of the calls matters within a test.
 */
import { expect, test } from 'vitest';
import { TestLedger } from './test-ledger.ts';
import type { TestEvent, TestOutcome } from './test-reporter.ts';

const end: TestEvent = { type: 'run ended', reason: 'passed' };

/**
 * The module name is the key in the ledger: a later run with the same file replaces the earlier
 * outcome. An `errors` above 0 marks the file as broken even if its test passed.
 */
function moduleEvents(file: string, state: TestOutcome['state'], errors = 0): TestEvent[] {
  const module = `unit ${file}`;
  return [
    { type: 'module started', module, file },
    { type: 'module ended', module, file, errors, tests: [{ name: 'works', state }] },
  ];
}

test('a failed file that passes when repeated is good, counted once and listed as unsteady', () => {
  const ledger = new TestLedger();
  ledger.addRun([
    ...moduleEvents('a.test.ts', 'passed'),
    ...moduleEvents('b.test.ts', 'failed'),
    { type: 'run ended', reason: 'failed' },
  ]);
  expect(ledger.failures).toEqual(['unit b.test.ts > works']);
  expect(ledger.failedFiles).toEqual(['b.test.ts']);

  // Only b runs again, and a keeps its outcome from the first run, which makes 2 passed.
  ledger.addRun([...moduleEvents('b.test.ts', 'passed'), end]);
  expect(ledger.failures).toEqual([]);
  expect(ledger.unsteady).toEqual(['unit b.test.ts > works']);
  expect(ledger.count('passed')).toBe(2);
});

// `files` is undefined where the failure can't be pinned to a file, so there is no list to repeat.
test.each<{ name: string; events: TestEvent[]; files: string[] | undefined }>([
  {
    name: 'a hook that failed',
    events: [...moduleEvents('a.test.ts', 'passed', 1), end],
    files: ['a.test.ts'],
  },
  {
    name: 'a file that never ended',
    events: [{ type: 'module started', module: 'unit a.test.ts', file: 'a.test.ts' }, end],
    files: ['a.test.ts'],
  },
  {
    name: 'an error that a file left behind',
    events: [
      ...moduleEvents('a.test.ts', 'passed'),
      { type: 'stray error', message: 'late', file: 'a.test.ts' },
      end,
    ],
    files: ['a.test.ts'],
  },
  {
    name: 'an error from nowhere',
    events: [
      ...moduleEvents('a.test.ts', 'passed'),
      { type: 'stray error', message: 'x', file: undefined },
      end,
    ],
    files: undefined,
  },
  { name: 'a run that broke off', events: moduleEvents('a.test.ts', 'passed'), files: undefined },
  {
    name: 'a run that failed for a reason of its own',
    events: [...moduleEvents('a.test.ts', 'passed'), { type: 'run ended', reason: 'failed' }],
    files: undefined,
  },
])('$name is a failure though every test passed', ({ events, files }) => {
  const ledger = new TestLedger();
  ledger.addRun(events);
  expect(ledger.failures).toHaveLength(1);
  expect(ledger.failedFiles).toEqual(files);
});

test('of two parts side by side, each must have ended well', () => {
  const ledger = new TestLedger();
  const failed: TestEvent = { type: 'run ended', reason: 'failed' };
  // The second part has no end event, which counts as a failure beside the failed test of a.
  ledger.addRun(
    [...moduleEvents('a.test.ts', 'failed'), failed],
    moduleEvents('b.test.ts', 'passed'),
  );
  expect(ledger.failures).toHaveLength(2);
  // The failed test explains the bad end of the first part only. The second part has no modules of
  // its own to blame, so its end is the second failure.
  ledger.addRun([...moduleEvents('a.test.ts', 'failed'), failed], [failed]);
  expect(ledger.failures).toHaveLength(2);
  ledger.addRun(
    [...moduleEvents('a.test.ts', 'passed'), end],
    [...moduleEvents('b.test.ts', 'passed'), end],
  );
  expect(ledger.failures).toEqual([]);
});
