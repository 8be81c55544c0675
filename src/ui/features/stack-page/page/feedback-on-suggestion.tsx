/*
 * Shows a feedback panel on a suggested stack and remembers its dismissal per share id, in
 * component state for the current page and in local storage for later visits.
 */
import { useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import { getStackShareId, isSuggestedStack } from '#stack-model/stack.ts';
import { StackFeedbackPanel } from '#ui/features/stack-sharing/entry.ts';
import * as styles from './stack-detail-page.css.ts';
import { useStackPage } from './stack-page-context.ts';

const log = tagged('StackPage');

const keyOf = (shareId: string) => `stackFeedbackDismissed:${shareId}`;

/** Asks about a stack that was made for the user, until they want to hear no more of it. */
export function FeedbackOnSuggestion() {
  const { stack } = useStackPage();
  const shareId = getStackShareId(stack);
  const [closedId, setClosedId] = useState<string>();
  // Without a share id nothing is shown: `closedId` starts undefined and so equals it.
  if (!stack || !isSuggestedStack(stack) || closedId === shareId || isDismissed(shareId)) {
    return null;
  }
  function dismiss() {
    if (!shareId) return;
    // Set before storing, so the panel closes even when storage throws. Keeping the id instead of
    // a flag lets another stack still ask.
    setClosedId(shareId);
    try {
      localStorage.setItem(keyOf(shareId), 'true');
    } catch (error) {
      log.errorLocal('Failed to save feedback panel dismissed state', error);
    }
  }
  return (
    <div className={styles.feedback}>
      <StackFeedbackPanel stack={stack} onClose={dismiss} />
    </div>
  );
}

function isDismissed(shareId: string | undefined): boolean {
  try {
    return shareId !== undefined && localStorage.getItem(keyOf(shareId)) !== null;
  } catch {
    // Unreadable storage counts as not dismissed.
    return false;
  }
}
