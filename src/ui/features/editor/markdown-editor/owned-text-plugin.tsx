import type { Transformer } from '@lexical/markdown';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef } from 'react';
import { MarkdownDocument } from '../markdown/markdown-document.ts';
import type { DraftSelection } from '../markdown/read-selection.ts';
import { OwnedText, type TextOwner } from './owned-text.ts';
import { plainTextDocument } from './text-document.ts';

export interface MarkdownEditorHandle {
  /** Hands over at once what the user has just written: before saving and sending. */
  flushEdits(): void;
  /** Forgets what the user has just written. For owners that cancel. */
  dropEdits(): void;
  /** What is selected, with its place in the text that the owner has then. */
  readSelection(): DraftSelection | undefined;
}

interface OwnedTextPluginProps extends TextOwner {
  ref?: Ref<MarkdownEditorHandle> | undefined;
  editable: boolean;
  /** Absent for plain text. */
  transformers?: Transformer[] | undefined;
  keepsTables: boolean;
}

/** Keeps the editor and its owner's text in step. */
export function OwnedTextPlugin({
  ref,
  editable,
  transformers,
  keepsTables,
  ...owner
}: OwnedTextPluginProps) {
  const [editor] = useLexicalComposerContext();
  const text = useMemo(
    () =>
      new OwnedText(
        editor,
        transformers ? new MarkdownDocument(transformers, keepsTables) : plainTextDocument,
      ),
    [editor, transformers, keepsTables],
  );
  const latest = useRef(owner);
  latest.current = owner;

  const isEditable = editable && !owner.isStreaming;
  useLayoutEffect(() => editor.setEditable(isEditable), [editor, isEditable]);
  useLayoutEffect(() => text.start(latest.current), [text]);
  useLayoutEffect(() => text.follow(owner));
  // Toolbars listen by now.
  useEffect(() => text.tellHistory(), [text]);
  useImperativeHandle(
    ref,
    () => ({
      flushEdits: () => text.flushEdits(),
      dropEdits: () => text.dropEdits(),
      readSelection: () => text.readSelection(),
    }),
    [text],
  );
  return null;
}
