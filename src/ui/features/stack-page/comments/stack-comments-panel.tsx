/*
 * Renders the side panel in one of two views, chosen by `itemId`: the cards and the composer of
 * one item, or a list of all threads whose rows call `onItemChange` to get to the first view.
 * Threads come from the comments context and items from the current stack, matched by the item's
 * `api_file_id`. Showing an unread thread marks it as read in an effect and then invalidates the
 * thread query, so that the unread marks follow. The composer is keyed by item, so another item
 * gets a new one with its own unsent text.
 */
import { type KeyboardEvent, useEffect } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { type DetailItem, hasAllItems } from '#stack-model/detail/detail-entry.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useUrlMetadata } from '#ui/features/results/entry.ts';
import { useCurrentStackItems, useStackDetail } from '#ui/features/stacks/entry.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { thumbnail } from '../items/item-look.css.ts';
import { ItemThumbnail } from '../items/item-picture.tsx';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './comments.css.ts';
import { useComments } from './comments-context.ts';
import { StackCommentCard } from './stack-comment-card.tsx';
import { StackCommentComposer } from './stack-comment-composer.tsx';
import { commentsOf, commentThreadsKey } from './use-comment-threads.ts';

export interface StackCommentsPanelProps {
  /** The item whose comments are shown. Without one, those on all items are. */
  itemId: string | undefined;
  /**
   * Called with the `stack_item_id` of the clicked thread. The panel doesn't switch by itself; it
   * waits for the new `itemId`.
   */
  onItemChange: (itemId: string) => void;
  onClose: () => void;
}

/** What people have written about an item, or about all of the stack. */
export function StackCommentsPanel({ itemId, onItemChange, onClose }: StackCommentsPanelProps) {
  const { t } = useTranslation();
  const { shareId, mayEdit } = useStackPage();
  const { threads, threadOf } = useComments();
  const items = useCurrentStackItems();
  // Without the check for an id, an undefined `id` would match an item that has no `api_file_id`
  // either.
  const itemOf = (id: string | undefined) =>
    items?.find(({ api_file_id }) => !!id && api_file_id === id);
  const chosen = itemOf(itemId);
  // A missing item counts as gone only once all items are there. Before that it may simply not
  // have been loaded, and the composer must not be blocked for it.
  const isComplete = useStackDetail(shareId, hasAllItems) ?? false;
  // This is also true when no item is asked for, so it means something only together with
  // `itemId`, as the subtitle and the composer use it.
  const isGone = isComplete && !chosen;
  const thread = threadOf(itemId);
  // A thread without a `read` flag counts as read, here and in the count of unread threads below.
  const isUnread = thread?.read === false;
  const threadId = thread?.id;

  // The effect depends on the flag and the id, not on the thread object, which changes with each
  // refetch. Once the refetch says the thread is read, it runs again and stops at the guard. If a
  // new comment makes the thread unread while the panel is open, it is marked again. A failed call
  // changes no dependency, so it isn't repeated in a loop.
  useEffect(() => {
    if (!isUnread || !threadId) return;
    getp('comments2')
      .markStackThreadRead(shareId, threadId)
      .then(() => queryClient.invalidateQueries({ queryKey: commentThreadsKey(shareId) }))
      // The thread stays unread until the next time.
      .catch(() => {});
  }, [isUnread, threadId, shareId]);

  const unread = threads.filter(({ read }) => read === false).length;
  // For one item this is its title, the notice that it is gone, or nothing while it is still
  // loading. For the whole stack the parts are joined: one unread thread gives "1 thread • 1
  // unread", and without unread ones the second part and its bullet are left out.
  const subtitle = itemId
    ? isGone
      ? t('stack_item_restriction_link_deleted')
      : chosen && itemDisplayTitle(chosen)
    : [
        t('stack_comments_threads', { count: threads.length }),
        ...(unread ? [t('stack_comments_threads_unread', { count: unread })] : []),
      ].join(' • ');
  const closeByKey = (event: KeyboardEvent) => {
    // An Escape that something inside the panel has already used arrives with its default
    // prevented and leaves the panel open. Preventing it here passes the same sign on to handlers
    // further out.
    if (event.key !== 'Escape' || event.defaultPrevented) return;
    event.preventDefault();
    onClose();
  };
  return (
    <aside className={styles.panel} aria-label={t('comments')} onKeyDown={closeByKey}>
      <div className={styles.head}>
        {chosen && <CommentedItem item={chosen} />}
        <div className={styles.headTexts}>
          <h2 className={styles.title}>{t('comments')}</h2>
          <span className={styles.subtitle}>{subtitle}</span>
        </div>
        <IconButton variant="borderless" iconSize={18} aria-label={t('close')} onClick={onClose}>
          <UIIcon src={Close} />
        </IconButton>
      </div>
      <div className={styles.list}>
        {itemId && !mayEdit && commentsOf(thread).length === 0 && (
          <span className={styles.subtitle}>{t('stack_comments_none')}</span>
        )}
        {itemId
          ? commentsOf(thread).map((comment) => (
              <StackCommentCard
                key={comment.id}
                comment={comment}
                itemId={itemId}
                isUnread={isUnread}
              />
            ))
          : threads.map(({ id, stack_item_id = '', read, comments = [] }) => {
              // Undefined while the item isn't loaded or after it has left the stack. The row
              // stays then, with its last comment but without a title and picture.
              const item = itemOf(stack_item_id);
              return (
                <StylelessButton
                  key={id}
                  className={styles.thread}
                  onClick={() => onItemChange(stack_item_id)}
                >
                  {item && <CommentedItem item={item} />}
                  <span className={styles.headTexts}>
                    <span
                      className={styles.threadName}
                      data-is-unread={read === false || undefined}
                    >
                      {item && itemDisplayTitle(item)}
                    </span>
                    <span className={styles.subtitle}>
                      {comments.at(-1)?.author?.display_name}: {comments.at(-1)?.content}
                    </span>
                  </span>
                </StylelessButton>
              );
            })}
      </div>
      {itemId && (
        <StackCommentComposer
          key={itemId}
          itemId={itemId}
          threadId={threadId}
          mayComment={mayEdit}
          isItemGone={isGone}
        />
      )}
    </aside>
  );
}

/**
 * A component of its own because the metadata comes from a hook, which can't be called inside the
 * `map` callback that builds the rows.
 */
function CommentedItem({ item }: { item: DetailItem }) {
  const { data } = useUrlMetadata(item.url);
  return (
    <span className={thumbnail} aria-hidden="true">
      <ItemThumbnail item={item} metadata={data} layout="panel" />
    </span>
  );
}
