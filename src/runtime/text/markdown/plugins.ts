import type { Options } from 'react-markdown';
import remarkGfm from 'remark-gfm';
import { breakLines } from './break-lines.ts';
import { keepAsWritten } from './keep-as-written.ts';

/** How texts are read that aren't written with markdown in mind, such as answers and what they quote. */
export const markdownPlugins: NonNullable<Options['remarkPlugins']> = [
  // "5~10 minutes, at most 20~30" strikes out nothing.
  [remarkGfm, { singleTilde: false }],
  breakLines,
  keepAsWritten,
];
