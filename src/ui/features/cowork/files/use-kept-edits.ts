import { useEffect, useRef } from 'react';
import { record, text } from '#api/readers/fields.ts';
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
}

/**
 * Has edits on the disk until they are saved or given up, so that they outlast a crash.
 *
 * @param path undefined while the file isn't read.
 * @param edits undefined while there are none.
 * @param onRestore gets those that an earlier run of the application has left, unless there are others by then.
 */
export function useKeptEdits(
  path: string | undefined,
  edits: KeptEdits | undefined,
  onRestore: (edits: KeptEdits) => void,
): void {
  const restore = useStableCallback(onRestore);
  const latest = useRef(edits);
  const keep = useRef<() => void>(undefined);
  useEffect(() => {
    if (path === undefined) return undefined;
    let isOver = false;
    const reading = readEdits(path);
    keep.current = coalesceRuns(async () => {
      try {
        await reading;
        await writeEdits(path, latest.current);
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
      if (latest.current) writeEdits(path, undefined).catch(() => {});
      latest.current = undefined;
    };
  }, [path, restore]);

  const { revision, written } = edits ?? {};
  useEffect(() => {
    const next =
      revision !== undefined && written !== undefined ? { revision, written } : undefined;
    // What an earlier run has left isn't read yet.
    if (!next && !latest.current) return;
    latest.current = next;
    keep.current?.();
  }, [revision, written]);
}

const fieldOf = (path: string) => `cowork-file:${path}`;

async function readEdits(path: string): Promise<KeptEdits | undefined> {
  const kept = await getp('unsent-texts').readText(fieldOf(path));
  if (!kept.written) return undefined;
  const fields = record(JSON.parse(kept.written));
  const [revision, written] = [text(fields?.revision), text(fields?.written)];
  return revision !== undefined && written !== undefined ? { revision, written } : undefined;
}

function writeEdits(path: string, edits: KeptEdits | undefined): Promise<void> {
  const written = edits ? JSON.stringify(edits) : '';
  return getp('unsent-texts').keepText(fieldOf(path), { written, sent: '' });
}
