/**
 * What a search is narrowed to. Plain data: it is compared by value, stands in addresses and crosses
 * processes. What only the interface needs may be missing in filters that were typed or stored.
 */
export type SearchFilter =
  | Filter<
      'connector',
      { connectorId: string; displayName?: string; iconLightSrc?: string; iconDarkSrc?: string }
    >
  | Filter<'contentType', { key: string; label?: string }>
  | Filter<
      'person',
      {
        email?: string | undefined;
        displayName?: string | undefined;
        profilePhotoUrl?: string | undefined;
      }
    >
  | Filter<
      'lastUpdated',
      { title?: string; start?: Instant | undefined; end?: Instant | undefined }
    >
  | Filter<
      'channel',
      { channelId?: string | undefined; channelName?: string; channelType?: string }
    >
  /** These two filters are applied to the results that are shown, never sent. */
  | Filter<'ocr' | 'verified', object>;

interface Filter<Type extends string, Parameters> {
  id: string;
  type: Type;
  parameters: Parameters;
}

/** A date, its ISO text or its milliseconds since the epoch. */
export type Instant = Date | string | number;
