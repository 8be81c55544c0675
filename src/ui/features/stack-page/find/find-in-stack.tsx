/*
 * Draws the search bar of a stack page from the state in `find` and keeps none of its own. Typing
 * and stepping go back through `find.setQuery` and `find.go`, while closing is left to the
 * caller's `onClose`.
 */
import { createPortal } from 'react-dom';
import { useTranslation } from '#i18n/use-translation.ts';
import { FindBar } from '#ui/design/find-bar/find-bar.tsx';
import { useStackPage } from '../page/stack-page-context.ts';
import * as styles from './find-in-stack.css.ts';
import type { useFindInStack } from './use-find-in-stack.ts';

export interface FindInStackBarProps {
  find: ReturnType<typeof useFindInStack>;
  onClose: () => void;
}

/** Where the user writes what they look for among the items of a stack. */
export function FindInStackBar({ find, onClose }: FindInStackBarProps) {
  const { t } = useTranslation();
  const { scroller } = useStackPage();
  const { isOpen, query, found, place } = find;
  if (!isOpen || !scroller?.parentElement) return null;
  // With no match `place` is -1, so the count is shown only when `total` is above zero. The first
  // of three matches has `place` 0 and reads as 1 of 3.
  const total = found.length;
  const bar = (
    <FindBar
      className={styles.bar}
      value={query}
      onChange={find.setQuery}
      status={
        query &&
        (total > 0
          ? t('chat_search_match_count', { current: place + 1, total })
          : t('chat_search_no_matches'))
      }
      canGo={total > 0}
      onGo={find.go}
      onClose={onClose}
      labels={{
        field: t('stack_search_aria_label'),
        placeholder: t('stack_search_placeholder'),
        previous: t('chat_search_aria_previous'),
        next: t('chat_search_aria_next'),
        close: t('chat_search_aria_close'),
      }}
    />
  );
  // The bar stays while the items scroll.
  return createPortal(bar, scroller.parentElement);
}
