import type { KeyBinding } from '../../keys/key-binding.ts';
import { type Player, togglePlaying } from './player.ts';

/** The space bar starts and stops a recording, except on a button, which it presses. */
export function playPauseSpaceBinding(player: Player): KeyBinding {
  return {
    key: ' ',
    callback({ target }) {
      if (target instanceof HTMLButtonElement) return false;
      togglePlaying(player);
      return true;
    },
  };
}
