import { isRecord } from '#mesh/is-record.ts';
import type { Player } from './player.ts';

export interface AudioTrack {
  id: string;
  label: string;
  language: string;
  /** Enabling one silences the others. */
  enabled: boolean;
}

export function readAudioTracks(player: Player): AudioTrack[] {
  return listOf(player.audioTracks(), isAudioTrack);
}

export interface SubtitleTrack {
  kind: string;
  language: string;
  mode: string;
}

export function readSubtitleTracks(player: Player): SubtitleTrack[] {
  return listOf(player.textTracks(), isTextTrack).filter(({ kind }) => kind === 'subtitles');
}

/** The player's lists have a length and numbered entries, but are no arrays. */
function listOf<Track>(list: unknown, isTrack: (value: unknown) => value is Track): Track[] {
  if (typeof list !== 'object' || list === null || !('length' in list)) return [];
  return Array.from({ length: Number(list.length) }, (_, index): unknown =>
    Reflect.get(list, index),
  ).filter(isTrack);
}

function isAudioTrack(value: unknown): value is AudioTrack {
  return isRecord(value) && 'enabled' in value && 'language' in value;
}

function isTextTrack(value: unknown): value is SubtitleTrack {
  return isRecord(value) && 'mode' in value && 'kind' in value;
}
