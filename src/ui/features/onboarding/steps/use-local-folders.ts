/*
 * Joins the system folders and the folders the user has added into one list with a common toggle.
 * A system folder is switched on and off, while an own one is removed. Turning a system folder on
 * or adding one also enables the search as a whole, if it isn't on yet. The settings remain the
 * source of truth: nothing is kept here, and the list follows them.
 */
import { reportPlainQepEvent } from '#analytics/events/report-event.ts';
import { getp } from '#mesh/services.ts';
import {
  systemFolderName,
  useAddFolder,
  useSystemFolders,
  useToggleSystemFolder,
} from '#ui/features/local-sources/entry.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { localFolderButtonEvent } from '../onboarding-events.ts';

export interface FolderChoice {
  id: string;
  name: string;
  path: string;
  isOn: boolean;
  /** The user has added the folder, which goes from the list when it is switched off. */
  isOwn: boolean;
  toggle: () => Promise<void>;
}

/** The folders of this machine that can be searched. The first one chosen switches their search on. */
export function useLocalFolders(): { folders: FolderChoice[]; addFolder: () => Promise<void> } {
  const { settings } = useSettings('localFiles');
  const toggleSystemFolder = useToggleSystemFolder();
  const askForFolder = useAddFolder();
  const {
    enabled: isSearchOn = false,
    systemDirectories = [],
    customDirectories = [],
  } = settings?.localFiles ?? {};
  const systemFolders = useSystemFolders();
  const count = [...systemDirectories, ...customDirectories].filter((it) => it.enabled).length;

  const report = (localFolderButtonType: string, change: number) => {
    // The count is that of the last render, before the change, so the change is added by hand:
    // with 3 folders on, switching one off reports 2.
    const numberOfSelectedItems = Math.max(0, count + change);
    reportPlainQepEvent(localFolderButtonEvent({ localFolderButtonType, numberOfSelectedItems }));
  };
  const switchOn = async () => {
    // Sends nothing when the search is on already.
    if (!isSearchOn) await getp('local-file-settings').toggleLocalFilesEnabled(true);
  };
  return {
    folders: [
      ...systemFolders.map((folder) => ({
        id: folder.id,
        name: systemFolderName(folder.displayName),
        path: folder.path,
        isOn: folder.enabled,
        isOwn: false,
        async toggle() {
          const isWanted = !folder.enabled;
          report(isWanted ? 'enable_system' : 'disable_system', isWanted ? 1 : -1);
          // The search is enabled after the folder itself, and not at all if the folder wasn't
          // switched. Switching a folder off leaves the search on, even for the last one.
          if ((await toggleSystemFolder(folder, isWanted)) && isWanted) await switchOn();
        },
      })),
      ...customDirectories.map(({ id, displayName, path, enabled }) => ({
        id,
        name: displayName,
        path,
        isOn: enabled,
        isOwn: true,
        async toggle() {
          // A folder that was off isn't in the count, so removing it changes the number by 0.
          report('remove_custom', enabled ? -1 : 0);
          await getp('local-file-settings').removeCustomFolder(id);
        },
      })),
    ],
    async addFolder() {
      report('add_custom', 1);
      // The search stays as it is when no folder was added.
      if (await askForFolder()) await switchOn();
    },
  };
}
