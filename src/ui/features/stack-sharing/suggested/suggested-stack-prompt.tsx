/*
 * Asks whether a suggested stack should stay, and carries out the answer. Keeping runs the
 * promotion mutation at once, and its pending state swaps both buttons for a spinner. Removing
 * first opens a modal that collects a reason, which is then handed to the archive function. The
 * page hears of a removal only after the archive call has answered true.
 */
import { useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { SuggestedStackDismissModal } from './suggested-stack-dismiss-modal.tsx';
import * as styles from './suggested-stack-prompt.css.ts';
import { useArchiveSuggestedStack, usePromoteSuggestedStack } from './use-suggested-stack.ts';

export interface SuggestedStackPromptProps {
  stack: Stack;
  /** The stack is put away. The page may have heard of it before, and show the prompt no longer. */
  onDismissed: () => void;
}

/** On the page of a stack that was only suggested: whether the user wants to keep it. */
export function SuggestedStackPrompt({ stack, onDismissed }: SuggestedStackPromptProps) {
  const { t } = useTranslation();
  const promotion = usePromoteSuggestedStack(stack);
  const archive = useArchiveSuggestedStack(stack, useStacksV2Apis(), 'stack_details_page');
  // Opens the modal only. Nothing is archived until a reason comes back from it.
  const [isAsking, setIsAsking] = useState(false);
  return (
    <span className={styles.prompt}>
      <Text color="subtle">{t('is_this_stack_helpful')}</Text>
      {promotion.isPending ? (
        <Spinner size="small" aria-valuetext={t('loading')} />
      ) : (
        <>
          <Button variant="transparent" onClick={() => setIsAsking(true)}>
            {t('suggested_stack_remove')}
          </Button>
          <Button
            variant="primary"
            disabled={!stack.namespace_id}
            onClick={() => promotion.mutate()}
          >
            {t('suggested_stack_keep')}
          </Button>
        </>
      )}
      {isAsking && (
        <SuggestedStackDismissModal
          onClose={() => setIsAsking(false)}
          onDismiss={async (reason) => {
            // On false the modal stays open, so the user can try again or close it, and
            // onDismissed is not called.
            if (!(await archive(reason))) return;
            setIsAsking(false);
            onDismissed();
          }}
        />
      )}
    </span>
  );
}
SuggestedStackPrompt.displayName = 'SuggestedStackPrompt';
