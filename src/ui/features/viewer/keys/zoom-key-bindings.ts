import type { KeyBinding } from './key-binding.ts';

/** Larger and smaller, for every preview that has a zoom. */
export function zoomKeyBindings(run: { zoomIn: () => void; zoomOut: () => void }): KeyBinding[] {
  const binding = (key: string, zoom: () => void): KeyBinding => ({
    key,
    callback() {
      zoom();
      return true;
    },
  });
  return [binding('+', run.zoomIn), binding('=', run.zoomIn), binding('-', run.zoomOut)];
}
