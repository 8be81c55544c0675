/*
 * Draws the bar from the page context, the comment threads and the scroll flags that its parent
 * passes in. The stack's icon and name show only while the title is out of view, which avoids
 * showing the name twice. The comments button needs at least one thread, the stack's menu needs a
 * namespace outside the public preview, and the caller's own buttons close the row.
 */
import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { stackLogoUrl } from '#stack-model/stack.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Message } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackIcon, StackMenuWithModals, useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { useComments } from '../comments/comments-context.ts';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './stack-bar.css.ts';

export interface StackBarProps {
  /** The stack's name stands here once its title has gone. */
  isTitleVisible: boolean;
  /** The page has left its top. */
  isScrolled: boolean;
  /**
   * The bar keeps no open state for the comments. It only passes the click on to its parent.
   */
  onToggleComments: () => void;
  /** Further buttons, at the end. */
  children?: ReactNode;
}

/** Above a stack's page: whose page it is, and what can be done with the whole stack. */
export function StackBar({
  isTitleVisible,
  isScrolled,
  onToggleComments,
  children,
}: StackBarProps) {
  const { t } = useTranslation();
  const { stack, isPublicPreview } = useStackPage();
  const useV2Apis = useStacksV2Apis();
  const { threads } = useComments();
  // Only an explicit `false` counts. Threads with `true`, `false` and `undefined` give 1, so an
  // unknown state raises no dot.
  const unread = threads.filter(({ read }) => read === false).length;
  // The empty object lets all four fields read as undefined while there is no stack.
  const { name, color_index, custom_color, emoji } = stack?.stack_data ?? {};
  // `|| undefined` removes the attribute at the top of the page. A plain `false` would be written
  // out as text, and a selector for the attribute's presence would still match.
  return (
    <div className={styles.bar} data-is-scrolled={isScrolled || undefined}>
      {stack && !isTitleVisible && (
        <span className={styles.identity}>
          <StackIcon
            size={24}
            colorIndex={color_index}
            customColor={custom_color}
            emoji={emoji}
            iconUrl={stackLogoUrl(stack)}
          />
          <span className={styles.name}>{name || t('untitled_stack')}</span>
        </span>
      )}
      <span className={styles.actions}>
        {threads.length > 0 && (
          <IconButton
            variant="borderless"
            size="large"
            iconSize={18}
            aria-label={t('comments')}
            aria-description={unread ? t('stack_comments_threads_unread', { count: unread }) : ''}
            onClick={onToggleComments}
          >
            <span className={styles.sign}>
              <UIIcon src={Message} />
              {unread > 0 && <span className={styles.dot} />}
            </span>
          </IconButton>
        )}
        {stack?.namespace_id && !isPublicPreview && (
          <StackMenuWithModals stack={stack} useV2Apis={useV2Apis} showColorPicker={false} />
        )}
        {children}
      </span>
    </div>
  );
}
