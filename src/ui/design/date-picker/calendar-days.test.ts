/*
 * Checks two helpers against fixed tables: where the days of a month land in its grid, and which
 * typed texts become dates or null.
 */
import { expect, it } from 'vitest';
import { monthCells } from './calendar-days.ts';
import { textToDate } from './date-text.ts';

it.each([
  // October 2025 begins on a Wednesday.
  [0, 3, 31],
  [1, 2, 31],
  [4, 6, 31],
])('puts a month into weeks that begin on weekday %i', (firstDayOfWeek, blanks, length) => {
  // Wednesday is 3, so weeks from Monday leave (3 - 1 + 7) % 7 = 2 blanks.
  const cells = monthCells(new Date(2025, 9, 17, 13), firstDayOfWeek);
  expect(cells.findIndex((day) => day !== null)).toBe(blanks);
  expect(cells.slice(blanks).map((day) => day?.getDate())).toEqual(
    Array.from({ length }, (_, index) => index + 1),
  );
});

it.each([
  ['3/7/2025', new Date(2025, 2, 7)],
  [' 03/07/25 ', new Date(2025, 2, 7)],
  ['2/29/2024', new Date(2024, 1, 29)],
  ['2/30/2025', null],
  ['13/1/2025', null],
  ['0/1/2025', null],
  ['3/7', null],
  ['3/7/2025x', null],
])('reads %j', (text, date) => {
  expect(textToDate(text, 'L/d/y')).toEqual(date);
});
