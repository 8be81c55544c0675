import { atom, useAtom } from 'jotai';
import { useCallback } from 'react';

const prefix = 'stack_section:';

/** Whether sections are closed, by their id, as far as it has been read or changed. */
const collapsedAtom = atom<Readonly<Record<string, boolean>>>({});

/** Which sections the user has closed. It lasts on this machine. */
export function useCollapsedSections() {
  const [changed, setChanged] = useAtom(collapsedAtom);
  return {
    isCollapsed: (sectionId: string) => changed[sectionId] ?? readStored(sectionId),
    setCollapsed: useCallback(
      (sectionId: string, isCollapsed: boolean) => {
        setChanged((before) => ({ ...before, [sectionId]: isCollapsed }));
        try {
          if (isCollapsed) localStorage.setItem(prefix + sectionId, 'true');
          else localStorage.removeItem(prefix + sectionId);
        } catch {
          // Without room it lasts as long as the window.
        }
      },
      [setChanged],
    ),
  };
}

function readStored(sectionId: string): boolean {
  try {
    return localStorage.getItem(prefix + sectionId) === 'true';
  } catch {
    return false;
  }
}
