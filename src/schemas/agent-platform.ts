/** Agents that run on the platform of their own, and how they are set up. */
export * from './generated/vesk/agent-platform/config_pb.ts';
export * from './generated/vesk/agent-platform/runtime_pb.ts';
