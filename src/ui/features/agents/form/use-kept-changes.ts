import { useEffect, useRef } from 'react';
import { record } from '#api/readers/fields.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import { emptyForm, type WorkflowAgentFormValues } from './form-values.ts';
import { changesOf, joinFormValues } from './join-form-values.ts';

type Changes = Partial<WorkflowAgentFormValues>;

/**
 * Has what was filled in on the disk until the form is left, so that it outlasts a crash.
 *
 * @param loaded the form without the changes; undefined until it is known.
 * @param onRestore gets what an earlier run of the application has left, joined with what was published since.
 */
export function useKeptChanges(
  fieldId: string,
  loaded: WorkflowAgentFormValues | undefined,
  changes: Changes,
  onRestore: (kept: Changes) => void,
): void {
  const restore = useStableCallback((left: unknown) => {
    if (loaded) onRestore(joinChanges(left, loaded));
  });
  const work = useRef<KeptWork>(undefined);
  const latest = useRef(changes);
  const isLoaded = loaded !== undefined;
  useEffect(() => {
    if (!isLoaded) return undefined;
    let isOver = false;
    const kept = new KeptWork(fieldId);
    work.current = kept;
    void kept.left.then((left) => left && !isOver && restore(left));
    return () => {
      isOver = true;
      // Whoever leaves the form has published it, or was asked.
      if (Object.keys(latest.current).length > 0) kept.forget();
    };
  }, [fieldId, isLoaded, restore]);
  useEffect(() => {
    latest.current = changes;
    if (Object.keys(changes).length > 0) work.current?.keep({ ...changes, loaded });
  }, [changes, loaded]);
}

function joinChanges(left: unknown, loaded: WorkflowAgentFormValues): Changes {
  const before = { ...emptyForm, ...readValues(record(left)?.loaded) };
  return changesOf(loaded, joinFormValues(before, { ...before, ...readValues(left) }, loaded));
}

/** Another version may have written it: only what fits into the form comes back. */
function readValues(left: unknown): Changes {
  const kept = Object.entries(record(left) ?? {}).filter(([name, value]) => {
    const blank: unknown = Reflect.get(emptyForm, name);
    if (!Array.isArray(blank)) return typeof value === typeof blank;
    return Array.isArray(value) && value.every((part) => typeof part === 'string');
  });
  return Object.fromEntries(kept);
}
