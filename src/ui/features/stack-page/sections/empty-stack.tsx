import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackPromptField, stackPromptAtom } from '#ui/features/stack-adding/entry.ts';
import { useItemCount } from '#ui/features/stacks/entry.ts';
import { useNoteWriting } from '../editing/open-texts.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './empty-stack.css.ts';

/**
 * In a stack without anything: what it is for, and a way to have it filled. When something comes into the stack
 * meanwhile, what the user has begun to write stays until it is sent or taken away.
 */
export function EmptyStack({ isEmpty }: { isEmpty: boolean }) {
  const { t } = useTranslation();
  const { shareId, stack, edited } = useStackPage();
  const id = getStackShareId(stack) || shareId;
  const isWriting = useAtomValue(stackPromptAtom(id)).trim() !== '';
  const [hasFocus, setHasFocus] = useState(false);
  const { mutationRequestId: requestId } = edited;
  const namespaceId = stack?.namespace_id;
  // Links that were added meanwhile show only on the stack's own page.
  const isStillEmpty = useItemCount(stack ?? {}) === 0;
  const into = namespaceId
    ? ({ type: 'nsId', id: namespaceId } as const)
    : // The cloud may still be making it.
      stack && requestId && ({ type: 'requestId', id: requestId } as const);
  if (!isEmpty && !isWriting && !hasFocus) return null;
  return (
    <div className={styles.place}>
      {isEmpty && <UIIcon src={Link} width={22} height={22} />}
      {isEmpty && <p className={styles.text}>{t('add_a_new_stack_tutorial_text')}</p>}
      <StackPromptField
        into={into || undefined}
        shareId={id}
        onFocusChange={setHasFocus}
        hasDescription={Boolean(stack?.stack_data?.description)}
      />
      {isWriting && isStillEmpty && <Writing />}
    </div>
  );
}

/** A new stack gets a page of its own once it has a name: that waits until the text is sent. */
function Writing() {
  useNoteWriting();
  return null;
}
