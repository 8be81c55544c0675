/** Conversations as the server keeps, lists and deletes them. */
export * from './generated/context-engine/stored-conversations_pb.ts';
