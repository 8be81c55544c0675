import { i18n, type PlainMessageKey } from '#i18n/i18n.ts';
import { ProgressUpdateStep } from '#schemas/conversation.ts';
import type { Conversation, ProgressUpdate } from './conversation.ts';

/** How far the work on an answer has got. Steps come in any order and repeat. */
export const ProgressStep = ProgressUpdateStep;

export interface ProgressLabelOptions {
  /** Answers say what they search and read, not only that they do. */
  showsDescriptions?: boolean;
  /** The conversation has a draft, which the answer writes. */
  hasDraft?: boolean;
  /** Words of the answer are there already. */
  hasAnswerText?: boolean;
}

const stepLabels: Readonly<Record<number, PlainMessageKey>> = {
  [ProgressStep.STEP_SEARCH]: 'conversation_step_label_searching',
  [ProgressStep.STEP_CONTEXT_SELECTION]: 'conversation_step_label_summarizing',
  [ProgressStep.STEP_SUMMARIZATION]: 'conversation_step_label_summarizing',
  [ProgressStep.STEP_DISCOVERING_TOOLS]: 'conversation_step_label_discovering_tools',
  [ProgressStep.STEP_SELECTING_TOOL]: 'conversation_step_label_selecting_tool',
  [ProgressStep.STEP_TOOL_SELECTED]: 'conversation_step_label_selecting_tool',
  [ProgressStep.STEP_EXECUTING_TOOL_CALL]: 'conversation_step_label_tool_selected',
  [ProgressStep.STEP_RETRIEVING_OPERATION_RESULTS]: 'conversation_step_label_tool_selected',
};

/** Steps whose own words say more than the label. */
const speakingSteps: ReadonlySet<number> = new Set([
  ProgressStep.STEP_SEARCH,
  ProgressStep.STEP_CONTEXT_SELECTION,
  ProgressStep.STEP_INTENT_DETECTION,
  ProgressStep.STEP_DISCOVERING_TOOLS,
  ProgressStep.STEP_SELECTING_TOOL,
  ProgressStep.STEP_TOOL_SELECTED,
  ProgressStep.STEP_EXECUTING_TOOL_CALL,
  ProgressStep.STEP_RETRIEVING_OPERATION_RESULTS,
]);

/** What the assistant is doing, in the user's language; empty when the answer speaks for itself. */
export function progressStepLabel(
  { step, message, description }: Pick<ProgressUpdate, 'step' | 'message' | 'description'>,
  { showsDescriptions, hasDraft, hasAnswerText }: ProgressLabelOptions = {},
): string {
  if (step === ProgressStep.STEP_SUGGESTED_QUERIES_GENERATION) return '';
  if (isWriting(step)) {
    if (hasDraft) return i18n.t('conversation_step_label_drafting');
    return hasAnswerText ? '' : i18n.t('conversation_step_label_summarizing');
  }
  const mayDescribe = showsDescriptions && isSearchOrReading(step);
  const own = (mayDescribe && description) || (speakingSteps.has(step) && message);
  return own || i18n.t(stepLabels[step] ?? 'conversation_step_label_analyzing');
}

/** What the assistant has done for the answer, as texts for a list. */
export function pastProgressSteps(updates: readonly ProgressUpdate[]): string[] {
  return updates.flatMap(({ step, message, description, searches = [] }) => {
    if (isSearchOrReading(step)) {
      return [description || message || [], searches.map(({ query }) => query)].flat();
    }
    return (step === ProgressStep.STEP_INTENT_DETECTION && message) || [];
  });
}

/** All words of the answer and its draft are there, though follow-up questions may still come. */
export function isAnswerWritten(updates: readonly Pick<ProgressUpdate, 'step'>[]): boolean {
  return updates.some(({ step }) => step === ProgressStep.STEP_SUGGESTED_QUERIES_GENERATION);
}

export interface ConversationProgress {
  isWaitingForResponse: boolean;
  /** The assistant writes. */
  isGeneratingResponse: boolean;
  /** All words are there, though follow-up questions may still come. */
  isResponseContentComplete: boolean;
}

export function conversationProgress({
  messages,
  progressUpdates = [],
}: Pick<Conversation, 'messages' | 'progressUpdates'>): ConversationProgress {
  // Until the assistant answers, the steps are those of the answer before.
  const steps = messages.at(-1)?.status === 'pending' ? [] : progressUpdates;
  const isWaitingForResponse = messages.some(
    ({ status }) => status === 'pending' || status === 'streaming',
  );
  const isComplete = isAnswerWritten(steps);
  return {
    isWaitingForResponse,
    isGeneratingResponse: !isComplete && steps.some(({ step }) => isWriting(step)),
    isResponseContentComplete: isComplete || !isWaitingForResponse,
  };
}

function isWriting(step: number): boolean {
  return (
    step === ProgressStep.STEP_RESPONSE_GENERATION_FROM_LLM ||
    step === ProgressStep.STEP_RESPONSE_GENERATION_FROM_AGENT
  );
}

function isSearchOrReading(step: number): boolean {
  return step === ProgressStep.STEP_SEARCH || step === ProgressStep.STEP_CONTEXT_SELECTION;
}
