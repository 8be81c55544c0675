import { t } from '#i18n/i18n.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import type { CommentThreads } from './use-comment-threads.ts';

/** Comments go with the items that they are on: where there are some, the user is asked first. */
export function askBeforeRemoval(
  itemIds: readonly string[],
  { threadOf }: CommentThreads,
  remove: () => void,
): void {
  if (!itemIds.some(threadOf)) {
    remove();
    return;
  }
  const question = {
    title: t('confirm_delete_stack_item_with_comment_title'),
    description: t('confirm_delete_stack_item_with_comment_body'),
  };
  askBeforeDeletion(question, remove);
}
