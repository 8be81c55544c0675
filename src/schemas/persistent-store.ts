/** The server-side store of small objects. */
export * from './generated/persistent-store/persistent-store_pb.ts';
