/** What the assistant says, drawn: its text with sources, and its cards. */

export type { AnswerCard, AnswerCardRenderer } from './answer-card.ts';
export { DocumentIcon } from './documents/document-icon.tsx';
export { openSourceDocument } from './documents/open-document.ts';
export { MarkdownResponse, type MarkdownResponseProps } from './markdown/markdown-response.tsx';
export {
  ConversationMessageList,
  type ConversationMessageListProps,
} from './messages/conversation-message-list.tsx';
