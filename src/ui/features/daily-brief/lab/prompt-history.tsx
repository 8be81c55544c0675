/*
 * Shows the earlier overrides of one prompt behind a toggle. Opening it mounts the list, whose
 * hook supplies the entries with their loading and error states, and each entry becomes a copyable
 * text. Closing it unmounts the list.
 */
import { useState } from 'react';
import { Button } from '#ui/design/button/button.tsx';
import { CopyableText, copyForDeveloper } from './copyable-text.tsx';
import * as styles from './lab.css.ts';
import { usePromptOverrideHistory } from './server-prompts.ts';

/** What a prompt has been told before, for who wants to know. */
export function PromptHistoryToggle({ promptId }: { promptId: string | undefined }) {
  const [isOpen, setIsOpen] = useState(false);
  if (!promptId) return null;
  // The element with this id is rendered even while closed, so that `aria-controls` always points
  // to something that exists.
  const listId = `prompt-history-${promptId}`;
  return (
    <>
      <div>
        <Button
          variant="borderless"
          size="small"
          aria-expanded={isOpen}
          aria-controls={listId}
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen ? 'Hide override history' : 'Show override history'}
        </Button>
      </div>
      <div id={listId}>{isOpen && <PromptHistoryList promptId={promptId} />}</div>
    </>
  );
}

function PromptHistoryList({ promptId }: { promptId: string }) {
  const { data, isLoading, isFetching, error, refresh } = usePromptOverrideHistory(promptId);
  if (isLoading) return <p>Loading override history...</p>;
  // An error takes precedence over entries that may have been loaded before, so a failed refresh
  // replaces the list with the message and a retry button.
  if (error) {
    return (
      <div role="alert">
        <p className={styles.error}>{`Failed to load override history: ${error.message}`}</p>
        <Button size="small" variant="opacity" onClick={() => void refresh()}>
          Retry
        </Button>
      </div>
    );
  }
  // Missing data counts as an empty history. `isFetching` disables the refresh button while the
  // list stays visible.
  const entries = data?.entries ?? [];
  return (
    <>
      {entries.length === 0 && <p>No override history for this prompt yet.</p>}
      <Button size="small" variant="opacity" disabled={isFetching} onClick={() => void refresh()}>
        {isFetching ? 'Refreshing...' : 'Refresh'}
      </Button>
      {entries.map((entry, place) => (
        <PromptHistoryEntry key={entry.batch_id ?? place} entry={entry} />
      ))}
    </>
  );
}

/**
 * Derived from the hook's result, so that it follows the type of the entries without a second
 * declaration.
 */
type Entry = NonNullable<ReturnType<typeof usePromptOverrideHistory>['data']>['entries'][number];

function PromptHistoryEntry({ entry }: { entry: Entry }) {
  // A missing time becomes 0, which the label below reports as unknown instead of showing the
  // start of 1970.
  const { created_at_ms: time = 0, created_via: via, batch_id: batch, override_text } = entry;
  // Absent parts add nothing. An entry with just the batch "b7" reads "(unknown time) (batch b7)".
  // A `created_via` that isn't a string is shown as JSON.
  const label = [
    time > 0 ? new Date(time).toLocaleString() : '(unknown time)',
    via ? ` via ${typeof via === 'string' ? via : JSON.stringify(via)}` : '',
    batch ? ` (batch ${batch})` : '',
  ].join('');
  return (
    <CopyableText
      label={label}
      text={override_text ?? ''}
      onCopy={(text) => void copyForDeveloper(text)}
    />
  );
}
