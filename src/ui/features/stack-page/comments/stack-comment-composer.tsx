import { useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { getDisplayName } from '#runtime/text/person-name.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { Button } from '#ui/design/button/button.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';
import { putBack, unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { useTypedText } from '#ui/thread/prompt/use-typed-text.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './comments.css.ts';
import { useCommentEdits } from './use-comment-edits.tsx';
import { commentsOf } from './use-comment-threads.ts';

/** UTF-16 code units. */
export const longestComment = 4000;

export interface StackCommentComposerProps {
  itemId: string;
  threadId: string | undefined;
  /** Who loses the right while writing can still copy the text. */
  mayComment: boolean;
  /** What was written can still be copied, but nobody would see it there. */
  isItemGone: boolean;
}

/** Where the user writes a comment on an item. What they have begun stays until it is sent or cancelled. */
export function StackCommentComposer({
  itemId,
  threadId,
  mayComment,
  isItemGone,
}: StackCommentComposerProps) {
  const { t } = useTranslation();
  const { add } = useCommentEdits();
  const account = useAccount();
  const { shareId } = useStackPage();
  const fieldId = stackFieldId(shareId, `comment ${itemId}`);
  const [text, setText] = useTypedText(unsentTextAtom(fieldId));
  const field = useMemo(
    () => keepUnsentText(fieldId, (sent) => hasComment(shareId, itemId, sent.trim())),
    [fieldId, shareId, itemId],
  );
  const [isPosting, setIsPosting] = useState(false);
  const fieldRef = useRef<HTMLTextAreaElement>(null);
  // Whoever comes back to a text goes on after it.
  useLayoutEffect(() => {
    const end = fieldRef.current?.value.length ?? 0;
    fieldRef.current?.setSelectionRange(end, end);
  }, []);
  const typed = text.trim();
  const isTaken = mayComment && !isItemGone;

  async function post() {
    if (!typed || isPosting || !isTaken) return;
    setIsPosting(true);
    // What is typed from now on belongs to the next comment.
    setText('');
    const isAdded = await field.whileSending(text, () => add(itemId, typed, threadId));
    if (!isAdded) putBack(text, setText);
    setIsPosting(false);
  }

  /** The buttons go with the text: the keyboard would be nowhere. */
  const returnToField = () => fieldRef.current?.focus();

  if (!mayComment && !typed) return null;
  return (
    <div className={styles.composer}>
      <div className={styles.composerField}>
        <span className={styles.composerAvatar} aria-hidden="true">
          <PersonAvatar
            size="small"
            hasNoOutline
            person={{
              displayName: account && getDisplayName(account),
              email: account?.email,
              profilePhotoUrl: account?.profile_photo_url,
            }}
          />
        </span>
        <TextArea
          ref={fieldRef}
          autoFocus
          aria-label={t('stack_item_comment_placeholder')}
          placeholder={t('stack_item_comment_placeholder')}
          maxLength={longestComment}
          maxRows={8}
          value={text}
          onChange={({ currentTarget }) => setText(currentTarget.value)}
          onKeyDown={(event) => {
            if (event.nativeEvent.isComposing || event.key !== 'Enter' || event.shiftKey) return;
            event.preventDefault();
            void post();
          }}
        />
      </div>
      {typed && (
        <div className={styles.composerFoot}>
          <Button
            variant="borderless"
            disabled={isPosting}
            onClick={() => {
              returnToField();
              setText('');
            }}
          >
            {t('cancel')}
          </Button>
          <Button
            variant="primary"
            disabled={!isTaken}
            isLoading={isPosting}
            onClick={() => {
              returnToField();
              void post();
            }}
          >
            {t('stack_item_comment_post')}
          </Button>
        </div>
      )}
    </div>
  );
}

/** Whether the service has the comment, be it that it still waits for the cloud. */
async function hasComment(shareId: string, itemId: string, content: string): Promise<boolean> {
  const { threads } = await getp('comments2').listStackThreads(shareId);
  const ofItem = threads?.filter(({ stack_item_id }) => stack_item_id === itemId) ?? [];
  return ofItem.some((thread) => commentsOf(thread).some((one) => one.content === content));
}
