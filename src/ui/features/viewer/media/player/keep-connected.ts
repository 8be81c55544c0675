import { type Player, sourceOf, startPlaying } from './player.ts';
import { chooseQuality, countFailures, readQualities } from './quality-levels.ts';
import { readAudioTracks } from './read-tracks.ts';

interface ConnectionOptions {
  /** Where the recording is now, if the cloud answers there. Addresses end after an hour. */
  findAddress: () => Promise<string | undefined>;
  onChange: (isLost: boolean) => void;
}

/** Milliseconds without what it needs until the player gets help, and the longest from one try to the next. */
const [firstPause, longestPause] = [2000, 10_000];

/** `HAVE_FUTURE_DATA`: it can play on. */
const enough = 3;

/**
 * Lets a recording go on where it was as soon as its cloud is back. By itself the player gives up after a
 * failure or two, without a word.
 *
 * @returns what ends it
 */
export function keepConnected(
  player: Player,
  { findAddress, onChange }: ConnectionOptions,
): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let pause = firstPause;
  let isLost = false;
  /** How many failures the player has got over. */
  let failures = 0;

  const setLost = (value: boolean) => {
    if (value !== isLost) onChange(value);
    isLost = value;
  };
  const needsData = () =>
    !player.isDisposed() &&
    !player.ended() &&
    (player.error() !== null || player.readyState() < enough);
  const look = async () => {
    if (!needsData()) return settle();
    const address = await findAddress();
    if (!needsData()) return settle();
    const code = player.error()?.code;
    const hasGivenUp = code === MediaError.MEDIA_ERR_NETWORK || countFailures(player) > failures;
    if (!address) setLost(true);
    else if (isLost || hasGivenUp) {
      setLost(false);
      loadAgain(player, address);
      failures = 0;
    } else if (code) {
      // The film is there, and can't be played.
      return settle();
    }
    pause = Math.min(pause * 2, longestPause);
    timer = setTimeout(look, pause);
  };
  const settle = () => {
    clearTimeout(timer);
    timer = undefined;
    if (player.isDisposed()) return;
    pause = firstPause;
    failures = countFailures(player);
    setLost(false);
  };
  const wait = () => {
    timer ??= setTimeout(look, pause);
  };
  const lookNow = () => {
    if (timer === undefined) return;
    clearTimeout(timer);
    void look();
  };

  const signs = ['loadstart', 'waiting', 'seeking', 'stalled', 'error'];
  player.on(signs, wait);
  player.on('canplay', settle);
  window.addEventListener('online', lookNow);
  wait();
  return () => {
    clearTimeout(timer);
    window.removeEventListener('online', lookNow);
    if (player.isDisposed()) return;
    player.off(signs, wait);
    player.off('canplay', settle);
  };
}

/** Of players that are being loaded again: until then they stand at their beginning and know nothing. */
const interrupted = new WeakMap<Player, ReturnType<typeof readState>>();

/** At the same place, and as the user has set it. */
function loadAgain(player: Player, address: string): void {
  const isLoading = interrupted.has(player);
  const state = interrupted.get(player) ?? readState(player);
  interrupted.set(player, state);
  player.src(sourceOf(address));
  if (isLoading) return;
  player.one('loadedmetadata', () => {
    interrupted.delete(player);
    player.currentTime(state.time);
    player.playbackRate(state.rate);
    const level = readQualities(player)?.levels.find(({ label }) => label === state.quality);
    if (level) chooseQuality(player, level.key);
    const sound = readAudioTracks(player)[state.track];
    if (sound && !sound.enabled) sound.enabled = true;
    if (state.wasPlaying) startPlaying(player);
  });
}

function readState(player: Player) {
  const { isAutomatic = true, selected } = readQualities(player) ?? {};
  return {
    time: player.currentTime() ?? 0,
    wasPlaying: !player.paused(),
    rate: player.playbackRate() ?? 1,
    quality: isAutomatic ? undefined : selected?.label,
    track: readAudioTracks(player).findIndex(({ enabled }) => enabled),
  };
}
