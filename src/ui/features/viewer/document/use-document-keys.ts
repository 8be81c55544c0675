/*
 * Adds Ctrl or Cmd with F to the zoom keys. The list is made again only when zoomKeys changes; a
 * new openFind is reached through a ref instead.
 */
import { useEffect, useMemo, useRef } from 'react';
import type { KeyBinding } from '../keys/key-binding.ts';
import { useZoomKeys } from '../keys/use-zoom-keys.ts';

/** Zoom and search by keyboard. They stay the same. */
export function useDocumentKeys(openFind: () => void): readonly KeyBinding[] {
  const zoomKeys = useZoomKeys();
  const latest = useRef(openFind);
  useEffect(() => {
    latest.current = openFind;
  });
  return useMemo(() => {
    const find: KeyBinding = {
      key: 'f',
      osModifierKey: true,
      callback() {
        latest.current();
        return true;
      },
    };
    return [...zoomKeys, find];
  }, [zoomKeys]);
}
