import { expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { configureLogReporters, flushLogs } from './configure.ts';
import { logLevels } from './log-levels.ts';
import type { LogRecord } from './log-record.ts';
import { tagged } from './logger.ts';

test('lines reach the logging service, also those from before it was there', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const early = tagged('early');
  early.info('first');
  early.warnRemoteNoPii('second %s', 'x', new RangeError('far'));
  const configured = new Date();

  const received: LogRecord[] = [];
  using main = startTestProcess();
  main.provide('logging', {
    getConsoleLogLevel: () => logLevels.silent,
    transport: (records) => void received.push(...records),
    flush: async () => {},
  });
  configureLogReporters();
  // The answer to this comes after the one that delivery waits for.
  await flushLogs();

  const late = tagged('late');
  late.errorLocal('third', { with: 'data' });
  late.info('dropped', { callback: () => {} });
  // Looks like a line of the library below.
  late.debug({ message: 'fourth', type: 'fatal', date: 'today' });
  late.traceRemoteNoPii();
  await flushLogs();

  expect(received).toEqual([
    { message: 'first', extra: [], date: expect.any(Date), level: 'info', label: 'early' },
    {
      message: 'second x',
      extra: [expect.objectContaining({ name: 'RangeError', message: 'far' })],
      date: expect.any(Date),
      level: 'warn',
      label: 'early',
      remote: true,
    },
    {
      message: 'third',
      extra: [{ with: 'data' }],
      date: expect.any(Date),
      level: 'error',
      label: 'late',
      remote: false,
    },
    {
      message: '[{"message":"fourth","type":"fatal","date":"today"}]',
      extra: [],
      date: expect.any(Date),
      level: 'debug',
      label: 'late',
    },
    { extra: [], date: expect.any(Date), level: 'trace', label: 'late', remote: true },
  ]);
  expect(received[0]?.date.getTime()).toBeGreaterThanOrEqual(configured.getTime());
  expect(warn.mock.calls).toEqual([['attempting to log non-transferrable data, dropping!']]);
});
