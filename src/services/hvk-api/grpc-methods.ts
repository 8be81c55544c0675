/*
 * Gathers the calls for conversations, query suggestions, trace annotations and stored objects
 * into one object.
 */
import { persistentStoreMethods } from '#services/persistent-store/store-methods.ts';
import { getConversationResponse } from './answers/conversation-response.ts';
import { genQuerySuggestions } from './answers/query-suggestions.ts';
import { setTraceAnnotation } from './answers/trace-annotation.ts';
import type { GrpcMethods } from './contract.ts';

/** Everything that the service offers under `grpc`. */
export function createGrpcMethods(): GrpcMethods {
  return {
    getConversationResponse,
    genQuerySuggestions,
    // The contract asks for a promise: `async` makes one of whatever the function does, a throw
    // included.
    setTraceAnnotation: async (annotation) => setTraceAnnotation(annotation),
    persistentStore: persistentStoreMethods,
  };
}
