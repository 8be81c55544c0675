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

/** Its calls answer with streams. */
export const { grpc } = get('hvk-api');
