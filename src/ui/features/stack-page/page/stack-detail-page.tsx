/*
 * Assembles the page of a stack in layers. The outermost component provides the share id, the next
 * one resolves the stack and provides the shared facts and comment threads, and the layout draws
 * the parts and decides how preview, comments and chat make room for one another. The scrolling
 * element travels upwards: the layout reports it through a callback, and it comes back down in the
 * facts. A component that draws nothing fills in missing sort keys and titles for stacks that have
 * a share id, outside the public preview.
 */
import { useEffect, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { sectionsOf } from '#stack-model/detail/section-list.ts';
import { isTitleFromAddress } from '#stack-model/link-titles.ts';
import { canEditStack, isStackOwner } from '#stack-model/stack.ts';
import {
  useAddDialogs,
  useStackPageFileDrop,
  useStackPagePaste,
} from '#ui/features/stack-adding/entry.ts';
import {
  NoSharePermissionsBanner,
  SuperShareConfirmBanner,
  UnsyncSectionConfirmationModal,
  useHydrateStackItemTitles,
  useItemMetadata,
  useSuperShareStatusSnackbar,
} from '#ui/features/stack-sharing/entry.ts';
import {
  CurrentStackShareIdContext,
  type EditedStack,
  StackItemCacheCompletion,
  stackDetails,
  useBackfillStackSortKeys,
  useCurrentStack,
  useCurrentStackItems,
  useScrollReturn,
  useSectionSortKeysEnabled,
} from '#ui/features/stacks/entry.ts';
import { useEndOnEscape } from '#ui/shell/state/use-end-on-escape.ts';
import { StackActionsRow } from '../actions/stack-actions-row.tsx';
import { StackNavBar } from '../bar/stack-nav-bar.tsx';
import { StackChatPanel } from '../chat/stack-chat-panel.tsx';
import { useStackChat } from '../chat/use-stack-chat.ts';
import { CommentsContext } from '../comments/comments-context.ts';
import { StackCommentsPanel } from '../comments/stack-comments-panel.tsx';
import { useCommentThreads } from '../comments/use-comment-threads.ts';
import { StackHeader } from '../header/stack-header.tsx';
import { StackSelectionBar } from '../items/stack-selection-bar.tsx';
import { SectionNavigator } from '../navigator/section-navigator.tsx';
import { PreviewPanel } from '../preview/preview-panel.tsx';
import { usePreviewedItem } from '../preview/previewed-item.ts';
import { endCreation } from '../sections/operations/create-section.ts';
import { StackSections } from '../sections/stack-sections.tsx';
import { useVisibleSections } from '../sections/use-visible-sections.ts';
import { AccessRequest } from './access-request.tsx';
import { FeedbackOnSuggestion } from './feedback-on-suggestion.tsx';
import * as styles from './stack-detail-page.css.ts';
import { StackPageContext, useStackPage } from './stack-page-context.ts';
import { useIsInView } from './use-is-in-view.ts';

export interface StackDetailPageProps {
  /** "" for a stack that is only being made. */
  shareId: string;
  /** Shown until the page has the stack itself. */
  initialStack?: Stack | undefined;
  isPublicPreview?: boolean;
  /** How edits name a stack that is only being made. */
  creation?: Omit<EditedStack, 'stack'> & { suggestedName?: string };
}

/** The page of a stack: cover, title, sections and their items. */
export function StackDetailPage(props: StackDetailPageProps) {
  // The provider sits in a component of its own because hooks called in `Contexts` can read a
  // context only from a provider above it.
  return (
    <CurrentStackShareIdContext value={props.shareId}>
      <Contexts {...props} />
    </CurrentStackShareIdContext>
  );
}

function Contexts({
  shareId,
  initialStack,
  isPublicPreview = false,
  creation,
}: StackDetailPageProps) {
  const current = useCurrentStack();
  // The initial stack stands in only while there is no current one, and is ignored from then on.
  const stack = current ?? initialStack;
  // State and not a ref: the element exists only after the first commit, and setting it renders
  // again, so that effects waiting for a scroller can start.
  const [scroller, setScroller] = useState<HTMLElement | null>(null);
  const mayEdit = canEditStack(stack) && !isPublicPreview;
  const { mutationRequestId, sessionId, suggestedName } = creation ?? {};
  // Keeps the same object between renders, so readers of the context are not rendered again
  // without a change. The parts of `creation` are listed one by one, and a new `creation` object
  // with equal values changes nothing.
  const facts = useMemo(
    () => ({
      stack,
      shareId,
      mayEdit,
      isPublicPreview,
      scroller,
      edited: { stack, mutationRequestId, sessionId },
    }),
    [stack, shareId, mayEdit, isPublicPreview, scroller, mutationRequestId, sessionId],
  );
  useEndTitleEdits(shareId);
  useScrollReturn(scroller);
  return (
    <StackPageContext value={facts}>
      <CommentsContext value={useCommentThreads(shareId, isPublicPreview)}>
        <Layout onScroller={setScroller} suggestedName={suggestedName} />
        {shareId && !isPublicPreview && <Repairs />}
        <UnsyncSectionConfirmationModal />
      </CommentsContext>
    </StackPageContext>
  );
}

interface LayoutProps {
  onScroller: (scroller: HTMLElement | null) => void;
  suggestedName: string | undefined;
}

function Layout({ onScroller, suggestedName }: LayoutProps) {
  const { t } = useTranslation();
  const { stack, shareId, edited, mayEdit, scroller, isPublicPreview } = useStackPage();
  const [isScrolled, setIsScrolled] = useState(false);
  const titleRef = useRef<HTMLHeadingElement>(null);
  const isTitleVisible = useIsInView(titleRef, scroller);
  // Undefined means closed, an empty object means open without a particular item, and an `itemId`
  // means open for that item.
  const [commentsShown, setCommentsShown] = useState<{ itemId?: string }>();
  const commentsRef = useRef<HTMLButtonElement>(null);
  const askRef = useRef<HTMLButtonElement>(null);
  const chat = useStackChat();
  const previewed = usePreviewedItem();
  const dialogs = useAddDialogs(edited);
  useStackPagePaste(dialogs, mayEdit);
  // The preview hides the panels that follow it, so it has to go first. A chat that has already
  // started is not opened anew; it simply comes into view again.
  const openChat = () => {
    previewed?.leave();
    if (!chat.start) chat.open();
  };
  const closeComments = () => {
    setCommentsShown(undefined);
    // With no item the selector looks for an empty id, which normally matches nothing, and focus
    // falls back to the comments button. The same happens when the item's element is no longer in
    // the document. Escaping keeps special characters in an id from breaking the selector.
    const item = `[data-item-id="${CSS.escape(commentsShown?.itemId ?? '')}"]`;
    const opener = scroller?.querySelector<HTMLElement>(item) ?? commentsRef.current;
    opener?.focus({ preventScroll: true });
  };
  // A preview lies over them and ends first.
  useEndOnEscape(closeComments, !!commentsShown && !previewed);
  const closeChat = () => {
    // The button that opens it comes back with that.
    flushSync(chat.close);
    askRef.current?.focus({ preventScroll: true });
  };
  const drop = useStackPageFileDrop(dialogs, mayEdit);
  return (
    <section
      className={styles.page}
      aria-label={drop.onDrop && t('stack_detail_drop_zone')}
      {...drop}
    >
      <div className={styles.main}>
        <StackNavBar
          isTitleVisible={isTitleVisible}
          isScrolled={isScrolled}
          onToggleComments={() => {
            previewed?.leave();
            // `previewed` is still the value of this render, although `leave` has just been
            // called. Comments that are open behind a preview are therefore brought into view by
            // this press, and only a press without a preview closes them.
            setCommentsShown((shown) => (shown && !previewed ? undefined : {}));
          }}
          onAsk={chat.start && !previewed ? undefined : openChat}
          commentsRef={commentsRef}
          askRef={askRef}
        />
        <div
          ref={onScroller}
          className={styles.scroller}
          onScroll={({ currentTarget }) => setIsScrolled(currentTarget.scrollTop > 0)}
        >
          <div className={styles.body}>
            {shareId && !isPublicPreview && <NoSharePermissionsBanner />}
            {stack?.namespace_id && !isPublicPreview && <SuperShareConfirmBanner stack={stack} />}
            <StackHeader titleRef={titleRef} suggestedName={suggestedName} />
            <div className={styles.column}>
              <StackActionsRow />
              <SectionNavigator />
              <StackSections
                onSummarize={(item) => {
                  previewed?.leave();
                  // There may be no room for both.
                  setCommentsShown(undefined);
                  // Runs after the preview and the comments have been told to close, so the chat
                  // is not hidden behind a file.
                  chat.summarize(item);
                }}
                onOpenComments={(itemId) => {
                  previewed?.leave();
                  // Asking for the same item again closes its comments, unless a preview was
                  // covering them. With comments open for item A, asking for B switches to B, and
                  // asking for B once more closes them.
                  setCommentsShown((shown) =>
                    shown?.itemId === itemId && !previewed ? undefined : { itemId },
                  );
                }}
              />
              {shareId && <StackItemCacheCompletion stackSharingId={shareId} />}
            </div>
          </div>
        </div>
        <StackSelectionBar />
        <FeedbackOnSuggestion />
        <AccessRequest />
      </div>
      {previewed && <PreviewPanel {...previewed} />}
      {commentsShown && (
        <StackCommentsPanel
          itemId={commentsShown.itemId}
          onItemChange={(itemId) => setCommentsShown({ itemId })}
          onClose={closeComments}
        />
      )}
      {chat.start && (
        <StackChatPanel start={chat.start} onNewChat={chat.open} onClose={closeChat} />
      )}
    </section>
  );
}

/** Stores what the stack's items still lack. Draws nothing. */
function Repairs() {
  const { stack, shareId, mayEdit } = useStackPage();
  // Passed on below so that the backfill knows whether it sees the whole set of items or only a
  // part.
  const { isComplete } = useVisibleSections();
  useBackfillStackSortKeys({
    namespaceId: stack?.namespace_id,
    shareId,
    mayWrite: mayEdit,
    sortKeysEnabled: useSectionSortKeysEnabled(),
    isItemCacheComplete: isComplete,
  });
  const items = useCurrentStackItems();
  // Picks items that nobody has named and whose title was merely derived from their address. Stays
  // undefined until the items have arrived. The memo keeps the array the same until the items
  // change.
  const unnamed = useMemo(
    () =>
      items?.filter(
        ({ custom_name, metadata_title, url = '' }) =>
          !custom_name && isTitleFromAddress(metadata_title, url),
      ),
    [items],
  );
  useHydrateStackItemTitles(stack, unnamed, useItemMetadata(unnamed), mayEdit);
  // The second argument is true for somebody who does not own the stack.
  useSuperShareStatusSnackbar(stack, !isStackOwner(stack));
  return null;
}

/** A title that was being typed when the page went would keep the sections as they are. */
function useEndTitleEdits(shareId: string): void {
  // The effect does nothing but return a cleanup, which runs when the page goes or when `shareId`
  // changes. In the latter case it still holds the former id, so the edits of the page being left
  // are the ones that end.
  useEffect(
    () => () => {
      const state = stackDetails.getSectionState(shareId);
      // Read at cleanup time, so sections added since the page opened are included. Without a
      // cached stack the loop has nothing to do.
      const sections = sectionsOf(stackDetails.getStackPreviewCacheData(shareId)?.stack) ?? [];
      for (const { id = '' } of sections)
        state.cancelSectionTitleEdit(state.getSectionKeyForId(id));
      // A section still being created is cancelled by its own key, since the loop goes only
      // through the cached sections.
      if (state.activeSectionCreate) state.cancelSectionTitleEdit(state.activeSectionCreate.key);
      endCreation(shareId);
    },
    [shareId],
  );
}
