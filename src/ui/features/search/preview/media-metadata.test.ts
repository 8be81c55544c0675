/*
 * Checks through the exported functions how codes and times are written out and how fields are
 * sorted.
 */
import { expect, it } from 'vitest';
import { compareMediaMetadataFields, getMediaMetadataFields } from './media-metadata.ts';

it.each([
  ['orientation', 6, 'Rotate 90 CW'],
  ['orientation', 9, 'Unknown'],
  ['flash', 'on', 'Unknown'],
  ['flash', 0x5f, 'Auto, fired, red-eye reduction, return detected'],
  ['metering_mode', 255, 'Other'],
  ['exposure_time', '1/60', '1/60 s'],
  // The camera's own clock, whatever the time zone.
  ['date_time_original', '2026-03-05T10:30:00Z', '3/05/2026, 10:30 AM'],
])('%s %s reads "%s"', (key, value, text) => {
  // A key without a render function gives undefined here and so fails the test.
  expect(getMediaMetadataFields()[key]?.render?.(value)).toBe(text);
});

it('what has no place of its own comes first', () => {
  // Their places are 9, -1 and 0, so sorting has to move every one.
  const fields = ['title', 'licensor_url', 'description'].map((key) => [key, ''] as const);
  expect(fields.sort(compareMediaMetadataFields).map(([key]) => key)).toEqual([
    'licensor_url',
    'description',
    'title',
  ]);
});
