/*
 * Runs formulas against two small sheets and compares what the cell would show: the reckoned
 * value, or the formula behind "=" when it can't be known. Each row gets new OpenFormulas, so no
 * value reckoned for one formula helps another.
 */
import { expect, it } from 'vitest';
import { OpenFormulas } from './open-formulas.ts';

/**
 * B2 rounds -417.095 to -417.1, so B1:B2 gives 1428 - 417.1 = 1010.9. A4 is left out to be empty,
 * and D1 and D2 need each other.
 */
const sheets = new Map([
  [
    'Invoice',
    `<c r="A1"><v>1200</v></c><c r="A2"><v>-350.5</v></c><c r="A3" t="s"><v>0</v></c><c r="A5" t="e"><v>#N/A</v></c>
    <c r="B1"><f>A1*(1+$C$1)</f><v>0</v></c><c r="B2"><f>ROUND(A2*(1+$C$1),2)</f><v>0</v></c><c r="C1"><v>0.19</v></c>
    <c r="D1"><f>D2</f><v>0</v></c><c r="D2"><f>D1</f><v>0</v></c>`,
  ],
  ["Ana's", '<c r="B7"><v>5</v></c>'],
]);

// As programs for workbooks reckon them.
it.each([
  ['SUM(B1:B2)', '1010.9'],
  ['SUM(B:B)-1010.9', '0'],
  ['SUM(A1:A3)', '849.5'],
  ['AVERAGE(A1:A4,1)', '283.5'],
  ["'Ana''s'!B7*2^2-10%", '19.9'],
  ['-2^2', '4'],
  ['ROUND(1.005,2)', '1.01'],
  ['ROUND(0.1+0.2-0.3,2)', '0'],
  ['IF(0.1+0.2=0.3,A3,"no")', 'paid'],
  ['MIN(A1,A4)', '1200'],
  ['A4', '0'],
  // Errors, words in place of numbers, circles, and what isn't known here.
  ...['A1/A4', 'SUM(A1:A5)', 'A3*2', 'D1+1', 'Other!A1', 'SUMIF(A1:A2,1)', 'VAT*2', 'A1:A2'].map(
    (formula) => [formula, `=${formula}`],
  ),
])('reckons %s', (formula = '', result = '') => {
  // With fullCalcOnLoad a noted 0 counts as not calculated. "paid" is shared text 0, which A3
  // points to.
  const formulas = new OpenFormulas('<calcPr fullCalcOnLoad="1"/>', ['paid'], (name) =>
    sheets.get(name),
  );
  const cell = `<f>${formula}</f><v>0</v>`;
  expect(formulas.readerOf('Invoice')('Z1', cell, '0')?.value).toBe(result);
  // A value that a program has noted counts.
  expect(formulas.readerOf('Invoice')('Z1', cell, '7')).toBeUndefined();
});
