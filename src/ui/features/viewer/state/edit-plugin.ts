import { atom } from 'jotai';
import { useViewerValue } from './viewer-store.ts';

/** The editor that is open for the file on screen: the host names it when it opens the viewer. */
export interface EditPlugin {
  name: string;
  /** What the editor begins with, such as `initialEditAction`. */
  activationParams?: Readonly<Record<string, unknown>> | undefined;
}

export const editPluginAtom = atom<EditPlugin | undefined>(undefined);

/** Whether the comments of a host lie over the file. Editors go before. */
export const areCommentsVisibleAtom = atom(false);

/** The name of the open editor. */
export function useActiveEditPlugin(): string | undefined {
  return useViewerValue(editPluginAtom)?.name;
}

export function usePluginActivationParams(): EditPlugin['activationParams'] {
  return useViewerValue(editPluginAtom)?.activationParams;
}
