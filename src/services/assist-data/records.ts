import type { ChatSource } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import type { AssistAccess } from './list-assist-user-data.ts';

/** What every item has that the assistant keeps in the cloud. */
export interface AssistRecord {
  /** Given by the client. */
  id: string;
  /** Given by the cloud; absent or empty until the first save has been answered. */
  dataId?: string | undefined;
  /** Revision of the cloud's copy: higher is newer. */
  rev?: number | undefined;
}

/** What a page gets to know of records on this machine and in the cloud. */
export interface RecordChanges<Item> {
  records: ShownRecord<Item>[];
  deletedIds: string[];
  /** The records are all that there are. */
  isWhole?: boolean;
}

export interface ShownRecord<Item> {
  item: Item;
  /** Goes up with each change. */
  step: number;
}

/** Who hands in a record, and the last step of it that they have seen. */
export interface PageView {
  page: string;
  step: number;
}

/** A conversation with the writing assistant, and what it has written. */
export interface ComposeSession extends AssistRecord {
  /** Milliseconds since the epoch. */
  lastUpdated?: number;
  messagesHistory: ChatMessage[];
  sources: ChatSource[];
  artifacts: unknown[];
  customMode?: unknown;
  edits?: SessionEdits;
  /** What was written elsewhere at the same time as the draft, the oldest first. */
  otherTexts?: OtherText[];
}

/** Tells whether one copy of a session has grown out of another. */
export interface SessionEdits {
  /** How often each machine has changed it, by an id that the machine has until it ends. */
  counts: Readonly<Record<string, number>>;
  /** The session's `lastUpdated`. Where the two differ, an older version has written without counting. */
  at: number;
}

export interface OtherText {
  markdown: string;
  /** Milliseconds since the epoch. */
  time: number;
}

interface SharedRecord extends AssistRecord {
  name: string;
  description: string;
  sources: ChatSource[];
  messagesHistory?: ChatMessage[];
  accessType?: AssistAccess;
  isOwned?: boolean;
  ownerId?: string;
  createdAt?: number;
}

export interface ComposeVoice extends SharedRecord {
  redraftedSamples?: { contentType: string; text: string }[];
  originalSamples?: { contentType: string; text: string }[];
}

export interface AssistCustomTemplate extends SharedRecord {
  type?: 'custom' | 'default';
  /** Markdown. */
  templateContent: string;
  contentType?: string;
}

/** Something to ask the assistant on pages that it fits. */
export interface AssistAction extends AssistRecord {
  type: string;
  title: string;
  condition: AssistActionCondition;
  instruction: { type: 'single_message'; message: string };
  accessConfig: { type: 'user' } | { type: 'team'; isOwned: boolean };
}

export type AssistActionCondition =
  | { type: 'web_url'; url_pattern: string }
  | { type: 'doc_type'; doc_type_prefix: string }
  | { type: 'any'; conditions: AssistActionCondition[] };
