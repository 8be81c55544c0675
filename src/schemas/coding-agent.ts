/** The events of cowork sessions, as they stream. */
export * from './generated/coding-agent/session-events_pb.ts';
