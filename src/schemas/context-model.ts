/** The typed values that the assistant's workflows pass around, working hours among them. */
export * from './generated/context-engine/context-model_pb.ts';
