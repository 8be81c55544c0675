/** The agents that the assistant builds for a user. */
export * from './generated/context-engine/agentic-apps_pb.ts';
