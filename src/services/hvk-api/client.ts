import { get, getp } from '#mesh/services.ts';
import type { ApiClient } from './contract.ts';

const service: ApiClient = getp('hvk-api');

/** The service's methods as functions, for workers that hand them on. */
export const {
  callApiV2,
  callApiV2WithResponseHeaders,
  fetchChannelRecommendations,
  fetchChannelSearchResults,
  fetchMultimediaPreview,
  fetchOmniboxRecommendations,
  fetchOriginalImage,
  fetchSearchByImageEmbedding,
  fetchSearchResults,
  fetchUploadQueryImage,
  fetchUpstreamForConnection,
  fetchVideoFullSummary,
} = service;

/** Calls of the gRPC routes, which answer with streams. */
export const { grpc } = get('hvk-api');
export const { genQuerySuggestions } = grpc;

export { ValueType } from '#schemas/persistent-store.ts';
export { persistentStoreKeyValue } from '#services/persistent-store/key-value.ts';
export { PersistentStoreError } from '#services/persistent-store/persistent-store-error.ts';
export {
  createMigratingPersistentStoreStorage,
  createPersistentStoreStorage,
} from '#services/persistent-store/storage-adapter.ts';
