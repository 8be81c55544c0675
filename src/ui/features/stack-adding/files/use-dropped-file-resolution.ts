/*
 * Takes in local files as a chain of promises and tells its progress as a single state. Each drop
 * waits for the one before, is matched with what the user has, asks one question per find and
 * uploads what is left. The ref called run holds the end of the chain, the abort controller and a
 * count of drops; cancel replaces the three together, so that old and new work share nothing.
 * Content leaves through onReady, perhaps several times per drop: once for each chosen copy and
 * once for the uploads.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { reportNonFatalError } from '#runtime/errors/report.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { type ContentItem, entryToItem } from '../content/content-item.ts';
import type { IncomingFiles, LocalFile } from './dropped-files.ts';
import {
  type FoundCopies,
  matchDroppedFilesToExisting,
} from './match-dropped-files-to-existing.ts';
import { isTooLarge, largestUploadMb, uploadFiles } from './upload-files.ts';

/** What the user wants of something that exists already. */
export type CopyAnswer =
  | { type: 'copy'; copy: ContentItem }
  | { type: 'upload' }
  /** The file is left out. */
  | { type: 'skip' };

export type IntakeState =
  | { phase: 'idle' | 'searching' }
  | {
      phase: 'asking';
      question: FoundCopies;
      /** Which of the files is asked about, counted from 1. */
      index: number;
      /**
       * Counts the questions of one drop, not its files: a folder that is known as a whole is one
       * question.
       */
      total: number;
      /**
       * Settles the promise that the drop waits for. Calls after the first change nothing.
       */
      answer: (answer: CopyAnswer) => void;
    }
  | { phase: 'uploading'; done: number; total: number };

export interface FileIntake {
  state: IntakeState;
  take: (dropped: IncomingFiles) => void;
  /** Ends all work that isn't done yet. */
  cancel: () => void;
}

const idle: IntakeState = { phase: 'idle' };

/**
 * Takes local files one drop after the other: looks for copies, asks which of them to use, uploads the
 * rest. What is ready is handed over. Everything ends when the component goes.
 */
export function useDroppedFileResolution(
  stackName: string,
  onReady: (content: readonly ContentItem[]) => void,
): FileIntake {
  const [state, setState] = useState(idle);
  const latest = useRef({ stackName, onReady });
  // Set on each render: take is created once, and through this ref it still reaches the newest
  // name and callback.
  latest.current = { stackName, onReady };
  const run = useRef({ last: Promise.resolve(), controller: new AbortController(), waiting: 0 });

  const cancel = useCallback(() => {
    // Aborting comes first: it silences show for the old drops, so none of them can overwrite the
    // idle state that is set below.
    run.current.controller.abort();
    run.current = { last: Promise.resolve(), controller: new AbortController(), waiting: 0 };
    setState(idle);
  }, []);
  useEffect(() => {
    // Components may come back after they have gone.
    if (run.current.controller.signal.aborted) cancel();
    // Reads the ref only at cleanup, because cancel may have put another controller there since
    // the effect ran.
    return () => run.current.controller.abort();
  }, [cancel]);

  const take = useCallback((incoming: IncomingFiles) => {
    // Held for the whole drop. After a cancel, run.current is another object, whose count and
    // signal don't concern this drop.
    const current = run.current;
    const { signal } = current.controller;
    const show = (next: IntakeState) => {
      if (!signal.aborted) setState(next);
    };
    // Counted at once, not when its turn comes: of two drops, the first to end lowers the count to
    // 1 and the state stays busy, the second lowers it to 0 and shows idle.
    current.waiting += 1;
    // From now on nothing may close unasked, also while a folder is still being read.
    if (current.waiting === 1) show({ phase: 'searching' });
    current.last = current.last.then(async () => {
      const dropped = await incoming;
      if (signal.aborted) return;
      show({ phase: 'searching' });
      const { fresh, found } = await matchDroppedFilesToExisting(dropped, signal);
      const toUpload = [...fresh];
      for (const [position, question] of found.entries()) {
        if (signal.aborted) return;
        const answer = await new Promise<CopyAnswer>((resolve) => {
          // Without this, a cancelled question would wait forever. The skip lets the loop go on to
          // the next check of the signal.
          signal.addEventListener('abort', () => resolve({ type: 'skip' }), { once: true });
          show({
            phase: 'asking',
            question,
            answer: resolve,
            index: position + 1,
            total: found.length,
          });
        });
        // Handed over before the next question, so a later cancel doesn't take it back.
        if (answer.type === 'copy') latest.current.onReady([answer.copy]);
        if (answer.type === 'upload') toUpload.push(...question.files);
      }
      // Of three files with one of 120 MB, the message counts 1 and the other two are uploaded.
      const tooLarge = toUpload.filter(isTooLarge);
      const fitting = toUpload.filter((file) => !tooLarge.includes(file));
      if (tooLarge.length > 0 && !signal.aborted) {
        const size = t('file_size_unit_mb', { size: largestUploadMb });
        showSnackbar({ title: t('upload_too_large', { count: tooLarge.length, size }) });
      }
      if (fitting.length > 0 && !signal.aborted) await upload(fitting, signal, show);
      current.waiting -= 1;
      if (current.waiting === 0) show(idle);
    });

    async function upload(
      files: readonly LocalFile[],
      signal: AbortSignal,
      show: (state: IntakeState) => void,
    ) {
      const total = files.length;
      show({ phase: 'uploading', done: 0, total });
      const { entries, errors } = await uploadFiles(files, {
        stackName: latest.current.stackName,
        onProgress: (done) => show({ phase: 'uploading', done, total }),
        signal,
      });
      // Not guarded by the signal: files that were stored before a cancel still get handed over.
      if (entries.length > 0) latest.current.onReady(entries.map(entryToItem));
      const [error] = errors;
      if (error) reportNonFatalError(error, t('failed_to_upload_content'), { op: 'stackUpload' });
    }
  }, []);
  return { state, take, cancel };
}
