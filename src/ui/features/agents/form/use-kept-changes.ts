import { useMemo } from 'react';
import { record } from '#api/readers/fields.ts';
import { changedFields } from '#runtime/changed-fields.ts';
import { useKeptForm } from '#ui/thread/prompt/use-kept-form.ts';
import { emptyForm, type WorkflowAgentFormValues } from './form-values.ts';
import { joinFormValues } from './join-form-values.ts';

type Changes = Partial<WorkflowAgentFormValues>;

/**
 * Has the changes on the disk until the form is left.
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
  const filledIn = useMemo(
    () => (isNothing(changes) ? undefined : { ...changes, loaded }),
    [changes, loaded],
  );
  useKeptForm(fieldId, {
    filledIn,
    isReady: loaded !== undefined,
    onRestore(left) {
      const kept = joinChanges(left, loaded ?? emptyForm);
      onRestore(kept);
      return !isNothing(kept);
    },
  });
}

const isNothing = (changes: Changes) => Object.keys(changes).length === 0;

function joinChanges(left: unknown, loaded: WorkflowAgentFormValues): Changes {
  const before = { ...emptyForm, ...readValues(record(left)?.loaded) };
  return changedFields(loaded, joinFormValues(before, { ...before, ...readValues(left) }, loaded));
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
