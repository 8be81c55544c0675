import type { Transformer } from '@lexical/markdown';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $isTableNode } from '@lexical/table';
import { $parseSerializedNode, type LexicalNode } from 'lexical';
import { useEffect } from 'react';
import { toPlainCopy } from '../compose-editor/draft-copies.ts';
import { toPlainMarkdown } from '../markdown/plain-markdown.ts';
import { $writeMarkdown } from '../markdown/write-markdown.ts';
import { runAside } from '../markdown-editor/run-aside.ts';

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
      const markdown = copied.includes('"tablerow"') && writeCopied(copied, transformers);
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

/** Gives "" for texts without tables, and for cells alone: workbooks take those with tabs between them. */
function writeCopied(copied: string, transformers: Transformer[]): string {
  return runAside(transformers, () => {
    const nodes: LexicalNode[] = JSON.parse(copied).nodes.map($parseSerializedNode);
    if (!nodes.some($isTableNode) || nodes.every($isTableNode)) return '';
    const writeBlock = (node: LexicalNode) =>
      $writeMarkdown(
        { getChildren: <T extends LexicalNode>() => [node] as LexicalNode[] as T[] },
        transformers,
      );
    return toPlainMarkdown(nodes.map(writeBlock).filter(Boolean).join('\n\n'));
  });
}
