/** A chat turn: what the client sends, what the answer stream brings, and the service of both. */
export * from './generated/context-engine/conversation-message_pb.ts';
export * from './generated/context-engine/conversation-request_pb.ts';
export * from './generated/context-engine/conversation-response_pb.ts';
export * from './generated/context-engine/conversations_pb.ts';
export * from './generated/context-engine/document_pb.ts';
export * from './generated/context-engine/progress-update_pb.ts';
export * from './generated/context-engine/query-suggestions_pb.ts';
