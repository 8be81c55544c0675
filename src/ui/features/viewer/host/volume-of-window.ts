import type { PreferencesClient } from '../state/host-clients.ts';

/** Of this window, until it closes. Each file has a viewer of its own, which would begin as loud as can be. */
const kept = { volume: 1, isMuted: false };

export const volumeOfWindow: PreferencesClient = {
  video: {
    getVolumeState: () => kept.volume,
    getMutedState: () => kept.isMuted,
    setVolumeState(volume) {
      kept.volume = volume;
    },
    setMuteState(isMuted) {
      kept.isMuted = isMuted;
    },
  },
};
