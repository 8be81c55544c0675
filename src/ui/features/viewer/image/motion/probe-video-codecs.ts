import { readMp4Tracks } from './read-mp4-tracks.ts';

/** Only what the browser is sure of: a film that doesn't start would hide the photo. */
export function canPlayFilm(film: Uint8Array<ArrayBuffer>): boolean {
  const videos = readMp4Tracks(film).filter(({ type }) => type === 'video');
  const probe = document.createElement('video');
  return (
    videos.length > 0 &&
    videos.every(({ codec }) => probe.canPlayType(`video/mp4; codecs="${codec}"`) === 'probably')
  );
}
