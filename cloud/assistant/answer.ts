import type { MessageInitShape } from '@bufbuild/protobuf';
import type {
  ConversationMessageProto,
  DocumentInfo,
  ToolCallSchema,
  UserMessageProto,
} from '#schemas/conversation.ts';
import type { FlairEnvelopeSchema } from '#schemas/flair.ts';
import type { RequestContext } from '../request-context.ts';
import type { OtherLanguage } from './languages/language.ts';

export type CardInit = MessageInitShape<typeof FlairEnvelopeSchema>;

/** What the user has said last, and everything before it. */
export interface Question {
  text: string;
  /** In which the user wants to be answered, unless that is English. Skills answer in English all the same. */
  language?: OtherLanguage | undefined;
  message: UserMessageProto;
  history: readonly ConversationMessageProto[];
  /** The document that the conversation works on; empty when there is none. */
  draft: string;
  /** The template and the tone that the draft was written with. */
  draftedWith?: { templateId: string; voiceId: string };
  /** The language model that the user has chosen, if any. */
  model?: string;
  /** The user's time zone by its name: "Europe/Paris". */
  timeZone?: string | undefined;
  /** Types of cards that the client can draw. */
  cardTypes: readonly string[];
  /** Where the user wants it to look: everywhere unless told. */
  searchesIn?: 'everything' | 'given' | 'web' | undefined;
  /** Names the feature of the client that asks. */
  source?: string;
}

export interface Answer {
  /** Markdown. "[1]" stands for the cited document with that index. */
  text: string;
  /** An answer that clients show in another way than as words. `text` is empty then. */
  json?: { content: unknown };
  agentId?: string;
  cited?: DocumentInfo[];
  /** It only says that there is no answer: nobody is to be led to such a question. */
  isRefusal?: true;
  /** Types of apps that the user could connect to get an answer. */
  missingApps?: readonly string[];
  /** What the user may want to ask next. */
  followUps?: string[];
  cards?: CardInit[];
  /** Tools that the client is to run. */
  toolCalls?: MessageInitShape<typeof ToolCallSchema>[];
  /** The whole document, as the answer changes it. */
  draft?: string;
  /** The tone that the user has asked for in words. */
  voiceId?: string;
}

/** One thing that the assistant can do. Undefined when the question asks for something else. */
export type Skill = (question: Question, context: RequestContext) => Answer | undefined;
