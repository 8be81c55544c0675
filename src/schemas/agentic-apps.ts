/** The agents that the assistant builds for a user. */
export * from './generated/context-engine/agentic-apps_pb.ts';
export * from './generated/context-engine/build-app_pb.ts';
export * from './generated/context-engine/run-app_pb.ts';
