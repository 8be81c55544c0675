import type { Atom } from 'jotai';
import type { ComponentType, ReactNode } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import type { Conversation, ConversationMessage } from '#chat-model/conversation.ts';
import type { ChatNavigationState } from '#chat-model/launch-request.ts';
import type { PostMessageRequest, UserMessageOptions } from '#chat-model/post-message.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';

/**
 * How another feature joins the chat: the default export of `src/ui/features/<feature>/chat-part.tsx`.
 * Its components get the chat that they stand in as a property and need nothing else of this feature
 * than these types. The module is loaded with the first chat, not with the first page.
 */
export interface ChatPart {
  /** What the user attaches to messages. One feature brings it. */
  attachments?: ChatAttachments;
  /** The buttons at the left below the text field, by ascending order. */
  inputControls?: readonly ChatSlot[];
  /** Beside the messages, such as the document that the chat works on. Draws nothing while there is none. */
  besidePane?: readonly ChatSlot[];
  /** Stands beside the actions of each answer that has ended. */
  belowAnswer?: readonly ChatSlot<{ message: ConversationMessage }>[];
  /**
   * For chats that begin with something of the feature, such as a template to write by. The chat itself
   * does all that its request asks of the assistant.
   */
  open?: (chat: Chat, launch: ChatNavigationState) => void | Promise<void>;
  /**
   * Adds to each message that the user sends, such as the state of a document for the agent that writes
   * it. The chat posts what the last part has answered.
   */
  completeMessage?: (
    chat: Chat,
    request: PostMessageRequest,
  ) => PostMessageRequest | Promise<PostMessageRequest>;
}

export interface ChatSlot<Properties = unknown> {
  /** Unique in the feature. */
  id: string;
  order: number;
  Component: ComponentType<{ chat: Chat } & Properties>;
}

/** Everything is kept by the conversation's id on this machine, and lasts as long as the window. */
export interface ChatAttachments {
  /** Followed by the composer, which sends nothing while files are still being read. */
  stateAtom: (conversationId: string) => Atom<AttachmentsState>;
  /** Above the text: what is attached, how far uploads are, and what went wrong with them. */
  List: ComponentType<{ chat: Chat }>;
  /** The button that attaches something, and its menu. Tells when the user has closed its dialog. */
  AddButton: ComponentType<{
    chat: Chat;
    isDisabled: boolean;
    onChosen?: (() => void) | undefined;
  }>;
  /** Lies over the chat while files are dragged above it. */
  DropOverlay?: ComponentType<{ chat: Chat }>;
  /** Sources with which a chat was opened. Scoped ones hold for the whole conversation. */
  addSources: (conversationId: string, sources: ChatSource[], scope: 'message' | 'chat') => void;
  /** Gives the sources that haven't been sent, and leaves the conversation without them. */
  takeUnsent: (conversationId: string) => ChatSource[];
  /** Takes files that were dropped or pasted. */
  addFiles: (conversationId: string, files: File[]) => void;
  /** What the next message takes along. The chat calls `onSent` when the message is on its way. */
  takeAlong: (chat: Chat) => Promise<{ attachments: SourceDocument[]; onSent: () => void }>;
}

export interface AttachmentsState {
  /** What the next message would take along beside its text. */
  count: number;
  isReading: boolean;
  /** Files that couldn't be taken. */
  failureCount: number;
}

/** One chat on the screen, for everything that stands in it. */
export interface Chat {
  /** The conversation's id on this machine. An empty chat has one too. */
  conversationId: string;
  /** Undefined until the conversation has been read. */
  conversation: Conversation | undefined;
  /** For the next message, and for all further ones where it says so. */
  messageOptions: UserMessageOptions;
  setMessageOptions: (change: (options: UserMessageOptions) => UserMessageOptions) => void;
  /** Resolves when the message is on its way and fails only for what went wrong before. */
  submitMessage: (text: string, options?: SubmitOptions) => Promise<void>;
  focusInput: () => void;
}

export interface SubmitOptions {
  agentIds?: string[];
  /** Go along beside those that the composer holds. */
  attachments?: SourceDocument[];
  /** Says again what was said before: what the composer holds stays there. */
  isRetry?: boolean;
  /** A reply to a shared conversation keeps what was said before it. */
  preserveForkHistory?: boolean;
  /** Settings for this message alone. */
  request?: Partial<Omit<PostMessageRequest, 'conversationId'>>;
}

export type PostMessage = (request: PostMessageRequest, stop: AbortSignal) => void | Promise<void>;

/** A chat in a place of its own, such as the column beside a stack or the preview of an agent. */
export interface ChatPaneProps {
  /**
   * The column beside a stack has its own title row. For building and trying agents there is only the
   * conversation: no title, greeting, suggestions or tools for writing, and questions are markdown.
   */
  variant?: 'default' | 'stack-sidebar' | 'workflow-agent-preview';
  /**
   * Gets each message in place of the conversation service, and brings question and answer into the
   * conversation. The signal comes when the user stops the answer: what it has said stays, settled.
   */
  overridePostUserMessage?: PostMessage;
  /** Leaves the keyboard where it is: the chat has opened by itself. */
  isQuiet?: boolean;
  /** Is sent once, even without text: when the chat opens, or when this comes later. */
  autoSubmitConfig?: { message: string; attachments: SourceDocument[] };
  emptyState?: ReactNode;
  /** The text in the empty field. */
  placeholder?: string;
  /** There is nobody yet who could answer, so nothing can be written. */
  isInputDisabled?: boolean;
  /** Stands in place of the composer. */
  overrideFooter?: ReactNode;
  leftTitleActions?: ReactNode;
  rightTitleActions?: ReactNode;
  /** Stands below the last message. */
  afterMessagesNode?: ReactNode;
}
