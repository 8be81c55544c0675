/** What the assistant says, drawn: its text with sources, and its cards. */

export type { AnswerHandlers, LargePicture } from './actions/answer-handlers.ts';
export { toPlainText } from './actions/copy-answer.ts';
export {
  SuggestedQueryChips,
  type SuggestedQueryChipsProps,
} from './actions/suggested-query-chips.tsx';
export type { AnswerCard, AnswerCardRenderer, CardAction } from './answer-card.ts';
export { drawnCardTypes } from './cards/card-renderers.tsx';
export { DocumentIcon } from './documents/document-icon.tsx';
export { openSourceDocument } from './documents/open-document.ts';
export { AiDisclaimerModal } from './feedback/ai-disclaimer-modal.tsx';
export {
  AnswerFeedbackModal,
  type AnswerFeedbackModalProps,
} from './feedback/answer-feedback-modal.tsx';
export { FeedbackDisclaimer } from './feedback/feedback-disclaimer.tsx';
export { useSendFeedback } from './feedback/use-send-feedback.ts';
export { MarkdownResponse, type MarkdownResponseProps } from './markdown/markdown-response.tsx';
export { ShortResponse, type ShortResponseProps } from './markdown/short-response.tsx';
export {
  ConversationMessageList,
  type ConversationMessageListProps,
} from './messages/conversation-message-list.tsx';
export {
  ServerDrivenProgress,
  type ServerDrivenProgressProps,
} from './progress/server-driven-progress.tsx';

// Picking results from answers

export {
  type AnswerSelection,
  AnswerSelectionContext,
} from './selection/answer-selection.ts';
