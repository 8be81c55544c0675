/*
 * Runs validateQepEvent on a table of events and compares the messages that reach a mocked crash
 * reporter. The validator remembers reported names for as long as its module lives, so the rows
 * depend on their order, and a new row needs a name that no earlier row has reported.
 */
import { expect, test, vi } from 'vitest';
import { setCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { validateQepEvent } from './validate-event.ts';

const captureMessage = vi.fn();
setCrashReporterClient({
  withScope: vi.fn(),
  setTag: vi.fn(),
  getClient: () => ({ captureException: vi.fn(), captureMessage, setUser: vi.fn() }),
});

/**
 * Universal properties only need their key, so undefined and an empty string pass here. Those of
 * stacks need a value, which is why an empty stackId is reported below.
 */
const complete = {
  veskSurface: 'desktop',
  veskActionSurface: undefined,
  featureLine: 'search',
  buildVersion: '1',
  environment: 'test',
  deviceId: '',
  operatingSystem: 'linux',
  startTimeMs: 1,
};
const { featureLine: _, deviceId: _id, ...incomplete } = complete;

// The second "click.a" lacks everything and still expects nothing, because the first one was
// reported.
test.each([
  ['click.a', incomplete, ['universal property featureLine', 'universal property deviceId']],
  ['click.a', {}, []],
  ['click.b', complete, []],
  ['finish.vesk_login', {}, []],
  ['click.c', undefined, []],
  [
    'click.stack_a',
    { ...complete, stackId: '' },
    ['organize/stacks property stackId', 'organize/stacks property unhashedStackId'],
  ],
  ['shown.stack_b', { ...complete, actionSurface: 'new_stack_page' }, []],
  ['open.stacks_page', complete, []],
  ['show.suggested_auto_stack', complete, ['organize/ml property predictionIdHash']],
])('%s is told of once for each missing property', (name, properties, missing) => {
  captureMessage.mockClear();
  const [action = '', object = ''] = name.split('.');
  validateQepEvent({ class: 'vesk', action, object, ...(properties && { properties }) });
  expect(captureMessage.mock.calls.map(([text]) => text)).toEqual(
    missing.map((what) => `${name} is missing ${what}`),
  );
});
