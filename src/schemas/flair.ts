/** The rich components that an answer carries beside its text, and what users do with them. */
export * from './generated/vesk/flair/chart_pb.ts';
export * from './generated/vesk/flair/confirm-prompt_pb.ts';
export * from './generated/vesk/flair/connector-card_pb.ts';
export * from './generated/vesk/flair/cowork-background-task_pb.ts';
export * from './generated/vesk/flair/envelope_pb.ts';
export * from './generated/vesk/flair/follow-up-link_pb.ts';
export * from './generated/vesk/flair/glossary-annotation_pb.ts';
export * from './generated/vesk/flair/image-card_pb.ts';
export * from './generated/vesk/flair/image-set_pb.ts';
export * from './generated/vesk/flair/payload_pb.ts';
export * from './generated/vesk/flair/people-disambiguation_pb.ts';
export * from './generated/vesk/flair/question-prompt_pb.ts';
export * from './generated/vesk/flair/refinement-card_pb.ts';
export * from './generated/vesk/flair/search-results_pb.ts';
export * from './generated/vesk/flair/shared_pb.ts';
export * from './generated/vesk/flair/video-card_pb.ts';
