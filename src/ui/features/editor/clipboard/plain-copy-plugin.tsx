import type { Transformer } from '@lexical/markdown';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $isTableNode } from '@lexical/table';
import {
  $parseSerializedNode,
  HISTORY_MERGE_TAG,
  type LexicalEditor,
  type LexicalNode,
} from 'lexical';
import { useEffect } from 'react';
import { toPlainCopy } from '../compose-editor/draft-copies.ts';
import { toPlainMarkdown } from '../markdown/plain-markdown.ts';
import { $writeMarkdown } from '../markdown/write-markdown.ts';

/** What the library has put on the clipboard: its own form has the selected cells in their rows. */
const ownType = 'application/x-lexical-editor';

/**
 * Programs that take plain texts get tables as markdown, and lists with their signs. The library would give each cell
 * a line, and no numbers.
 */
export function PlainCopyPlugin({ transformers }: { transformers: Transformer[] }) {
  const [editor] = useLexicalComposerContext();
  useEffect(() => {
    const complete = ({ clipboardData }: ClipboardEvent) => {
      const copied = clipboardData?.getData(ownType);
      if (!clipboardData || !copied) return;
      const markdown = copied.includes('"tablerow"') && writeCopied(editor, copied, transformers);
      const text = markdown || toPlainCopy(clipboardData.getData('text/html'));
      if (text) clipboardData.setData('text/plain', text);
    };
    return editor.registerRootListener((root, before) => {
      for (const type of ['copy', 'cut'] as const) {
        before?.removeEventListener(type, complete);
        root?.addEventListener(type, complete);
      }
    });
  }, [editor, transformers]);
  return null;
}

/** Gives "" when there is no table. */
function writeCopied(editor: LexicalEditor, copied: string, transformers: Transformer[]): string {
  let markdown = '';
  const write = () => {
    // These nodes never get into the document.
    const nodes: LexicalNode[] = JSON.parse(copied).nodes.map($parseSerializedNode);
    if (!nodes.some($isTableNode)) return;
    const writeBlock = (node: LexicalNode) =>
      $writeMarkdown(
        { getChildren: <T extends LexicalNode>() => [node] as LexicalNode[] as T[] },
        transformers,
      );
    markdown = toPlainMarkdown(nodes.map(writeBlock).filter(Boolean).join('\n\n'));
  };
  editor.update(write, { discrete: true, tag: HISTORY_MERGE_TAG });
  return markdown;
}
