/*
 * Subscribes to the store's preference atoms and passes each new value to the host's setter,
 * skipping groups that the host lacks. The returned function ends all the subscriptions together.
 */
import type { Atom } from 'jotai';
import { mutedAtom, volumeAtom } from '../media/media-state.ts';
import { areLineNumbersHiddenAtom } from '../text/text-state.ts';
import type { PreferencesClient } from './host-clients.ts';
import { isRightSidebarKeptAtom, leftSidebarAtom, rightSidebarAtom } from './sidebars.ts';
import type { ViewerStore } from './viewer-store.ts';

/**
 * Tells the host what the user chooses in the viewer, for the next one.
 *
 * @returns what ends it
 */
export function keepPreferences(store: ViewerStore, client: PreferencesClient): () => void {
  // `sub` reports changes and does not call at once, so values already in the store are not sent.
  // The listener gets no value and must read it.
  const follow = <Value>(state: Atom<Value>, keep: (value: Value) => void) =>
    store.sub(state, () => keep(store.get(state)));
  const ends = [
    follow(volumeAtom, (volume) => client.video?.setVolumeState(volume)),
    follow(mutedAtom, (isMuted) => client.video?.setMuteState(isMuted)),
    follow(areLineNumbersHiddenAtom, (areHidden) => client.ui?.setLineNumbersAreHidden(areHidden)),
    follow(leftSidebarAtom, (pane) => client.sidebar?.setLeftSidebarState(pane)),
    follow(rightSidebarAtom, (pane) => {
      // Checked at each change, so switching the keeping on affects later panes, not the current
      // one.
      if (store.get(isRightSidebarKeptAtom)) client.sidebar?.setRightSidebarState(pane);
    }),
  ];
  return () => {
    for (const end of ends) end();
  };
}
