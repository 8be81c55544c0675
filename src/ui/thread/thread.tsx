import {
  type ReactNode,
  type Ref,
  type RefObject,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
} from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { useNoticesAbove } from '#ui/design/snackbar/use-notices-above.ts';
import type { PromptAttachments } from './prompt/prompt-attachments.ts';
import { useFileDrop } from './prompt/use-file-drop.ts';
import { useTypingAnywhere } from './prompt/use-typing-anywhere.ts';
import { KeepPlace } from './scrolling/keep-place.ts';
import { ToEndButton } from './scrolling/to-end-button.tsx';
import { turnPages } from './scrolling/turn-pages.ts';
import { useFollowEnd } from './scrolling/use-follow-end.ts';
import { useShownMessages } from './scrolling/use-shown-messages.ts';
import * as styles from './thread.css.ts';
import { type PromptHandle, PromptRefContext, type ThreadHandle } from './thread-handle.ts';
import { useStableCallback } from './use-stable-callback.ts';

export interface ThreadProps {
  ref?: Ref<ThreadHandle>;
  /** Stays above the messages. */
  header?: ReactNode;
  /** The messages. A function draws long conversations from their end: it gets the first place to draw. */
  children: ReactNode | ((firstShown: number) => ReactNode);
  /** How many messages there are, where a function draws them. */
  messageCount?: number;
  /** Stays below the messages: a `PromptField`, with what belongs above it. */
  footer?: ReactNode;
  /** Below the field, which stands in the middle as long as there is something. */
  offers?: ReactNode;
  /**
   * Changes with each question, whichever way it was asked. The conversation then goes to its end; answers
   * leave whoever has scrolled up where they are.
   */
  lastQuestion?: unknown;
  /** Attachments of the field: the whole conversation takes files that are dropped or pasted. */
  attachments?: Pick<PromptAttachments, 'addFiles' | 'dropOverlay'> | undefined;
  /** What is typed while the keyboard is nowhere is meant for the field: there is no other thing on the page. */
  takesTyping?: boolean;
  /** The element around the messages, for those who look for something in it. */
  contentRef?: RefObject<HTMLDivElement | null>;
  /** Something in it is wider than the messages and asks how much room there is (`cqw`). */
  hasWideContent?: boolean;
  /** What screen readers call the conversation, unless something around it has a name. */
  label?: string;
  className?: string;
}

/** A conversation: what has been said, which the view follows, and the field to go on. */
export function Thread({
  ref,
  header,
  children,
  messageCount = 0,
  footer,
  offers,
  lastQuestion,
  attachments,
  takesTyping = false,
  contentRef: givenRef,
  hasWideContent = false,
  label,
  className,
}: ThreadProps) {
  const scrollerRef = useRef<HTMLDivElement>(null);
  const startRef = useRef<HTMLDivElement>(null);
  const ownRef = useRef<HTMLDivElement>(null);
  const contentRef = givenRef ?? ownRef;
  const promptRef = useRef<PromptHandle>(null);
  const footRef = useRef<HTMLElement>(null);
  useNoticesAbove(footRef);
  /** The keyboard has been in this conversation. */
  const isUsed = useRef(false);
  const { isAway, scrollToEnd, followEnd } = useFollowEnd(scrollerRef, contentRef);
  const { firstShown, showFrom } = useShownMessages(messageCount, scrollerRef, startRef);
  const focusPrompt = useStableCallback(() => promptRef.current?.focus());
  const takeFreeKeyboard = useStableCallback(() => {
    if (!isWriting(document.activeElement)) focusPrompt();
  });
  const keepKeyboard = useStableCallback(() => {
    if (isUsed.current && !hasKeyboard(document.activeElement)) focusPrompt();
  });
  useTypingAnywhere(promptRef, takesTyping ? keepKeyboard : undefined);
  const showAll = useStableCallback(() => showFrom(0));
  useImperativeHandle(ref, () => ({ focusPrompt, takeFreeKeyboard, keepKeyboard, showAll }), [
    focusPrompt,
    takeFreeKeyboard,
    keepKeyboard,
    showAll,
  ]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: for each question
  useLayoutEffect(followEnd, [followEnd, lastQuestion]);
  useEffect(() => {
    if (lastQuestion) keepKeyboard();
  }, [keepKeyboard, lastQuestion]);
  const fileDrop = useFileDrop(attachments, focusPrompt);

  return (
    <PromptRefContext value={promptRef}>
      <section
        className={joinClasses(styles.thread, className)}
        aria-label={label}
        onFocus={() => {
          isUsed.current = true;
        }}
        onKeyDown={(event) => turnPages(event, scrollerRef.current)}
        {...fileDrop.handlers}
      >
        {fileDrop.isOver && attachments?.dropOverlay}
        {header}
        <div
          ref={scrollerRef}
          className={styles.scroller}
          data-is-measured={hasWideContent}
          data-is-at-top={!header}
        >
          <div ref={contentRef} className={styles.content}>
            <KeepPlace scrollerRef={scrollerRef} firstShown={firstShown} />
            <div ref={startRef} className={styles.start} />
            {typeof children === 'function' ? children(firstShown) : children}
          </div>
        </div>
        <footer ref={footRef} className={styles.foot}>
          {isAway && (
            <ToEndButton
              onClick={() => {
                scrollToEnd();
                focusPrompt();
              }}
            />
          )}
          {footer}
        </footer>
        <div className={styles.offers}>{offers}</div>
      </section>
    </PromptRefContext>
  );
}

const textFields =
  'input:not([type="checkbox"], [type="radio"]), textarea, [contenteditable="true"]';

/** A dialog that is still there has led here, as the history does. */
function isWriting(element: Element | null): boolean {
  return Boolean(element?.matches(textFields) && !element.closest('[role="dialog"]'));
}

function hasKeyboard(element: Element | null): boolean {
  return element !== null && element !== document.body && !element.matches(':disabled');
}
