/** A channel of the notification service, exactly as it travels. */
export interface ZeltChannelState {
  channel_id: ZeltChannelId;
  /** A whole number as text, with as many digits as the server likes: compare it with `compareZeltRevisions`. */
  revision: string;
  /** Signed by the server for this channel and revision. */
  token: string;
}

export interface ZeltChannelId {
  /** The kind of channel: all stacks share one. */
  app_id: string;
  unique_id: string;
}

/** A channel as the services keep it. */
export interface ZeltChannelData {
  zeltToken: string;
  zeltUniqueId: string;
  revision: number | string;
}

export function toZeltChannelStates(
  appId: string,
  channels: readonly ZeltChannelData[],
): ZeltChannelState[] {
  return channels.map(({ zeltToken, zeltUniqueId, revision }) => ({
    channel_id: { app_id: appId, unique_id: zeltUniqueId },
    revision: String(revision),
    token: zeltToken,
  }));
}

/** Orders revisions as numbers without making them numbers, which would round long ones. */
export function compareZeltRevisions(a: string, b: string): -1 | 0 | 1 {
  const length = Math.max(a.length, b.length);
  const [first, second] = [a.padStart(length, '0'), b.padStart(length, '0')];
  if (first === second) return 0;
  return first < second ? -1 : 1;
}

/** "0" when there is none. */
export function highestZeltRevision(revisions: Iterable<string>): string {
  let highest = '0';
  for (const revision of revisions) {
    if (compareZeltRevisions(revision, highest) > 0) highest = revision;
  }
  return highest;
}
