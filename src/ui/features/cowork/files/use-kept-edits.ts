import { useEffect, useRef } from 'react';
import { listOf, record, text } from '#api/readers/fields.ts';
import { getp } from '#mesh/services.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';

const log = tagged('cowork-page');

/** What the user has made of a file and not saved. */
export interface KeptEdits {
  /** The revision that they began with. */
  revision: string;
  written: string;
  /** Texts that were sent without an answer. */
  unconfirmed: readonly string[];
}

interface EditedFile {
  id: string;
  path: string;
}

/**
 * Has edits on the disk until they are saved or given up, so that they outlast a crash, also when the file is
 * moved meanwhile.
 *
 * @param id of the file; undefined while it isn't read.
 * @param edits undefined while there are none.
 * @param onRestore gets those that an earlier run of the application has left, unless there are others by then.
 */
export function useKeptEdits(
  id: string | undefined,
  path: string,
  edits: KeptEdits | undefined,
  onRestore: (edits: KeptEdits) => void,
): void {
  const restore = useStableCallback(onRestore);
  const latest = useRef(edits);
  const keep = useRef<() => void>(undefined);
  useEffect(() => {
    if (id === undefined) return undefined;
    let isOver = false;
    const file = { id, path };
    let fieldId = fieldOf(id);
    const reading = findEdits(file).then((found) => {
      fieldId = found?.fieldId ?? fieldId;
      return found?.edits;
    });
    keep.current = coalesceRuns(async () => {
      try {
        await reading;
        await writeEdits(fieldId, file, latest.current);
      } catch (error) {
        log.errorRemoteNoPii('Edits are lost with the window', error);
      }
    });
    reading.then(
      (kept) => kept && !isOver && !latest.current && restore(kept),
      (error: unknown) => log.errorRemoteNoPii('Kept edits could not be read', error),
    );
    return () => {
      isOver = true;
      // Whoever leaves edits has been asked.
      if (latest.current) writeEdits(fieldId, file, undefined).catch(() => {});
      latest.current = undefined;
    };
  }, [id, path, restore]);

  const { revision, written, unconfirmed } = edits ?? {};
  useEffect(() => {
    const next =
      revision !== undefined && written !== undefined && unconfirmed
        ? { revision, written, unconfirmed }
        : undefined;
    // What an earlier run has left isn't read yet.
    if (!next && !latest.current) return;
    latest.current = next;
    keep.current?.();
  }, [revision, written, unconfirmed]);
}

const beginning = 'cowork-file:';
const fieldOf = (id: string) => beginning + id;

async function findEdits({ id, path }: EditedFile) {
  const all = (await getp('unsent-texts').findTexts(beginning)).flatMap(
    (it) => readEdits(it) ?? [],
  );
  const own = all.find((it) => it.id === id || it.fieldId === fieldOf(id));
  if (own) return own;
  // Somebody may have put another file in the place of the one that was edited.
  const former = all.find((it) => it.path === path);
  const isElsewhere =
    former?.id &&
    (await getp('cowork-agent')
      .fileGetMetadata(former.id)
      .catch(() => undefined));
  return isElsewhere ? undefined : former;
}

function readEdits({ fieldId, written: kept }: { fieldId: string; written: string }) {
  if (!kept) return undefined;
  const fields = record(JSON.parse(kept));
  const [revision, written] = [text(fields?.revision), text(fields?.written)];
  if (revision === undefined || written === undefined) return undefined;
  // Earlier versions named the field after the path.
  const path = text(fields?.path) ?? fieldId.slice(beginning.length);
  const unconfirmed = listOf(text)(fields?.unconfirmed) ?? [];
  return { fieldId, id: text(fields?.id), path, edits: { revision, written, unconfirmed } };
}

function writeEdits(
  fieldId: string,
  file: EditedFile,
  edits: KeptEdits | undefined,
): Promise<void> {
  const written = edits ? JSON.stringify({ ...file, ...edits }) : '';
  return getp('unsent-texts').keepText(fieldId, { written, sent: '' });
}
