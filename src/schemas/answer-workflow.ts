/** How the server came to an answer: diagnostics, settings and timing. */
export * from './generated/context-engine/answer-handler-config_pb.ts';
export * from './generated/context-engine/answer-workflow_pb.ts';
export * from './generated/context-engine/statement-engine_pb.ts';
