import { useEffect, useMemo, useRef, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { canEditStack } from '#stack-model/stack.ts';
import {
  CurrentStackShareIdContext,
  type EditedStack,
  StackItemCacheCompletion,
  stackDetails,
  useBackfillStackSortKeys,
  useCurrentStack,
  useSectionSortKeysEnabled,
} from '#ui/features/stacks/entry.ts';
import { StackActionsRow } from '../actions/stack-actions-row.tsx';
import { StackBar } from '../bar/stack-bar.tsx';
import { CommentsContext } from '../comments/comments-context.ts';
import { CommentsPanel } from '../comments/comments-panel.tsx';
import { useCommentThreads } from '../comments/use-comment-threads.ts';
import { StackHeader } from '../header/stack-header.tsx';
import { SelectionBar } from '../items/selection-bar.tsx';
import { SectionNavigator } from '../navigator/section-navigator.tsx';
import { endCreation } from '../sections/operations/create-section.ts';
import { StackSections } from '../sections/stack-sections.tsx';
import { useVisibleSections } from '../sections/use-visible-sections.ts';
import * as styles from './stack-detail-page.css.ts';
import { StackPageContext, useStackPage } from './stack-page-context.ts';
import { useIsInView } from './use-is-in-view.ts';

export interface StackDetailPageProps {
  /** "" for a stack that is only being made. */
  shareId: string;
  /** Shown until the page has the stack itself. */
  initialStack?: Stack | undefined;
  isPublicPreview?: boolean;
  /** Name a stack that is only being made. */
  creation?: Omit<EditedStack, 'stack'> & { suggestedName?: string };
}

/** The page of a stack: cover, title, sections and their items. */
export function StackDetailPage(props: StackDetailPageProps) {
  return (
    <CurrentStackShareIdContext value={props.shareId}>
      <Body {...props} />
    </CurrentStackShareIdContext>
  );
}

function Body({ shareId, initialStack, isPublicPreview = false, creation }: StackDetailPageProps) {
  const current = useCurrentStack();
  const stack = current ?? initialStack;
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const [isScrolled, setIsScrolled] = useState(false);
  const titleRef = useRef<HTMLHeadingElement>(null);
  const isTitleVisible = useIsInView(titleRef, scroller);
  const mayEdit = canEditStack(stack) && !isPublicPreview;
  const { mutationRequestId, sessionId, suggestedName } = creation ?? {};
  const facts = useMemo(
    () => ({
      ...{ stack, shareId, mayEdit, isPublicPreview, scroller },
      edited: { stack, mutationRequestId, sessionId },
    }),
    [stack, shareId, mayEdit, isPublicPreview, scroller, mutationRequestId, sessionId],
  );
  useEndTitleEdits(shareId);
  const comments = useCommentThreads(shareId, isPublicPreview);
  const [commentsShown, setCommentsShown] = useState<{ itemId?: string }>();
  return (
    <StackPageContext value={facts}>
      <CommentsContext value={comments}>
        <div className={styles.page}>
          <div className={styles.main}>
            <StackBar
              isTitleVisible={isTitleVisible}
              isScrolled={isScrolled}
              onToggleComments={() => setCommentsShown((shown) => (shown ? undefined : {}))}
            />
            <div
              ref={setScroller}
              className={styles.scroller}
              onScroll={({ currentTarget }) => setIsScrolled(currentTarget.scrollTop > 0)}
            >
              <div className={styles.body}>
                <StackHeader titleRef={titleRef} suggestedName={suggestedName} />
                <div className={styles.column}>
                  <StackActionsRow />
                  <SectionNavigator />
                  <StackSections
                    onSummarize={() => {}}
                    onOpenComments={(itemId) =>
                      setCommentsShown((shown) =>
                        shown?.itemId === itemId ? undefined : { itemId },
                      )
                    }
                  />
                  {shareId && <StackItemCacheCompletion stackSharingId={shareId} />}
                </div>
              </div>
            </div>
            <SelectionBar />
          </div>
          {commentsShown && (
            <CommentsPanel
              itemId={commentsShown.itemId}
              onItemChange={(itemId) => setCommentsShown({ itemId })}
              onClose={() => setCommentsShown(undefined)}
            />
          )}
        </div>
        <SortKeyRepairs />
      </CommentsContext>
    </StackPageContext>
  );
}

/** Gives the items of an older stack the keys that their order needs. Draws nothing. */
function SortKeyRepairs() {
  const { stack, shareId, mayEdit } = useStackPage();
  const { isComplete } = useVisibleSections();
  useBackfillStackSortKeys({
    ...{ namespaceId: stack?.namespace_id, shareId, mayWrite: mayEdit },
    ...{ sortKeysEnabled: useSectionSortKeysEnabled(), isItemCacheComplete: isComplete },
  });
  return null;
}

/** A title that was being typed when the page went would keep all sections as they are. */
function useEndTitleEdits(shareId: string): void {
  useEffect(
    () => () => {
      const state = stackDetails.sectionStateOf(shareId);
      const create = state.activeCreate;
      if (!create) return;
      state.cancelTitleEdit(create.key);
      endCreation(shareId);
    },
    [shareId],
  );
}
