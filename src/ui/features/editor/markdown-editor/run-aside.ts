import type { Transformer } from '@lexical/markdown';
import { createEditor, type LexicalEditor } from 'lexical';
import { markdownConfig } from './editor-config.ts';

const editors = new WeakMap<readonly Transformer[], LexicalEditor>();

/**
 * Runs what makes nodes that never get into a document. An update of the document's own editor would be taken for a
 * part of the user's edit, or the edit for a part of that.
 */
export function runAside<Result>(transformers: readonly Transformer[], run: () => Result): Result {
  const editor = editors.get(transformers) ?? createAside(transformers);
  editors.set(transformers, editor);
  let result: { value: Result } | undefined;
  editor.update(
    () => {
      result = { value: run() };
    },
    { discrete: true },
  );
  if (!result) throw new Error('Nothing was read beside the document');
  return result.value;
}

function createAside(transformers: readonly Transformer[]): LexicalEditor {
  const { nodes = [] } = markdownConfig(transformers);
  return createEditor({
    nodes,
    onError(error) {
      throw error;
    },
  });
}
