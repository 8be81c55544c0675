import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { MarkdownEditorHandle } from '#ui/features/editor/entry.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { findMoved, isGone, type OpenedFile } from './find-moved.ts';
import { keepLineEnds, keepSpelling, toEditorText } from './keep-spelling.ts';
import { longestEditableFile } from './text-files.ts';
import { useKeptEdits } from './use-kept-edits.ts';

const log = tagged('cowork-page');

interface LoadedText {
  status: 'ready';
  id: string;
  /** The text as it was read or last saved. */
  saved: string;
  /** The revision of the saved text. */
  revision: string;
  /** The file has another encoding. Written back, it would lose letters. */
  isReadOnly: boolean;
  /** What the editor has made of it; undefined until the user writes something. */
  written?: string | undefined;
  isEditing: boolean;
  isSaving: boolean;
  hasSaveFailed: boolean;
  /** Texts that were sent without an answer. One of them may be in the file. */
  unconfirmed: readonly string[];
}

type TextFileState =
  { status: 'loading' } | { status: 'failed'; messageKey: PlainMessageKey } | LoadedText;

/** A text in the user's cloud. Saving it fails when somebody else has changed it meanwhile; the edits stay. */
export function useTextFile({ id, path }: OpenedFile, isMarkdown: boolean) {
  /** Another one when others have deleted the first, and the user has saved it anew. */
  const [presentId, setPresentId] = useState(id);
  const opened = useMemo(() => ({ id: presentId, path }), [presentId, path]);
  const editorRef = useRef<MarkdownEditorHandle>(null);
  const [state, setState] = useState<TextFileState>({ status: 'loading' });
  // The editor hands over its last letters in the middle of saving.
  const latest = useRef(state);
  const show = useCallback((next: TextFileState) => {
    latest.current = next;
    setState(next);
  }, []);
  const change = (changes: Partial<LoadedText>) => {
    if (latest.current.status === 'ready') show({ ...latest.current, ...changes });
  };

  const loadCount = useRef(0);
  const load = useStableCallback(async () => {
    loadCount.current += 1;
    const count = loadCount.current;
    show({ status: 'loading' });
    const next = await readText(opened);
    if (count !== loadCount.current) return;
    if (next.status === 'ready') setPresentId(next.id);
    show(next);
  });
  useEffect(() => {
    void load();
    return () => {
      loadCount.current += 1;
    };
  }, [load]);

  const { saved, written } = state.status === 'ready' ? state : {};
  const text = useMemo(
    () => textToSave(saved ?? '', written, isMarkdown),
    [saved, written, isMarkdown],
  );

  const hasEdits = saved !== undefined && text !== saved;
  const revision = state.status === 'ready' ? state.revision : undefined;
  useKeptEdits(
    state.status === 'ready' ? state.id || path : undefined,
    path,
    hasEdits && state.status === 'ready' && written !== undefined
      ? { revision: state.revision, written, unconfirmed: state.unconfirmed }
      : undefined,
    async (edits) => {
      // Somebody may have saved the file since. What it was before tells what the user has changed.
      const before =
        edits.revision === revision ? undefined : await readRevision(path, edits.revision);
      change({
        written: edits.written,
        isEditing: true,
        // With the newest one, saving would take away what others have written.
        revision: edits.revision,
        unconfirmed: edits.unconfirmed,
        ...(before !== undefined && { saved: before }),
      });
    },
  );

  return {
    opened,
    state,
    editorRef,
    /** The text that the editor shows. */
    content: useMemo(() => written ?? toEditorText(saved ?? ''), [saved, written]),
    hasEdits,
    load,
    edit: () => change({ isEditing: true }),
    write: useStableCallback((content: string) => change({ written: content })),
    cancel() {
      editorRef.current?.dropEdits();
      change({ written: undefined, isEditing: false, hasSaveFailed: false, unconfirmed: [] });
    },
    async save() {
      editorRef.current?.flushEdits();
      const before = latest.current;
      if (before.status !== 'ready' || before.isSaving) return;
      const sent = textToSave(before.saved, before.written, isMarkdown);
      change({ isSaving: true, hasSaveFailed: false });
      try {
        const present = await writeText(path, before, sent);
        setPresentId(present.id);
        editorRef.current?.flushEdits();
        const after = latest.current.status === 'ready' ? latest.current.written : undefined;
        // Who writes on has more to save.
        const isEditing = after !== before.written;
        change({
          id: present.id,
          saved: sent,
          revision: present.rev,
          isSaving: false,
          isEditing,
          unconfirmed: [],
        });
      } catch (error) {
        log.errorLocal('Failed to save text file content', error);
        const unconfirmed = [...new Set([...before.unconfirmed, sent])];
        change({ isSaving: false, hasSaveFailed: true, unconfirmed });
      }
    },
  };
}

async function readText(opened: OpenedFile): Promise<TextFileState> {
  try {
    const { text, metadata, isUtf8 } = await findMoved(
      opened,
      getp('cowork-agent').fileReadWithMetadata,
    );
    if (metadata.size > longestEditableFile) {
      return { status: 'failed', messageKey: 'cowork_markdown_file_too_large' };
    }
    return {
      status: 'ready',
      id: metadata.id,
      saved: text,
      revision: metadata.rev,
      isReadOnly: !isUtf8,
      isEditing: false,
      isSaving: false,
      hasSaveFailed: false,
      unconfirmed: [],
    };
  } catch (error) {
    log.errorLocal('Failed to load text file content', error);
    return { status: 'failed', messageKey: 'cowork_markdown_load_error' };
  }
}

/**
 * Agents tidy up while people write: the file may lie elsewhere by now, or nowhere. And who has lost the connection
 * while they saved may find their own text there, which they can write over.
 */
async function writeText(path: string, { id, revision, unconfirmed }: LoadedText, text: string) {
  const agent = getp('cowork-agent');
  try {
    return await agent.fileWriteText(path, text, revision);
  } catch (error) {
    const present = await findMoved({ id, path }, agent.fileReadWithMetadata).catch(
      (failure: unknown) => (isGone(failure) ? 'gone' : undefined),
    );
    // What the user has written must not go along with a file that somebody has deleted.
    if (present === 'gone') return agent.fileWriteText(path, text);
    if (!present || present.metadata.id !== id) throw error;
    const { pathDisplay, rev } = present.metadata;
    const isOwn = rev !== revision && unconfirmed.includes(present.text);
    if (!isOwn && pathDisplay.toLowerCase() === path.toLowerCase()) throw error;
    return agent.fileWriteText(pathDisplay, text, isOwn ? rev : revision);
  }
}

/** Undefined when the cloud has it no longer. */
function readRevision(path: string, revision: string): Promise<string | undefined> {
  return getp('cowork-agent')
    .fileReadText(path, revision)
    .catch(() => undefined);
}

function textToSave(saved: string, written: string | undefined, isMarkdown: boolean): string {
  if (written === undefined) return saved;
  return isMarkdown ? keepSpelling(saved, written) : keepLineEnds(saved, written);
}
