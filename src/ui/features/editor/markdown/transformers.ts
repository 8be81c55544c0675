import { CHECK_LIST, TRANSFORMERS, type Transformer } from '@lexical/markdown';
import { markdownTableTransformer } from './table-transformer.ts';

/** Everything but tables, which the editor adds. */
export const defaultTransformers: Transformer[] = [CHECK_LIST, ...TRANSFORMERS];

/** Tables know the rest: it is what their cells may hold. */
export function withTables(transformers: Transformer[], includeWidths = true): Transformer[] {
  const table = markdownTableTransformer({ includeWidths, cellTransformers: transformers });
  return [table, ...transformers];
}
