/*
 * Binds two groups of listeners to a player and turns its events into log entries. Both write
 * through the same log function and share a meter, which gathers stalls and times while the
 * recording plays and gives its summary when the player is disposed. All of it starts over, with a
 * new meter, when the player or the log function changes.
 */
import { useEffect } from 'react';
import { VideoEventName as Name } from '../logging/video-event.ts';
import { PlaybackMeter } from './playback-meter.ts';
import type { Player } from './player/player.ts';
import { bindPlayerEvents } from './player/player-events.ts';
import { readAudioTracks } from './player/read-tracks.ts';
import type { LogVideoAction } from './use-playback-logger.ts';

/** Logs how a recording plays, from its first picture to the end of the look at it. */
export function usePlaybackEvents(player: Player, log: LogVideoAction): void {
  useEffect(() => {
    const start = performance.now();
    // Both load times count from the start of this effect, not from the click on play.
    const sinceStart = () => ({ duration_ms: Math.round(performance.now() - start) });
    const meter = new PlaybackMeter(player);
    let hasPlayed = false;
    log(Name.PlayerRendered);
    const unbindOnce = bindPlayerEvents(
      player,
      {
        play: () => log(Name.FirstClickPlay),
        loadedmetadata() {
          log(Name.VideoMetadataLoaded);
          log(Name.TimeToLoad, sinceStart());
          if (readAudioTracks(player).length > 1) log(Name.HasMultipleAudioTracks);
        },
        canplaythrough: () => log(Name.TimeToBuffer, sinceStart()),
        // The player still answers while it goes.
        dispose() {
          log(Name.ClosePreview);
          for (const [name, fields] of meter.summarize()) log(name, fields);
        },
      },
      true,
    );
    const unbind = bindPlayerEvents(player, {
      playing() {
        if (meter.endStall()) log(Name.VideoStalledResume);
        // The flag is read before it's set, so only the first playing event says that the video
        // starts; later ones, also those after a pause or a stall, say that it resumes.
        log(hasPlayed ? Name.VideoResumesPlaying : Name.VideoStartsPlaying);
        hasPlayed = true;
        meter.notePlaying();
      },
      pause: () => log(Name.VideoPaused),
      seeked: () => log(Name.SeekVideo),
      timeupdate: () => meter.noteTime(),
      waiting() {
        // Before the first picture, and after a jump, it's loading that takes the time.
        if (hasPlayed && !player.seeking() && meter.beginStall()) log(Name.VideoStalled);
      },
      error: () => log(Name.MediaError, { code: player.error()?.code }),
    });
    // The closing events are logged only if the player is disposed before this takes the listeners
    // off.
    return () => {
      unbindOnce();
      unbind();
    };
  }, [player, log]);
}
