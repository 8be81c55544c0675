/*
 * Draws two answers beside each other, each with its state, its running time, a way to ask again
 * and a button to prefer it. The panes come in as properties and nothing here changes them:
 * retrying and choosing only report the pane's id to the parent, which answers with new
 * properties. What is kept here serves the display alone, namely the clock of a running answer and
 * the measured height that the stylesheet needs to keep an answer's end in view.
 */
import { setElementVars } from '@vanilla-extract/dynamic';
import { type RefObject, useEffect, useId, useMemo, useRef, useState } from 'react';
import type { ComparePaneResponse } from '#chat-model/compare-pane.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Refresh, ThumbsUp, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import {
  ConversationMessageList,
  MarkdownResponse,
  ServerDrivenProgress,
} from '#ui/features/answers/entry.ts';
import * as styles from './compare-panes.css.ts';
import { formatWaitingTime } from './waiting-time.ts';

export interface ComparePanesProps {
  panes: readonly [ComparePaneResponse, ComparePaneResponse];
  /** Documents that the answers have written, by the ids of their panes. */
  drafts?: Readonly<Record<string, string | undefined>>;
  /** Asks the assistant of that pane again. */
  onRetry: (paneId: string) => void;
  /**
   * Can be called only for a pane whose status is `complete`, and for neither pane once `chosenId`
   * is set. The chosen pane's button then shows that it is loading.
   */
  onChoose: (paneId: string) => void;
  /** The pane whose answer the user has just chosen. */
  chosenId?: string | undefined;
}

/** Two answers to one question, side by side. */
export function ComparePanes({ panes, drafts = {}, ...others }: ComparePanesProps) {
  const { t } = useTranslation();
  // The order decides the names: the first pane is always response 1. Drafts are looked up by pane
  // id instead, so they don't depend on the order.
  const [first, second] = panes;
  return (
    // biome-ignore lint/a11y/useSemanticElements: these are no fields of a form
    <div role="group" className={styles.panes} aria-label={t('compare_mode_test_two_responses')}>
      <ComparePane
        {...others}
        pane={first}
        name={t('compare_mode_response_1')}
        draft={drafts[first.paneId]}
      />
      <ComparePane
        {...others}
        pane={second}
        name={t('compare_mode_response_2')}
        draft={drafts[second.paneId]}
      />
    </div>
  );
}

/**
 * The callbacks and `chosenId` reach both panes unchanged; each pane compares `chosenId` with its
 * own id.
 */
interface ComparePaneProps extends Omit<ComparePanesProps, 'panes' | 'drafts'> {
  pane: ComparePaneResponse;
  name: string;
  draft: string | undefined;
}

function ComparePane({ pane, name, draft, onRetry, onChoose, chosenId }: ComparePaneProps) {
  const { t } = useTranslation();
  // Names the section and also describes the button, since both buttons carry the same text and a
  // screen reader couldn't tell them apart otherwise.
  const nameId = useId();
  const answerRef = useRef<HTMLDivElement>(null);
  useMeasuredHeight(answerRef);
  const { paneId, status, messages, progressUpdates, error } = pane;
  // Covers the time before the first text as well as the writing itself. Progress is shown during
  // both, and a draft counts as streaming.
  const isWorking = status === 'thinking' || status === 'streaming';
  // The handlers below are rebuilt only when the pane's id changes, so they hold on to the `retry`
  // of that render. `onRetry` should therefore not depend on values that change while the pane
  // stays the same. The two buttons further down use the current one.
  const retry = () => onRetry(paneId);
  // biome-ignore lint/correctness/useExhaustiveDependencies: another object draws the answer anew
  const handlers = useMemo(() => ({ conversationId: paneId, retry }), [paneId]);
  return (
    <section className={styles.pane} aria-labelledby={nameId} data-status={status}>
      <header className={styles.head}>
        <h2 id={nameId} className={styles.name}>
          {name}
        </h2>
        <PaneTime pane={pane} />
      </header>
      <div className={styles.body}>
        <div ref={answerRef} className={styles.answer}>
          <ConversationMessageList
            messages={messages}
            handlers={handlers}
            progressComponent={
              isWorking && (
                <ServerDrivenProgress
                  updates={progressUpdates}
                  isWaitingForResponse
                  hasAnswerText={status === 'streaming'}
                />
              )
            }
          />
          {draft && (
            <div className={styles.draft}>
              <MarkdownResponse text={draft} isStreaming={isWorking} />
            </div>
          )}
          {/* The user has stopped it before it could say anything. */}
          {status === 'idle' && (
            <Button
              variant="opacity"
              size="small"
              withIconStart={<UIIcon src={Refresh} />}
              className={styles.again}
              onClick={retry}
            >
              {t('retry')}
            </Button>
          )}
          {status === 'error' && (
            <div className={styles.failure} role="alert">
              <UIIcon src={Warning} size="small" className={styles.failureIcon} />
              <span className={styles.failureText}>
                <strong className={styles.failureTitle}>{t('compare_mode_error')}</strong>
                {error || t('compare_mode_error_default')}
              </span>
              <Button variant="opacity" size="small" onClick={retry}>
                {t('retry')}
              </Button>
            </div>
          )}
        </div>
      </div>
      <Button
        variant="outline"
        size="large"
        fullWidth
        iconSize={18}
        withIconStart={<UIIcon src={ThumbsUp} />}
        aria-describedby={nameId}
        disabled={status !== 'complete' || chosenId !== undefined}
        isLoading={chosenId === paneId}
        onClick={() => onChoose(paneId)}
      >
        {t('compare_mode_prefer_this')}
      </Button>
    </section>
  );
}

/** Lets the style of the answer know how high it is. */
function useMeasuredHeight(ref: RefObject<HTMLElement | null>): void {
  // Writes the height straight to the element as a CSS variable, so growing text causes no extra
  // render. The stylesheet takes the smaller of 44px and the window's height less 248px less this
  // height. In a window of 800px, an answer of 300px sticks at 44px, and one of 600px at -48px,
  // which keeps its end visible.
  useEffect(() => {
    const element = ref.current;
    if (!element) return;
    // The variable moves only the sticky offset and not the height, so writing it here doesn't set
    // off another measurement.
    const observer = new ResizeObserver(() =>
      setElementVars(element, { [styles.answerHeight]: `${element.offsetHeight}px` }),
    );
    // Observing reports the initial size too, so no separate first measurement is needed.
    observer.observe(element);
    return () => observer.disconnect();
  }, [ref]);
}

/** How long the answer takes, or has taken. */
function PaneTime({ pane }: { pane: ComparePaneResponse }) {
  const { t } = useTranslation();
  const { status, requestStartTime, completionDurationMs } = pane;
  // The clock is needed only between the start of the request and the moment when its duration is
  // known.
  const isRunning = completionDurationMs === undefined && requestStartTime !== undefined;
  const now = useNow(isRunning);
  // A known duration wins over the clock. Otherwise a start at 10,000 with now at 12,500 gives
  // 2,500 milliseconds, and without a start the result is undefined.
  const elapsedMs = completionDurationMs ?? (requestStartTime && now - requestStartTime);
  // A failed or stopped answer shows no time, even if one is known.
  if (elapsedMs === undefined || status === 'error' || status === 'idle') return null;
  const isWorking = status === 'thinking' || status === 'streaming';
  const time = formatWaitingTime(elapsedMs, !isWorking);
  return (
    <span role="timer" className={styles.time}>
      {isWorking ? (
        <ShimmerText>
          {status === 'thinking'
            ? t('compare_mode_thinking_with_time', { time })
            : t('compare_mode_streaming_with_time', { time })}
        </ShimmerText>
      ) : (
        time
      )}
    </span>
  );
}

/** Milliseconds since the epoch, anew with each second. */
function useNow(isRunning: boolean): number {
  // `Date.now` is passed as a function, so React calls it for the first render only.
  const [now, setNow] = useState(Date.now);
  useEffect(() => {
    if (!isRunning) return;
    // The cleanup runs when the answer ends or the pane goes away, so a finished pane is no longer
    // drawn anew each second. The last value stays.
    const timer = setInterval(() => setNow(Date.now()), 1000);
    return () => clearInterval(timer);
  }, [isRunning]);
  return now;
}
