/**
 * What the search and the page that shows its results agree on. Times are milliseconds.
 *
 * The page shows the first results at once and mixes in what other sources bring a little later, so
 * that rows don't jump while the user reads them.
 */
export const searchConfig = Object.freeze({
  /** Score of the cloud's first results: with it they keep their places. */
  pinnedServerResultScore: 1,
  /** How many results that are when no threshold is given. */
  defaultLocalMixinPosition: 5,
  /** How many they are at most with a threshold. */
  maxPinnedResults: 5,
  /** The second batch fills the page up to so many rows. */
  minPinnedResults: 10,
  upstreamSearchTimeout: 8000,
  additionalSourcesSearchTimeout: 8000,
  secondBatchResultDelayMs: 1500,
  /** Delay for users whose first batch has nothing from the cloud. */
  nuxSecondBatchResultDelayMs: 5500,
  maxUpstreamResultsPerConnection: 10,
  maxResultsToDisplay: 100,
  initialResultsToDisplay: 30,
  loadMoreResultsToAdd: 20,
});
