import { isRecord } from '#mesh/is-record.ts';
import type { Player } from './player.ts';

export interface QualityLevel {
  /** The id that the player knows the quality by. */
  key: string;
  /** Such as "1080p". */
  label: string;
  /** Such as "HD". */
  sublabel: string | undefined;
}

interface Representation {
  id: string;
  enabled: (isEnabled?: boolean) => boolean;
}

interface Playlist {
  id: string;
  attributes: { NAME?: unknown; RESOLUTION?: unknown };
}

/** What plays lists of qualities, inside the player. */
interface StreamingEngine {
  representations: () => Representation[];
  playlists: { main?: { playlists?: Playlist[] }; media: () => Playlist | undefined };
}

/** The best quality comes first. */
const order = ['2160p', '1440p', '1080p', '720p', '480p', '360p', '240p', '144p'];

const badges: Readonly<Record<string, string>> = {
  '2160p': '4K',
  '1440p': '2K',
  '1080p': 'HD',
  '720p': 'HD',
};

/** Undefined for what is played as it is, and for sound alone. */
export function readQualities(player: Player) {
  const engine = findEngine(player);
  const current = engine?.playlists.media();
  if (!engine || !current?.attributes.RESOLUTION) return undefined;
  const known = new Map(engine.playlists.main?.playlists?.map((list) => [list.id, list]));
  const representations = engine.representations();
  const place = ({ label }: QualityLevel) =>
    order.includes(label) ? order.indexOf(label) : order.length;
  const levels = representations
    .flatMap(({ id }): QualityLevel[] => {
      const name = known.get(id)?.attributes.NAME;
      return typeof name === 'string' ? [{ key: id, label: name, sublabel: badges[name] }] : [];
    })
    .sort((one, other) => place(one) - place(other));
  return {
    levels,
    selected: levels.find(({ key }) => key === current.id),
    isAutomatic: representations.filter((entry) => entry.enabled()).length > 1,
  };
}

/** Only this one, or all for the player to choose from. An unknown one changes nothing. */
export function chooseQuality(player: Player, key: 'auto' | (string & {})): void {
  const representations = findEngine(player)?.representations() ?? [];
  if (key !== 'auto' && !representations.some(({ id }) => id === key)) return;
  const wanted = representations.filter(({ id }) => key === 'auto' || id === key);
  // Only one that was off before takes the place of what is loaded already.
  if (key !== 'auto') for (const entry of representations) entry.enabled(false);
  for (const entry of wanted) entry.enabled(true);
}

/** Parts of the recording that could not be loaded. */
export function countFailures(player: Player): number {
  return Number(readStatistics(player).mediaRequestsErrored) || 0;
}

/** Of the last list of parts that was played: bytes, and the milliseconds that they took. */
export function readTransfer(player: Player): { bytes: number; milliseconds: number } | undefined {
  const stats = readStatistics(player);
  const [bytes, milliseconds] = [stats.mediaBytesTransferred, stats.mediaTransferDuration];
  if (typeof bytes !== 'number' || typeof milliseconds !== 'number') return undefined;
  return { bytes, milliseconds };
}

function readStatistics(player: Player): Readonly<Record<string, unknown>> {
  const engine: unknown = findEngine(player);
  return isRecord(engine) && isRecord(engine.stats) ? engine.stats : {};
}

function findEngine(player: Player): StreamingEngine | undefined {
  // The flag says that we know that other players may have other ways inside.
  const tech: unknown = player.tech({ IWillNotUseThisInPlugins: true });
  const engine = isRecord(tech) ? tech.vhs : undefined;
  return isEngine(engine) ? engine : undefined;
}

function isEngine(value: unknown): value is StreamingEngine {
  return (
    isRecord(value) && typeof value.representations === 'function' && isRecord(value.playlists)
  );
}
