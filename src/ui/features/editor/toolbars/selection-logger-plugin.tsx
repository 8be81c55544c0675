/*
 * Listens for selection changes in the surrounding Lexical editor and logs a selected passage of
 * at least 25 characters one second after it was selected, unless another long enough passage
 * takes its place first. It renders nothing, and the timer and the listener both go when the
 * component unmounts.
 */
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import {
  $getSelection,
  $isRangeSelection,
  COMMAND_PRIORITY_LOW,
  SELECTION_CHANGE_COMMAND,
} from 'lexical';
import { useEffect } from 'react';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';

/** Characters. Less is selected by chance. */
const leastLength = 25;
/** Milliseconds. */
const quietMs = 1000;

/** Tells which passages the user looks at closely. */
export function ComposeSelectionLoggerPlugin({
  logComposeEvent,
}: {
  logComposeEvent: LogComposeEvent;
}) {
  const [editor] = useLexicalComposerContext();
  useEffect(() => {
    let last = '';
    let timer: ReturnType<typeof setTimeout> | undefined;
    const unregister = editor.registerCommand(
      SELECTION_CHANGE_COMMAND,
      () => {
        const selection = $getSelection();
        const text = $isRangeSelection(selection) ? selection.getTextContent() : '';
        // A selection that is short or the same as the last one leaves a running timer alone.
        // Dragging from 30 to 40 characters restarts it, so only the 40 are logged.
        if (text.length < leastLength || text === last) return false;
        last = text;
        clearTimeout(timer);
        timer = setTimeout(
          () =>
            logComposeEvent({
              class: 'vesk_assist',
              action: 'select',
              object: 'text',
              properties: { queryString: text },
            }),
          quietMs,
        );
        // False lets the command's other listeners run too.
        return false;
      },
      COMMAND_PRIORITY_LOW,
    );
    return () => {
      clearTimeout(timer);
      unregister();
    };
  }, [editor, logComposeEvent]);
  return null;
}
