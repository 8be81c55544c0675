import type { Options } from 'react-markdown';
import remarkGfm from 'remark-gfm';
import { keepAsWritten } from './keep-as-written.ts';
import { readTags } from './read-tags.ts';

/** How texts are read that aren't written with markdown in mind, such as answers and what they quote. */
export const markdownPlugins: NonNullable<Options['remarkPlugins']> = [
  // "5~10 minutes, at most 20~30" strikes out nothing.
  [remarkGfm, { singleTilde: false }],
  keepAsWritten,
  readTags,
];
