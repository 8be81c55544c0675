/*
 * Checks the exact values that the reporter hands to the console, with real consola loggers in
 * front of it. Spies replace the four console methods and collect each call in one shared list,
 * the name of the method first, so a test compares output, order and arguments at once.
 */
import { createConsola } from 'consola/core';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as environment from '#runtime/environment.ts';
import { consoleReporter } from './console-reporter.ts';
import { logLevels } from './log-levels.ts';

const printed: unknown[][] = [];

// The list is emptied in place, as the spies and the tests share the one array.
beforeEach(() => {
  printed.length = 0;
  for (const output of ['error', 'warn', 'log', 'debug'] as const) {
    vi.spyOn(console, output).mockImplementation((...values) => {
      printed.push([output, ...values]);
    });
  }
});
afterEach(() => vi.restoreAllMocks());

/**
 * The clock is real here, so only the form of the time is checked, with any offset.
 */
const time = String.raw`\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}[+-]\d\d:\d\d`;

test('lines show their time, label and kind', () => {
  const reporters = [consoleReporter(logLevels.debug)];
  // The logger lets more through than the reporter, so it is the reporter's threshold that drops
  // the trace line.
  const root = createConsola({ level: logLevels.verbose, reporters });
  const logger = root.withTag('search');
  logger.log('found %d', 3);
  logger.success({ a: 1 });
  logger.error('failed');
  logger.warn('slow');
  logger.debug('details');
  logger.trace('too much');
  root.info('untagged');

  const style = (color: string) => expect.stringContaining(color);
  // Anchored at both ends, so nothing may follow the label or text. The text goes into the pattern
  // unescaped and must have no special characters.
  const line = (text: string) => expect.stringMatching(new RegExp(`^%c${time} %c${text}$`));
  // A plain "log" adds no kind to its label. "success" has the level of "info" but a color of its
  // own. The empty style after the two others ends the badge before the text; a line that starts
  // with an object has none.
  expect(printed).toEqual([
    ['log', line('search%c found %d'), style('#7f8c8d'), style('#7f8c8d'), '', 3],
    ['log', line('search:success'), style('#2ecc71'), style('#2ecc71'), { a: 1 }],
    ['error', line('search:error%c failed'), style('#c0392b'), style('#c0392b'), ''],
    ['warn', line('search:warn%c slow'), style('#f39c12'), style('#f39c12'), ''],
    ['debug', line('search:debug%c details'), style('#7f8c8d'), style('#7f8c8d'), ''],
    ['log', line('info%c untagged'), style('#00BCD4'), style('#00BCD4'), ''],
  ]);
});

test('inside a desktop shell of others they are plain', () => {
  vi.spyOn(environment, 'isEmbeddedDesktopExperience').mockReturnValue(true);
  const logger = createConsola({ reporters: [consoleReporter(logLevels.info)] }).withTag('chat');
  logger.info('opened', 7);
  // A first value that is no string can't be joined to the time and label, so these come as
  // separate values before it.
  logger.info(7);

  expect(printed).toEqual([
    ['log', expect.stringMatching(new RegExp(`^${time} chat:info opened$`)), 7],
    ['log', expect.stringMatching(new RegExp(`^${time}$`)), 'chat:info', 7],
  ]);
});
