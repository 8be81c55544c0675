import { useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { keepForCopying } from '#ui/features/stacks/entry.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

const log = tagged('left-texts');

/** What is being written in a field, or was when an earlier run of the application ended. */
export interface LeftText {
  typed: string;
  /** What stood there when the user began to write. */
  begunWith: string;
}

/** What this window has written, by field: an earlier run has nothing to say about these any more. */
const latest = new Map<string, LeftText | undefined>();
const saves = new Map<string, () => Promise<void>>();

/** Has it on the disk until it is kept without a text. */
export function keepText(fieldId: string, text: LeftText | undefined): void {
  if (!text && !latest.get(fieldId)) return;
  latest.set(fieldId, text);
  const save = saves.get(fieldId) ?? coalesceRuns(() => saveLatest(fieldId));
  saves.set(fieldId, save);
  void save();
}

async function saveLatest(fieldId: string): Promise<void> {
  const { typed: written = '', begunWith } = latest.get(fieldId) ?? {};
  try {
    await getp('unsent-texts').keepText(fieldId, { written, sent: '', begunWith });
  } catch (error) {
    log.errorRemoteNoPii('What is written is lost with the window', error);
  }
}

async function readLeftText(fieldId: string): Promise<LeftText | undefined> {
  if (latest.has(fieldId)) return undefined;
  try {
    const { written, begunWith = '' } = await getp('unsent-texts').readText(fieldId);
    return written && !latest.has(fieldId) ? { typed: written, begunWith } : undefined;
  } catch (error) {
    log.errorRemoteNoPii('What was written before could not be read', error);
    return undefined;
  }
}

/**
 * Has what is being written in a field outlast a crash, as long as the field is there.
 *
 * @param text undefined until the user has changed something.
 * @param takeLeft gets what an earlier run of the application has left there.
 */
export function useKeepText(
  fieldId: string | undefined,
  text: LeftText | undefined,
  takeLeft: (left: LeftText) => void,
): void {
  const take = useStableCallback(takeLeft);
  useEffect(() => {
    if (fieldId === undefined) return undefined;
    void readLeftText(fieldId).then((left) => left && take(left));
    return () => keepText(fieldId, undefined);
  }, [fieldId, take]);
  useEffect(() => {
    if (fieldId !== undefined && text) keepText(fieldId, text);
  }, [fieldId, text]);
}

/**
 * Opens a field again in which an earlier run of the application was ended.
 *
 * @param fieldId undefined for who may not write there.
 * @param stored what stands there now, unless the field joins what several people write. When somebody has
 * changed it since, the text is kept for copying: it would take the place of theirs.
 */
export function useReopenLeft(
  fieldId: string | undefined,
  open: () => void,
  stored?: string,
): void {
  const reopen = useStableCallback((id: string, left: LeftText) => {
    if (stored === undefined || stored === left.begunWith) return open();
    keepForCopying(left.typed);
    latest.set(id, left);
    keepText(id, undefined);
  });
  useEffect(() => {
    let isOver = false;
    if (fieldId !== undefined) {
      void readLeftText(fieldId).then((left) => left && !isOver && reopen(fieldId, left));
    }
    return () => {
      isOver = true;
    };
  }, [fieldId, reopen]);
}
