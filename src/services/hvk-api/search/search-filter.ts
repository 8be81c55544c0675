/** What a search is narrowed to. Plain data: it stands in addresses and crosses processes. */
export type SearchFilter =
  | Filter<'connector', { connectorId: string }>
  | Filter<'contentType', { key: string }>
  | Filter<'person', { email?: string | undefined; displayName?: string | undefined }>
  | Filter<'lastUpdated', { start?: Instant | undefined; end?: Instant | undefined }>
  | Filter<'channel', { channelId: string; channelName?: string; channelType?: string }>
  /** These two are applied to the results that are shown, never sent. */
  | Filter<'ocr' | 'verified', object>;

interface Filter<Type extends string, Parameters> {
  id: string;
  type: Type;
  parameters: Parameters;
}

/** A date, its ISO text or its milliseconds since the epoch. */
export type Instant = Date | string | number;
