import { atom } from 'jotai';
import { useCallback } from 'react';
import { useSetViewerValue, useViewerValue } from './viewer-store.ts';

/** The editor that is open for the file on screen. */
export interface EditPlugin {
  name: string;
  /** What the editor begins with, such as `initialEditAction`. */
  activationParams?: Readonly<Record<string, unknown>> | undefined;
}

export const videoEditPlugin = 'video_edit_plugin';

export const editPluginAtom = atom<EditPlugin | undefined>(undefined);

/** The name of the plug-in that edits. */
export function useActiveEditPlugin(): string | undefined {
  return useViewerValue(editPluginAtom)?.name;
}

export function usePluginActivationParams(): EditPlugin['activationParams'] {
  return useViewerValue(editPluginAtom)?.activationParams;
}

/** Opens an editor; without a name the open one closes. */
export function useActivateEditPlugin() {
  const set = useSetViewerValue(editPluginAtom);
  return useCallback(
    (name?: string, activationParams?: EditPlugin['activationParams']) =>
      set(name === undefined ? undefined : { name, activationParams }),
    [set],
  );
}
