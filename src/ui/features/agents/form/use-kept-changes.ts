import { useEffect, useRef } from 'react';
import { record } from '#api/readers/fields.ts';
import { getp } from '#mesh/services.ts';
import { coalesceRuns } from '#runtime/coalesce-runs.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { emptyForm, type WorkflowAgentFormValues } from './form-values.ts';

const log = tagged('workflow-agent-form');

type Changes = Partial<WorkflowAgentFormValues>;

/**
 * Has what was filled in on the disk until the form is left, so that it outlasts a crash.
 *
 * @param fieldId undefined for a form that isn't kept.
 * @param onRestore gets what an earlier run of the application has left.
 */
export function useKeptChanges(
  fieldId: string | undefined,
  changes: Changes,
  onRestore: (kept: Changes) => void,
): void {
  const restore = useStableCallback(onRestore);
  const latest = useRef(changes);
  const keep = useRef<() => void>(undefined);
  useEffect(() => {
    if (fieldId === undefined) return undefined;
    let isOver = false;
    const reading = readChanges(fieldId);
    const save = coalesceRuns(async () => {
      try {
        // Before that, it would take the place of what is there.
        await reading;
        const written = isOver ? '' : JSON.stringify(latest.current);
        await getp('unsent-texts').keepText(fieldId, { written, sent: '' });
      } catch (error) {
        log.errorRemoteNoPii('What is filled in is lost with the window', error);
      }
    });
    keep.current = () => void save();
    reading.then(
      (kept) => kept && !isOver && restore(kept),
      (error: unknown) => log.errorRemoteNoPii('What was filled in could not be read', error),
    );
    return () => {
      isOver = true;
      // Whoever leaves the form has published it, or was asked.
      if (Object.keys(latest.current).length > 0) void save();
    };
  }, [fieldId, restore]);
  useEffect(() => {
    latest.current = changes;
    if (Object.keys(changes).length > 0) keep.current?.();
  }, [changes]);
}

/** Another version may have written it: only what fits into the form comes back. */
async function readChanges(fieldId: string): Promise<Changes | undefined> {
  const { written } = await getp('unsent-texts').readText(fieldId);
  if (!written) return undefined;
  const kept = Object.entries(record(JSON.parse(written)) ?? {}).filter(([name, value]) => {
    const blank: unknown = Reflect.get(emptyForm, name);
    if (!Array.isArray(blank)) return typeof value === typeof blank;
    return Array.isArray(value) && value.every((part) => typeof part === 'string');
  });
  return Object.fromEntries(kept);
}
