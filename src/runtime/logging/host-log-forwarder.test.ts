/*
 * Checks that lines reach the log of the host once its initialization is complete, with their kind
 * in capitals, their tag and their values. The host is played by two globals and the feature value
 * by a service of the test process.
 */
import { createConsola } from 'consola/core';
import { afterEach, expect, test, vi } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { hostLogForwarder } from './host-log-forwarder.ts';
import { logLevels } from './log-levels.ts';

afterEach(() => vi.unstubAllGlobals());

test('the log of the host gets lines once it is ready', async () => {
  using main = startTestProcess();
  main.provide('experimentation', { getCachedOrFetchFeatureValue: async () => 'ON' });
  const initialized = Promise.withResolvers<void>();
  const forwarded: unknown[][] = [];
  vi.stubGlobal('ostrelInitializationComplete', initialized.promise);
  vi.stubGlobal('controller', {
    forwardVeskLog(...values: unknown[]) {
      forwarded.push(values);
      // A host that fails mustn't make the logging call fail: the calls below would throw.
      throw new Error('full');
    },
  });
  const reporters = [hostLogForwarder(logLevels.debug)];
  const logger = createConsola({ level: logLevels.verbose, reporters }).withTag('chat');

  logger.info('too early');
  initialized.resolve();
  // Forwarding starts some time after the promise resolves, so a line is logged again and again
  // until one arrives.
  await vi.waitFor(() => {
    logger.fatal('now');
    expect(forwarded).not.toEqual([]);
  }, 20_000);
  // Forgets the lines of the waiting, whose number varies.
  forwarded.length = 0;
  logger.success('saved', 7);
  logger.log('plain');
  logger.trace('too much');

  // "success" arrives as "INFO", and the trace line is beyond the threshold.
  expect(forwarded).toEqual([
    ['INFO', 'chat', 'saved', 7],
    ['LOG', 'chat', 'plain'],
  ]);
});
