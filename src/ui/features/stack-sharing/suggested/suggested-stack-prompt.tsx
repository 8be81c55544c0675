import { useState } from 'react';
import { useNavigate } from 'react-router';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { useStacksListReturnPath, useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { SuggestedStackDismissModal } from './suggested-stack-dismiss-modal.tsx';
import * as styles from './suggested-stack-prompt.css.ts';
import { useArchiveSuggestedStack, usePromoteSuggestedStack } from './use-suggested-stack.ts';

/** On the page of a stack that was only suggested: whether the user wants to keep it. */
export function SuggestedStackPrompt({ stack }: { stack: Stack }) {
  const { t } = useTranslation();
  const navigate = useNavigate();
  const returnPath = useStacksListReturnPath();
  const promotion = usePromoteSuggestedStack(stack);
  const archive = useArchiveSuggestedStack(stack, useStacksV2Apis(), 'stack_details_page');
  const [isAsking, setIsAsking] = useState(false);
  const isShown = useIsShown();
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
            // Whoever has left the page meanwhile stays where they are.
            if (!(await archive(reason)) || !isShown.current) return;
            setIsAsking(false);
            if (returnPath) void navigate(returnPath);
          }}
        />
      )}
    </span>
  );
}
SuggestedStackPrompt.displayName = 'SuggestedStackPrompt';
