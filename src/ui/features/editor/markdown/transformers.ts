import {
  CHECK_LIST,
  type TextMatchTransformer,
  TRANSFORMERS,
  type Transformer,
} from '@lexical/markdown';
import { markdownTableTransformer } from './table-transformer.ts';

/** Reads what `$writeMarkdown` writes for it. */
const underline: TextMatchTransformer = {
  type: 'text-match',
  dependencies: [],
  importRegExp: /(?<!\\)<u>(.+?)<\/u>/,
  regExp: /(?!)/,
  replace: (node, [, text = '']) => node.setTextContent(text).toggleFormat('underline'),
};

/** Everything but tables, which the editor adds. */
export const defaultTransformers: Transformer[] = [CHECK_LIST, underline, ...TRANSFORMERS];

/** Tables know the rest: it is what their cells may hold. */
export function withTables(transformers: Transformer[], includeWidths = true): Transformer[] {
  const table = markdownTableTransformer({ includeWidths, cellTransformers: transformers });
  return [table, ...transformers];
}
