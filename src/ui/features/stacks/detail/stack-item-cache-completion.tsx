/*
 * Watches the cached detail of one stack and calls `completeStackItems` when `completionTriggerOf`
 * finds something to complete. The work runs against the shared `stackDetails`, so this component
 * holds no items and draws only a spinner, and only during a progressive load. An effect starts
 * one run per trigger, and its cleanup cuts that run off from the spinner and from the failure
 * memory.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { completionTriggerOf } from '#stack-model/detail/detail-entry.ts';
import { Box } from '#ui/design/layout/box.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { completeStackItems } from './complete-items.ts';
import { stackDetails } from './stack-details.ts';
import { useStackDetail } from './use-stack-detail.ts';

export interface StackItemCacheCompletionProps {
  /** The share id of the stack. */
  stackSharingId: string;
}

/** Loads the items of a stack that aren't there yet, and all of them anew after certain edits. */
export function StackItemCacheCompletion({ stackSharingId }: StackItemCacheCompletionProps) {
  const { t } = useTranslation();
  // `useStackDetail` hands back the same object while the trigger is deeply equal, so other
  // changes of the stack don't restart the effect.
  const trigger = useStackDetail(stackSharingId, completionTriggerOf);
  const [isLoadingMore, setIsLoadingMore] = useState(false);
  /** What has failed isn't tried again before there is something new to try. */
  const failed = useRef('');

  useEffect(() => {
    // With no trigger left the remembered failure is dropped, so the same key may be tried again
    // if it comes back later.
    if (!trigger) {
      failed.current = '';
      return;
    }
    // The ref outlives a change of the prop, so the share id has to be part of the key.
    const key = `${stackSharingId} ${trigger.key}`;
    if (failed.current === key) return;
    // The cleanup doesn't cancel the request. This flag keeps a late end of an old run from
    // storing its key, showing a snackbar or hiding the spinner of the run that followed.
    let isCurrent = true;
    setIsLoadingMore(trigger.mode === 'progressive');
    completeStackItems(
      stackDetails,
      stackSharingId,
      trigger.mode === 'progressive'
        ? { mode: 'progressive' }
        : { mode: 'invalidated', revision: trigger.revision, publicationMode },
    )
      .then(
        () => {
          if (isCurrent) failed.current = '';
        },
        (error: unknown) => {
          if (!isCurrent) return;
          failed.current = key;
          const message = 'Failed to complete Stack Detail item cache';
          reportLogOnlyError(ensureErrorObject(error), message);
          showSnackbar({ title: t('something_went_wrong') });
        },
      )
      .finally(() => {
        if (isCurrent) setIsLoadingMore(false);
      });
    return () => {
      isCurrent = false;
      setIsLoadingMore(false);
    };
  }, [trigger, stackSharingId, t]);

  if (!isLoadingMore) return null;
  return (
    <Box
      data-testid="stack-detail-item-cache-completion-spinner"
      display="flex"
      justifyContent="center"
      paddingY="16"
    >
      <Spinner size="small" aria-valuetext={t('loading')} />
    </Box>
  );
}

/** The user may have changed the stack since. */
const publicationMode = 'preserve-current-stack';
