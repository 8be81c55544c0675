/*
 * Checks which connector types count as known, and what conditions a range of dates turns into.
 */
import { expect, test } from 'vitest';
import { isKnownConnectorType } from '#api/connector-names.ts';
import { buildUpdateTimeConditions } from './update-time-conditions.ts';

test.each([
  ['googleCalendar', true],
  ['custom.ninetyNinePlus', true],
  ['UNKNOWN_CONNECTOR_ID', true],
  ['custom.googlemeet', false],
  ['mock', false],
])('%s is known: %s', (type, expected) => {
  expect(isKnownConnectorType(type)).toBe(expected);
});

test('a range of dates leaves out items without one, and no range leaves out nothing', () => {
  const path = '$.providerUpdateAtMs';
  // One second after the epoch becomes 1000, as the field counts milliseconds. With no start given
  // there is no lower bound, but the presence condition is still needed to leave out items without
  // a date.
  expect(buildUpdateTimeConditions({ end_datetime: '1970-01-01T00:00:01Z' })).toEqual({
    type: 'all',
    conditions: [
      { type: 'presence', path },
      { type: 'comparison', path, operator: 'LessThanOrEquals', value: 1000 },
    ],
  });
  expect(buildUpdateTimeConditions({})).toEqual({ type: 'all', conditions: [] });
});
