/*
 * Shows one comment as a card and swaps its text for an input while it is edited. A comment
 * without an id is a draft, and its card starts with the input open. Submitted text goes through
 * `change`, either to the `only` object of an item that may have a single comment or to the edit
 * call of `useCommentEdits`, and the boolean that comes back decides whether the input closes.
 * Deleting asks first, in a dialog that a failed attempt leaves open.
 */
import { useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { StackCommentRecord } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackFieldId } from '#stack-model/stack-field.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Edit, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { formatTimeAgo, PersonAvatar } from '#ui/features/results/entry.ts';
import { InlineEditInput } from '../editing/inline-edit-input.tsx';
import { useReopenLeft } from '../editing/left-texts.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './comments.css.ts';
import { longestComment } from './stack-comment-composer.tsx';
import { useCommentEdits } from './use-comment-edits.tsx';
import type { useStackItemComment } from './use-stack-item-comment.ts';

export interface StackCommentCardProps {
  comment: StackCommentRecord;
  itemId: string;
  /**
   * Sets `data-is-unread` on the card. False is turned into undefined there, because React would
   * write a false data attribute as the string "false".
   */
  isUnread?: boolean;
  /** When it is the only one that its item may have. It can be a draft then. */
  only?: ReturnType<typeof useStackItemComment>;
}

/** What somebody has written about an item. */
export function StackCommentCard({
  comment,
  itemId,
  isUnread = false,
  only,
}: StackCommentCardProps) {
  const { t } = useTranslation();
  const { shareId, mayEdit } = useStackPage();
  const { edit, remove, save } = useCommentEdits();
  const { id, content = '', author, created_ms, permissions } = comment;
  // The initial value counts at mount only. A card reused for another comment would keep its old
  // state, so callers key their cards by the comment's id.
  const [isEditing, setIsEditing] = useState(!id);
  const editRef = useRef<HTMLButtonElement>(null);
  const name = author?.display_name ?? '';
  // A draft has no id yet, so its field is named after the item: "edited-comment c1" for the
  // stored comment c1, "edited-comment k1" for a draft on item k1.
  const fieldId = stackFieldId(shareId, `edited-comment ${id ?? itemId}`);
  // Missing permissions count as no permission.
  const mayChange = mayEdit && permissions?.can_edit === true;
  // No field id is passed for a draft, whose input is open from the start, nor for a comment that
  // the user may not change.
  useReopenLeft(id && mayChange ? fieldId : undefined, () => setIsEditing(true), content);

  function endEditing(isByKey: boolean) {
    // The Edit button is rendered only while nothing is being edited. Without the synchronous
    // flush it would not be mounted yet on the next line, `editRef.current` would be null and the
    // keyboard focus would be lost. After a pointer action the focus is left where it is.
    flushSync(() => setIsEditing(false));
    if (isByKey) editRef.current?.focus();
  }

  async function change(typed: string): Promise<boolean> {
    // `save` passes no text on to `run`, so a failure here answers false and the input stays open.
    // The last argument picks the wording: added for a draft, updated for a stored comment.
    if (only) return save(() => only.onPostComment(typed, id), !id);
    // Without `only` there is nobody to post a draft, so a comment without an id answers false and
    // its input stays open.
    return id !== undefined && edit(itemId, id, typed);
  }

  return (
    <article className={styles.card} data-is-unread={isUnread || undefined} aria-label={name}>
      <PersonAvatar
        size="small"
        hasNoOutline
        person={{
          displayName: name,
          email: author?.email,
          profilePhotoUrl: author?.profile_photo_url,
        }}
      />
      <div className={styles.cardBody}>
        <div className={styles.cardHead}>
          <b className={styles.author}>{name}</b>
          {created_ms && <span className={styles.time}>{formatTimeAgo(created_ms)}</span>}
          {!isEditing && id && mayEdit && (
            <span className={styles.cardTools}>
              {permissions?.can_edit && (
                <IconButton
                  ref={editRef}
                  variant="borderless"
                  size="small"
                  iconSize={14}
                  aria-label={t('edit')}
                  onClick={() => setIsEditing(true)}
                >
                  <UIIcon src={Edit} />
                </IconButton>
              )}
              {permissions?.can_delete && (
                <IconButton
                  variant="borderless"
                  size="small"
                  iconSize={14}
                  aria-label={t('delete')}
                  onClick={() =>
                    showModal((close) => (
                      <RemovalQuestion remove={() => remove(id)} onClose={close} />
                    ))
                  }
                >
                  <UIIcon src={Trash} />
                </IconButton>
              )}
            </span>
          )}
        </div>
        {isEditing ? (
          <InlineEditInput
            fieldId={fieldId}
            label={t(id ? 'edit' : 'stack_item_comment_placeholder')}
            placeholder={t('stack_item_comment_placeholder')}
            maxLength={longestComment}
            initialText={content}
            newLineBy="Shift+Enter"
            caretOffset={content.length}
            onCancel={(isByKey) => {
              // A stored comment goes back to showing its text. A draft belongs to whoever passed
              // `only`, so cancelling it is left to them.
              if (id) endEditing(isByKey);
              else only?.onCancelComment();
            }}
            onSubmit={async (typed, isByKey) => {
              // A refused text stays to be sent again.
              if (typed === content || (await change(typed))) endEditing(isByKey);
            }}
          />
        ) : (
          <div className={styles.text}>{content}</div>
        )}
      </div>
    </article>
  );
}

/** Stays until the comment is gone, for another try. */
function RemovalQuestion({
  remove,
  onClose,
}: {
  /**
   * Answers false when the service refuses, rather than rejecting; `removeAndClose` relies on that
   * to keep the dialog open.
   */
  remove: () => Promise<boolean>;
  onClose: () => void;
}) {
  const { t } = useTranslation();
  const removeAndClose = async () => {
    if (await remove()) onClose();
  };
  return (
    <ConfirmationDialog
      isOpen
      tone="destructive"
      title={t('confirm_delete_comment_title')}
      description={t('confirm_delete_comment_body')}
      primaryButtonText={t('delete')}
      onPrimaryButtonClick={() => void removeAndClose()}
      secondaryButtonText={t('cancel')}
      onSecondaryButtonClick={onClose}
    />
  );
}
