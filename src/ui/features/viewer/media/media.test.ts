/*
 * Checks the pure helpers of the media view: time texts, the size asked for a poster, the names of
 * audio tracks and the heights of waveform bars.
 */
import { createIntl } from 'react-intl';
import { describe, expect, it, vi } from 'vitest';
import { labelAudioTracks } from './controls/label-audio-tracks.ts';
import { withWindowSizeParam } from './player/media-address.ts';
import { formatMediaTime } from './player/media-time.ts';
import { barHeights } from './waveform/waveform-path.ts';

describe('formatMediaTime', () => {
  // The duration sets the pattern, NaN counts as zero, and tenths are cut, not rounded: 1.96 gives
  // 01.9. Without a duration the hour of 3725 s is dropped.
  it.each([
    [3725, 7200, '1:02:05'],
    [5, 36_000, '00:00:05'],
    [Number.NaN, 59, '00:00.0'],
    [1.96, 30, '00:01.9'],
    [3725, undefined, '02:05'],
  ])('shows %s s of %s s as %s', (time, duration, text) => {
    expect(formatMediaTime(time, duration)).toBe(text);
  });
});

it.each([
  [600, 900, 'small'],
  [1500, 1000, 'large'],
  [5000, 3000, 'xlarge'],
])('asks for a picture that is sharp in %s × %s pixels', (innerWidth, innerHeight, size) => {
  vi.stubGlobal('innerWidth', innerWidth);
  vi.stubGlobal('innerHeight', innerHeight);
  const address = 'https://cloud.example/poster.jpg?key=1';
  expect(withWindowSizeParam(address)).toBe(`${address}&size=${size}&size_mode=2`);
});

it('tells the tracks of one language apart', () => {
  const intl = createIntl({ locale: 'en' });
  const track = (language: string, label: string, id = label) => ({ language, label, id });
  const labels = labelAudioTracks(
    [track('en', 'English'), track('en', 'Commentary'), track('en', 'x', 'Track 3'), track('', '')],
    intl,
  );
  // A label that adds nothing readable, like "x", gives way to the id, and the fourth track is
  // named by its place.
  expect(labels).toEqual(['English', 'English (Commentary)', 'English (Track 3)', 'Track 4']);
});

it('draws silence, and fewer samples than there are bars', () => {
  expect(barHeights([0, 0, 0], 3)).toEqual([0, 0, 0]);
  // Each sample fills two bars. The loudest reaches 0.85, and half of it 0.425.
  expect(barHeights([1, 2], 4)).toEqual([0.425, 0.425, 0.85, 0.85]);
});
