/**
 * What is offered to somebody who types: questions to ask, and work apps that they name but haven't
 * connected.
 */

export {
  ConnectorSuggestionBanners,
  type ConnectorSuggestionBannersProps,
} from './apps/connector-suggestion-banners.tsx';
export {
  type ConnectorSuggestion,
  useConnectorSuggestions,
} from './apps/use-connector-suggestions.ts';
export {
  type ConnectorsActivation,
  useConnectorsActivation,
} from './apps/use-connectors-activation.ts';
export {
  type UseQuerySuggestionsOptions,
  useQuerySuggestions,
} from './questions/use-query-suggestions.ts';
