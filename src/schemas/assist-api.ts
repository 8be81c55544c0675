/** What the assistant writes without a conversation, and what it keeps for its users. */
export * from './generated/context-engine/assist-api_pb.ts';
