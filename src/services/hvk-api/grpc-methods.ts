import type { GrpcMethods } from './contract.ts';

/** Everything that the service offers under `grpc`. */
export function createGrpcMethods(): GrpcMethods {
  return {};
}
