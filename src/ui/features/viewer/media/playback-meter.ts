/*
 * Collects figures on one playback and turns them into a list of named measures. Its owner reports
 * what happens: that playback runs, that time has moved on, that a stall begins or ends. The sums
 * grow in private fields until summarize reads them. Reading doesn't reset them, so a second call
 * covers the whole time again.
 */
import { VideoEventName as Name } from '../logging/video-event.ts';
import type { Player } from './player/player.ts';
import { readQualities, readTransfer } from './player/quality-levels.ts';

/** Seconds: what lies further apart was a jump. */
const longestStep = 2;

type Measure = readonly [Name, Readonly<Record<string, unknown>>];

/** Counts how long and how smoothly a recording plays. */
export class PlaybackMeter {
  readonly #player: Player;
  readonly #secondsByQuality: Record<string, number> = {};
  #firstPlay: number | undefined;
  #firstFrame: number | undefined;
  #stallStart: number | undefined;
  #stalls = 0;
  #stallTime = 0;
  #seconds = 0;
  #lastTime: number | undefined;

  constructor(player: Player) {
    this.#player = player;
    player.one('play', () => {
      this.#firstPlay = performance.now();
    });
  }

  notePlaying(): void {
    // Playback may go on from another place, so the next step is measured from here.
    this.#lastTime = this.#player.currentTime();
    // The wait for the first frame is taken once, and only after a 'play' event: play at 1200 ms
    // and playing at 1550 ms give 350.
    if (this.#firstFrame !== undefined || this.#firstPlay === undefined) return;
    this.#firstFrame = performance.now() - this.#firstPlay;
  }

  noteTime(): void {
    const time = this.#player.currentTime() ?? 0;
    const step = time - (this.#lastTime ?? time);
    this.#lastTime = time;
    // The last time has already moved, so a jump is left out but the step after it counts again.
    // From 10 to 10.25 adds 0.25 s; from 10 to 40 adds nothing, nor does a step back.
    if (step <= 0 || step > longestStep || this.#player.seeking()) return;
    this.#seconds += step;
    const quality = this.#quality();
    this.#secondsByQuality[quality] = (this.#secondsByQuality[quality] ?? 0) + step;
  }

  /** Answers whether the recording has only now stopped. */
  beginStall(): boolean {
    // Several waiting events in a row are one stall, counted from the first.
    if (this.#stallStart !== undefined) return false;
    this.#stallStart = performance.now();
    this.#stalls += 1;
    return true;
  }

  endStall(): boolean {
    if (this.#stallStart === undefined) return false;
    this.#stallTime += performance.now() - this.#stallStart;
    this.#stallStart = undefined;
    return true;
  }

  summarize(): Measure[] {
    // A stall that is still open is closed first, or its time would be missing.
    this.endStall();
    const seconds = this.#seconds;
    const measures: Measure[] = [];
    const add = (name: Name, value: number, fields = {}) =>
      measures.push([name, { value, ...fields }]);
    if (seconds > 0) {
      add(Name.PlayDurationMs, seconds * 1000, {
        video_quality: this.#quality(),
        play_duration_seconds_quality_breakdown: JSON.stringify(this.#secondsByQuality),
      });
    }
    if (this.#firstFrame !== undefined) add(Name.TimeToFirstFrame, this.#firstFrame);
    // Nothing played would mean a division by zero.
    if (seconds > 0) {
      add(Name.StallsPerSecondOfPlayback, this.#stalls / seconds);
      add(Name.TotalStallDurationOverTotalPlaybackDuration, this.#stallTime / seconds);
    }
    const { droppedVideoFrames: dropped, totalVideoFrames: total = 0 } =
      this.#player.getVideoPlaybackQuality() ?? {};
    // Without frame counts both measures are left out. 3 dropped of 600 give a share of 0.005.
    if (typeof dropped === 'number') {
      add(Name.DroppedVideoFrames, dropped);
      if (total > 0) add(Name.DroppedVideoFramesOverTotalVideoFrames, dropped / total);
    }
    const transfer = readTransfer(this.#player);
    if (transfer && transfer.milliseconds > 0) {
      // 3,000,000 bytes in 1500 ms give 2,000,000 a second.
      const bytesPerSecond = transfer.bytes / (transfer.milliseconds / 1000);
      add(Name.NetworkBandwidthBytesPerSecond, bytesPerSecond);
    }
    return measures;
  }

  #quality(): string {
    // Steps without a known quality are summed under 'unknown', so the breakdown still adds up to
    // the whole.
    return readQualities(this.#player)?.selected?.label ?? 'unknown';
  }
}
