/*
 * Plays a fixed script of progress messages while a brief is being written; nothing here listens
 * to the server. A table gives each message a kind of step and a start time. On mount, one timer
 * is set for each entry after the first, and each timer raises the count of entries that have
 * begun. Every render turns that many leading entries into translated updates for the shared
 * progress view.
 */
import { useEffect, useState } from 'react';
import type { ProgressUpdate } from '#chat-model/conversation.ts';
import { ProgressStep } from '#chat-model/progress.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { ServerDrivenProgress } from '#ui/features/answers/entry.ts';

/**
 * Holds message keys instead of texts, so the language is settled at render time.
 */
interface ThinkingStep {
  message: PlainMessageKey;
  description?: PlainMessageKey;
  search?: PlainMessageKey;
  /**
   * The kind of work, not a position: four entries share STEP_SEARCH, and the kinds alternate.
   */
  step: number;
  /** Seconds from the beginning until this step. */
  after: number;
}

const { STEP_INTENT_DETECTION, STEP_SEARCH, STEP_CONTEXT_SELECTION } = ProgressStep;

/** The cloud doesn't tell how far it is. It works in this order, and takes about as long. */
const dailyBriefThinkingSteps: readonly ThinkingStep[] = [
  { message: 'compose_progress_thinking', step: STEP_INTENT_DETECTION, after: 0 },
  {
    message: 'daily_summary_thinking_understanding',
    description: 'daily_summary_thinking_understanding_desc',
    step: STEP_INTENT_DETECTION,
    after: 5,
  },
  {
    message: 'daily_summary_thinking_calendar',
    description: 'daily_summary_thinking_calendar_desc',
    search: 'daily_summary_thinking_calendar_query',
    step: STEP_SEARCH,
    after: 20,
  },
  {
    message: 'daily_summary_thinking_conflicts',
    description: 'daily_summary_thinking_conflicts_desc',
    step: STEP_CONTEXT_SELECTION,
    after: 30,
  },
  {
    message: 'daily_summary_thinking_messages',
    description: 'daily_summary_thinking_messages_desc',
    search: 'daily_summary_thinking_messages_query',
    step: STEP_SEARCH,
    after: 40,
  },
  {
    message: 'daily_summary_thinking_documents',
    description: 'daily_summary_thinking_documents_desc',
    search: 'daily_summary_thinking_documents_query',
    step: STEP_SEARCH,
    after: 50,
  },
  {
    message: 'daily_summary_thinking_action_items',
    description: 'daily_summary_thinking_action_items_desc',
    step: STEP_CONTEXT_SELECTION,
    after: 60,
  },
  {
    message: 'daily_summary_thinking_projects',
    description: 'daily_summary_thinking_projects_desc',
    search: 'daily_summary_thinking_projects_query',
    step: STEP_SEARCH,
    after: 70,
  },
  {
    message: 'daily_summary_thinking_prioritizing',
    description: 'daily_summary_thinking_prioritizing_desc',
    step: STEP_CONTEXT_SELECTION,
    after: 80,
  },
  {
    message: 'daily_summary_thinking_preparing',
    description: 'daily_summary_thinking_preparing_desc',
    step: STEP_CONTEXT_SELECTION,
    after: 90,
  },
];

export interface DailyBriefThinkingStepsProps {
  /** "full" also lists the steps that are over. */
  displayMode?: 'full' | 'animationOnly';
}

/** What the assistant is doing while a brief is being written. */
export function DailyBriefThinkingSteps({ displayMode = 'full' }: DailyBriefThinkingStepsProps) {
  const { t } = useTranslation();
  // How many entries have begun, not an index. It starts at 1 so that the first message shows at
  // once, without a timer.
  const [count, setCount] = useState(1);
  useEffect(() => {
    // All delays count from the mount, so they don't add up. After slice(1), place is one less
    // than the table index, and the count is one more than that index, hence + 2: the calendar
    // entry has index 2 and place 1, so after 20 seconds the count becomes 3.
    const timers = dailyBriefThinkingSteps
      .slice(1)
      .map(({ after }, place) => setTimeout(() => setCount(place + 2), after * 1000));
    // Without this, timers would outlive the component, and a repeated mount would run two sets at
    // once.
    return () => timers.forEach(clearTimeout);
  }, []);
  // The newest entry comes last. None is marked terminal, not even the one at 90 seconds, which
  // therefore stays for as long as this is mounted.
  const updates = dailyBriefThinkingSteps.slice(0, count).map(
    ({ step, message, description, search }): ProgressUpdate => ({
      step,
      message: t(message),
      description: description ? t(description) : '',
      searches: search ? [{ query: t(search) }] : [],
      context: [],
      agentId: '',
      terminal: false,
    }),
  );
  return (
    <ServerDrivenProgress
      isWaitingForResponse
      isInBackground
      updates={updates}
      displayMode={displayMode}
    />
  );
}
