/*
 * Gallery examples of the diff table, in the text font and in the code font. Both show the same
 * lines, computed once when the module loads.
 */
import { collapseUnchangedLines, computeLineDiff } from '#runtime/text/line-diff.ts';
import type { Examples } from '../gallery/examples.ts';
import { LineDiffTable } from './line-diff-table.tsx';

const before = [
  '# How we calculate',
  '',
  'A customer pays for every sensor. The price falls with their number.',
  '',
  '## Sizes',
  '- Five sizes, from 1 to 400 sensors',
  ...Array.from({ length: 12 }, (_, index) => `- Note ${index + 1}`),
  '## Renewals',
  'We write to them four weeks before.',
].join('\n');
const after = before
  .replace('every sensor', 'every site')
  .replace('four weeks before', 'eight weeks before, because their budgets are fixed in autumn');
const lines = collapseUnchangedLines(computeLineDiff(before, after).lines, 3);

export const examples: Examples = {
  LineDiffTable: () => <LineDiffTable label="Changes since yesterday" lines={lines} />,
  Code: () => <LineDiffTable label="Changes in the code" lines={lines} font="code" />,
};
