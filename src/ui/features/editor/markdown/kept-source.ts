import type { Transformer } from '@lexical/markdown';
import { $getState, $setState, createState, type LexicalNode } from 'lexical';
import { $readMarkdown } from './read-markdown.ts';
import { splitBlocks } from './split-blocks.ts';

/** What a block was read from. It goes with the block wherever that is moved, and may be older than its text. */
const sourceState = createState('source', {
  parse: (value) => (typeof value === 'string' ? value : ''),
  resetOnCopyNode: true,
});

/** The nodes of a text, which know how they were written. */
export function $readWithSources(markdown: string, transformers: readonly Transformer[]) {
  return splitBlocks(markdown).flatMap((source) => $readWithSource(source, transformers));
}

/** The same for a single block. */
export function $readWithSource(
  source: string,
  transformers: readonly Transformer[],
): LexicalNode[] {
  const nodes = $readMarkdown(source, transformers);
  const [node, ...others] = nodes;
  if (node && others.length === 0) $setState(node, sourceState, source);
  return nodes;
}

/** Empty when nobody has written it by signs. */
export function $getSource(node: LexicalNode): string {
  return $getState(node, sourceState);
}
