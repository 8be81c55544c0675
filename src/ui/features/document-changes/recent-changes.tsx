/*
 * Fills the popover of the badge: the summary as it grows, errors, and the buttons to mark it as
 * seen, try again or vote. `useDocumentChangeSummary` holds the state and talks to the service,
 * while the component maps that state to what is visible. The summary is asked for on mount, so
 * mounting is what starts the work. The caller learns of the outcome through `onSeen`, and of
 * votes through `onReview`.
 */
import { useEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { SummaryVote } from '#services/document-tracking/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ThumbsDown, ThumbsUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { MarkdownResponse } from '#ui/features/answers/entry.ts';
import * as styles from './document-changes.css.ts';
import { useDocumentChangeSummary } from './use-document-change-summary.ts';

export interface RecentChangesProps {
  documentKey: string;
  /**
   * Called only after the service has stored that the changes were seen.
   */
  onSeen: () => void;
  /**
   * Called at the press, before the vote is stored, so also for votes that then fail.
   */
  onReview: (vote: SummaryVote) => void;
}

/**
 * The vote for the service, its icon, and the key of its label. `as const` keeps the votes as
 * literal types, which `review` needs.
 */
const votes = [
  ['up', ThumbsUp, 'thumbs_up'],
  ['down', ThumbsDown, 'thumbs_down'],
] as const;

/** What has changed in a document. The user can say whether that was of use, and that they know now. */
export function RecentChanges({ documentKey, onSeen, onReview }: RecentChangesProps) {
  const { t } = useTranslation();
  // Kept whole beside the destructured parts, because the local `markAsSeen` has the same name as
  // the hook's.
  const changes = useDocumentChangeSummary(documentKey);
  const { summary, isLoading, isStreaming, error, reviewVote, requestSummary } = changes;
  const seenRef = useRef<HTMLElement>(null);
  // A ref, not state: a second press before the next render would still read the old state and
  // send the request twice.
  const isMarking = useRef(false);
  // `requestSummary` stays the same function for the same document, so renders during the stream
  // don't ask again. `void` keeps the promise from React, which would take a returned value for a
  // cleanup.
  useEffect(() => void requestSummary(), [requestSummary]);

  async function markAsSeen() {
    if (isMarking.current) return;
    isMarking.current = true;
    // The hook answers false instead of throwing when storing fails. The popover then stays open
    // with its error, and the flag is released for another try.
    if (await changes.markAsSeen()) onSeen();
    isMarking.current = false;
  }

  async function review(vote: SummaryVote) {
    // Comes before the wait: the popover could close meanwhile, and the analytics forget the
    // opened versions then.
    onReview(vote);
    try {
      await changes.markSummaryReviewed(vote);
      // The pressed state of the button isn't set here; it follows `reviewVote`, which the hook
      // changes only after the vote is stored.
      showSnackbar({ title: t('document_versions_review_thank_you') });
    } catch {
      showSnackbar({ title: t('something_went_wrong') });
    }
  }

  return (
    <>
      <Title tagName="h3" size="small" weightVariant="emphasized">
        {t('document_versions_popover_title')}
      </Title>
      <Popover.Body className={styles.changes} aria-live="polite" aria-busy={isStreaming}>
        {isLoading && <ShimmerText size="small">{t('document_versions_summarizing')}</ShimmerText>}
        {summary && <MarkdownResponse text={summary} />}
        {error && (
          <Text tagName="p" size="small" color="subtle">
            {t(
              error === 'summary'
                ? 'document_versions_summary_error'
                : 'document_versions_mark_as_seen_error',
            )}
          </Text>
        )}
      </Popover.Body>
      <div className={styles.buttons}>
        <Button ref={seenRef} variant="opacity" size="small" onClick={markAsSeen}>
          {t('document_versions_mark_as_seen')}
        </Button>
        {error === 'summary' && (
          <Button
            variant="borderless"
            size="small"
            onClick={() => {
              // The keyboard would be lost with this button.
              seenRef.current?.focus();
              // Clears the error at once, which removes this button; hence the focus has to move
              // first.
              void requestSummary();
            }}
          >
            {t('try_again')}
          </Button>
        )}
        <span className={styles.spring} />
        {summary &&
          !isStreaming &&
          votes.map(([vote, icon, label]) => (
            <IconButton
              key={vote}
              variant="borderless"
              size="small"
              aria-label={t(label)}
              aria-pressed={reviewVote === vote}
              onClick={() => void review(vote)}
            >
              <UIIcon src={icon} size="small" />
            </IconButton>
          ))}
      </div>
    </>
  );
}
