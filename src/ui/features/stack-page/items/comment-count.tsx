/*
 * Shows an icon with the number of comments in an item's thread, which it looks up in the comments
 * context by the item's id.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { DetailItem } from '#stack-model/detail/detail-entry.ts';
import { Message } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { useComments } from '../comments/comments-context.ts';
import { commentsOf } from '../comments/use-comment-threads.ts';

/** How many comments an item has. Nothing where there are none. */
export function CommentCount({ item, className }: { item: DetailItem; className: string }) {
  const { t } = useTranslation();
  // The count is the length of what commentsOf gives for the thread, so it isn't stored anywhere
  // by itself.
  const { length: count } = commentsOf(useComments().threadOf(item.api_file_id));
  if (count === 0) return null;
  return (
    <span className={className} title={t('comments')}>
      <UIIcon src={Message} width={12} height={12} />
      {count}
    </span>
  );
}
