/*
 * Assembles the `hvk-api` service and registers it with the mesh. Its own methods do little more
 * than put positional arguments into the shape that a fetching function takes, and wrap the work
 * in `cancellable`. That gives each call its own abort signal, which is triggered when a remote
 * listener unsubscribes. The work starts with the call, not with a subscription.
 */
import { provide } from '#mesh/services.ts';
import { cancellable } from './cancellable.ts';
import type { HvkApiService } from './contract.ts';
import { setGrpcBaseUrl } from './grpc-client.ts';
import { createGrpcMethods } from './grpc-methods.ts';
import { fetchMultimediaPreview, fetchOriginalImage } from './previews.ts';
import { callRoute } from './route-calls.ts';
import { fetchChannelRecommendations, fetchChannelSearchResults } from './search/fetch-channels.ts';
import { fetchRecommendations } from './search/fetch-recommendations.ts';
import { fetchSearchResults, type SearchOptions } from './search/fetch-search-results.ts';
import { fetchUpstreamResults } from './search/fetch-upstream-results.ts';
import { fetchVideoSummary } from './search/fetch-video-summary.ts';

/** Offers `hvk-api`. With a URL, gRPC services are called there. */
export function createApiService(grpcBaseUrl?: string): Readonly<HvkApiService> {
  // Set before the service is provided, so that no call can come in while the address is still the
  // former one.
  if (grpcBaseUrl) setGrpcBaseUrl(grpcBaseUrl);
  // A refused request asks `vesk-auth` what to do and may end in a call of `logout`, see
  // `auth-refusal.ts`.
  return provide('hvk-api', methods, { dependencies: ['vesk-auth', 'logout'] });
}

/**
 * Built when the module loads, and `createGrpcMethods` runs then too, ahead of `createApiService`.
 * Whatever needs the gRPC address has to look it up at the time of a call, as
 * `genQuerySuggestions` does by creating its client within the call.
 */
const methods: HvkApiService = {
  callApiV2: (routeName, argument, auth, extraInit) =>
    cancellable(async (signal) => {
      // Callers of this one get the result alone; the method below passes on everything that
      // `callRoute` resolves to.
      const { result } = await callRoute(routeName, argument, { auth, extraInit, signal });
      return result;
    }),
  callApiV2WithResponseHeaders: (routeName, argument, auth, extraInit) =>
    cancellable((signal) => callRoute(routeName, argument, { auth, extraInit, signal })),
  fetchChannelRecommendations: () => cancellable(fetchChannelRecommendations),
  fetchSearchResults: (
    query,
    filters = [],
    disableSpellCorrection = false,
    messagesVerticalEnabled = false,
    multimediaVerticalEnabled = false,
    searchBlockRankingEnabled = false,
    disableNlpQueryUnderstanding = false,
    queryImageEmbedding,
    queryImageId,
    multimediaSearchMode,
  ) => {
    // From here on the options go by name. The switches have defaults, so they are off when a
    // caller omits them; the image fields and the search mode have none and may be undefined.
    const options: SearchOptions = {
      disableSpellCorrection,
      messagesVerticalEnabled,
      multimediaVerticalEnabled,
      searchBlockRankingEnabled,
      disableNlpQueryUnderstanding,
      queryImageEmbedding,
      queryImageId,
      multimediaSearchMode,
    };
    return cancellable((signal) => fetchSearchResults(query, filters, options, signal));
  },
  fetchChannelSearchResults: (query) =>
    cancellable((signal) => fetchChannelSearchResults(query, signal)),
  fetchUpstreamForConnection: (query, connection, filters = []) =>
    cancellable((signal) => fetchUpstreamResults(query, connection, filters, signal)),
  // How the text is made matters only in pages.
  fetchMultimediaPreview: (url, _useBufferEncoding, size) =>
    cancellable((signal) => fetchMultimediaPreview(url, size, signal)),
  fetchOriginalImage: (url) => cancellable((signal) => fetchOriginalImage(url, signal)),
  fetchVideoFullSummary: (argument) => cancellable((signal) => fetchVideoSummary(argument, signal)),
  fetchSearchByImageEmbedding: (queryImageEmbedding) =>
    cancellable(async (signal) => {
      // Searches by the image alone, with an empty query and no filters. The spread makes a new
      // object, so the embedding of one search never gets into the shared `plainSearch`. The
      // caller receives just the list of results.
      const options = { ...plainSearch, queryImageEmbedding };
      return (await fetchSearchResults('', [], options, signal)).results;
    }),
  fetchUploadQueryImage: (argument) =>
    cancellable(async (signal) => {
      const { result } = await callRoute('nzqUploadQueryImage', argument, { signal });
      return result;
    }),
  fetchOmniboxRecommendations: (maxRecommendations) =>
    cancellable((signal) => fetchRecommendations(maxRecommendations, signal)),
  grpc: createGrpcMethods(),
};

/**
 * Declared after `methods`, which is fine because it is read only when a search runs, after the
 * module has loaded.
 */
const plainSearch: SearchOptions = {
  disableSpellCorrection: false,
  messagesVerticalEnabled: false,
  multimediaVerticalEnabled: false,
  searchBlockRankingEnabled: false,
  disableNlpQueryUnderstanding: false,
};
