/** The chat with the assistant: what other features put into it and what they take from it. */

export type * from './chat-part.ts';
