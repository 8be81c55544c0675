import { changedFields } from '#runtime/changed-fields.ts';
import { mergeLines } from '#runtime/text/merge-lines.ts';
import type { WorkflowAgentFormValues } from './form-values.ts';

/**
 * What the user has changed in the form, together with what has been published on another machine meanwhile. Texts
 * that both have changed are joined by their lines; of other settings the user's choice counts.
 *
 * @param loaded the form as it was when the user began.
 */
export function joinFormValues(
  loaded: WorkflowAgentFormValues,
  own: WorkflowAgentFormValues,
  published: WorkflowAgentFormValues,
): WorkflowAgentFormValues {
  const joined = { ...published, ...changedFields(loaded, own) };
  const gone = loaded.sources.filter((id) => !own.sources.includes(id));
  const kept = published.sources.filter((id) => !gone.includes(id));
  const added = own.sources.filter((id) => !loaded.sources.includes(id) && !kept.includes(id));
  return {
    ...joined,
    prompt: joinTexts(loaded.prompt, own.prompt, published.prompt),
    greeting: joinTexts(loaded.greeting, own.greeting, published.greeting),
    sources: [...kept, ...added],
  };
}

function joinTexts(loaded: string, own: string, published: string): string {
  if (published === loaded || published === own) return own;
  if (own === loaded) return published;
  const merged = mergeLines(loaded, own, published).split('\n');
  // Of a line that both have changed, only one's words would be left.
  const known = new Set([...loaded.split('\n'), ...merged]);
  const lost = published.split('\n').filter((line) => !known.has(line));
  return [...merged, ...lost].join('\n');
}
