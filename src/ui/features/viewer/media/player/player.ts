import videojs from 'video.js';
import 'video.js/dist/video-js.css';
import { i18n } from '#i18n/i18n.ts';
import { isPlainMedia } from './media-address.ts';
import './player.css.ts';

export type Player = ReturnType<typeof videojs>;

export interface PlayerSource {
  address: string;
  /** The address of a picture that is shown until a film plays. */
  poster?: string | undefined;
  isAudio: boolean;
  label: string;
}

/** Puts a player into an element. It has no controls of its own. */
export function createPlayer(
  container: HTMLElement,
  { address, poster, isAudio, label }: PlayerSource,
): Player {
  const element = document.createElement(isAudio ? 'audio' : 'video');
  element.className = 'video-js';
  element.crossOrigin = 'use-credentials';
  element.setAttribute('playsinline', '');
  container.append(element);
  const player = videojs(element, {
    controls: false,
    fill: true,
    preload: 'auto',
    // The player's keys would reach the page below.
    userActions: { click: false, doubleClick: false, hotkeys: false },
    bigPlayButton: false,
    controlBar: false,
    errorDisplay: false,
    textTrackSettings: false,
    // All that is left of its own texts, which would be English.
    language: 'here',
    languages: { here: { '{1} is loading.': i18n.t('loading') } },
    html5: {
      // The browser's own way knows neither qualities nor tracks.
      vhs: { overrideNative: true, withCredentials: true },
      nativeAudioTracks: false,
      nativeTextTracks: false,
      nativeVideoTracks: false,
    },
    sources: [sourceOf(address)],
    ...(poster && { poster }),
  });
  player.el().setAttribute('aria-label', label);
  // Films that break off may have none. A picture's failure reaches only those who listen on the way down.
  const dropPoster = ({ target }: Event) => {
    if (target instanceof HTMLImageElement) player.poster('');
  };
  player.el().addEventListener('error', dropPoster, true);
  // The poster would hide the place that somebody looks for.
  player.one('seeking', () => player.poster(''));
  return player;
}

export function sourceOf(address: string): { src: string; type?: string } {
  return { src: address, ...(!isPlainMedia(address) && { type: 'application/x-mpegURL' }) };
}

/** A refused start is no error: browsers want a click before anything makes a sound. */
export function startPlaying(player: Player): void {
  player.play()?.catch(() => {});
}

export function togglePlaying(player: Player): void {
  // What has failed plays again only from its beginning.
  if (player.error()) player.src(player.currentSources());
  if (player.paused()) startPlaying(player);
  else player.pause();
}
