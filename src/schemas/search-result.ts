/** Results of the search service and the vocabulary that they share with the rest of the cloud. */
export * from './generated/vesk/client-context_pb.ts';
export * from './generated/vesk/search-enums_pb.ts';
export * from './generated/vesk/search-result_pb.ts';
export * from './generated/vesk/transcript_pb.ts';
