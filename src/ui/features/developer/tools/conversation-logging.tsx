/*
 * Shows the switch for logging conversations and the rows logged so far, which can be downloaded
 * or cleared. One query reads the switch and the rows together, and each change is followed by a
 * refetch, so the screen shows what the service reports and not what a click assumed. Rows have no
 * known shape and are checked one by one, so an unreadable row shows an error in its own place and
 * leaves the others alone.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { formatTimeAgo } from '#i18n/time-text.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { CheckboxRow } from '#ui/features/settings/entry.ts';
import * as styles from '../developer.css.ts';

const conversations = getp('conversation');

/** Questions and answers of this machine, kept for developers who have asked for it. */
export function ConversationLoggingRows() {
  const { data, refetch } = useQuery({
    queryKey: ['conversation-logging'],
    // Both reads must succeed for the query to have data; before that, nothing is drawn.
    queryFn: async () => ({
      isEnabled: await conversations.getConversationLoggingEnabled(),
      rows: await conversations.getConversationLoggingRows(),
    }),
    staleTime: 0,
    // Chats belong in no further store.
    gcTime: 0,
  });
  const [isClearing, setIsClearing] = useState(false);
  if (!data) return null;
  const { isEnabled, rows } = data;

  const clear = async () => {
    // Disables the button until the rows have been read again, and the finally block frees it even
    // when clearing fails.
    setIsClearing(true);
    try {
      await conversations.clearConversationLoggingRows();
      await refetch();
    } finally {
      setIsClearing(false);
    }
  };
  return (
    <>
      <CheckboxRow
        label="Log conversations"
        checked={isEnabled}
        onChange={(isWanted) =>
          void conversations.setConversationLoggingEnabled(isWanted).then(() => refetch())
        }
      />
      <div className={styles.line}>
        <Text isBold>Conversation Logging</Text>
        <Text size="small" color="subtle" className={styles.grow}>
          {rows.length} rows
        </Text>
        <Button variant="opacity" size="small" onClick={() => download(rows)}>
          Download
        </Button>
        <Button
          variant="opacity"
          tone="destructive"
          size="small"
          disabled={isClearing}
          onClick={() => void clear()}
        >
          Clear
        </Button>
      </div>
      <ol className={styles.rows}>
        {rows.map((row, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: rows are only added
          <ConversationLoggingRowItem key={index} row={row} index={index} />
        ))}
      </ol>
    </>
  );
}

export function ConversationLoggingRowItem({ row, index }: { row: unknown; index: number }) {
  const entry = readRow(row);
  return (
    <li className={styles.line}>
      {entry ? (
        <>
          <Text size="small" color="subtle">
            {index + 1}
          </Text>
          <Text size="small" className={styles.grow}>
            {entry.question}
          </Text>
          <Text size="small" color="subtle">
            {formatTimeAgo(entry.answeredAt)}
          </Text>
        </>
      ) : (
        <Text size="small" color="error">
          Error parsing row
        </Text>
      )}
    </li>
  );
}

/** Undefined for what another version has written. */
function readRow(row: unknown): { question: string; answeredAt: number } | undefined {
  // Both records must be there, and the question must be a string, or the whole row counts as
  // unreadable.
  if (!isRecord(row) || !isRecord(row.params) || !isRecord(row.result)) return undefined;
  const { userMessage: question } = row.params;
  const { timestamp } = row.result;
  if (typeof question !== 'string') return undefined;
  // A timestamp that is absent or cannot be parsed becomes 0, as the NaN from Date.parse is falsy.
  // The question is then still shown, with its age counted from 1970.
  return { question, answeredAt: typeof timestamp === 'string' ? Date.parse(timestamp) || 0 : 0 };
}

function download(rows: readonly unknown[]): void {
  // Takes the rows as they were received, including those that the list cannot read.
  const file = new Blob([JSON.stringify(rows, undefined, 2)], { type: 'application/json' });
  const link = document.createElement('a');
  link.href = URL.createObjectURL(file);
  link.download = 'conversation-logging.json';
  // The click must come before the URL is revoked, or the link would lead nowhere. Revoking it
  // afterwards lets the browser release the blob.
  link.click();
  URL.revokeObjectURL(link.href);
}
