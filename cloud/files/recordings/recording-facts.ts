import type { SpokenLine } from '../../workspace/generate-items.ts';

/** What the cloud knows of a sample that its contents don't tell. */
export interface RecordingFacts {
  seconds: number;
  /** Whether there is a sheet of small pictures. */
  hasTiles?: boolean;
  /** Qualities in which it can be played, the best first. */
  streams?: readonly Stream[];
  /** Heights of the sound from 0 to 100. */
  waveform?: readonly number[];
  transcript?: readonly SpokenLine[];
  /** Captions by language, beside those in the language that is spoken. */
  captions?: Readonly<Record<string, readonly SpokenLine[]>>;
}

export interface Stream {
  name: string;
  /** Pixels. */
  width: number;
  height: number;
  bitsPerSecond: number;
  /** The codec as browsers name it: "avc1.640028". */
  codec: string;
}
