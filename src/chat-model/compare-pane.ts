import type { ConversationMessage, ProgressUpdate } from './conversation.ts';

/** One side of a comparison, in which two assistants answer the same question. */
export interface ComparePaneResponse {
  paneId: string;
  status: 'idle' | 'thinking' | 'streaming' | 'complete' | 'error';
  messages: ConversationMessage[];
  error?: string;
  progressUpdates: ProgressUpdate[];
  /** Milliseconds since the epoch. */
  requestStartTime?: number;
  completionDurationMs?: number;
  serverConversationId?: string;
}
