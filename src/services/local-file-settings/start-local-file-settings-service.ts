/*
 * Keeps the list of folders that are searched, which is stored as the setting `localFiles`; the
 * service holds no copy of its own. Every change takes one path: it waits its turn in a queue,
 * reads the setting, lets a callback edit a draft and puts the draft in force if it differs. Paths
 * in the setting may begin with `~/`, so they are resolved before they are compared or looked up.
 */
import { access } from 'node:fs/promises';
import { homedir } from 'node:os';
import { basename } from 'node:path';
import { setTimeout as wait } from 'node:timers/promises';
import { map } from 'rxjs';
import { get, getp, provide } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { putInForce } from '#runtime/service-clients/put-in-force.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import {
  isWithin,
  resolveSettingsPath,
  type UserFolders,
} from '#services/native/search-folders.ts';
import type { LocalFilesSettings, SearchFolder } from '#services/settings/contract.ts';
import { cloudFolderIds, searchFolderId } from '#services/settings/settings-defaults.ts';
import type { AddFolderResult, LocalFileSettingsService } from './contract.ts';

const log = tagged('local-file-settings');

/** Cloud storage whose clients keep a folder on this machine. The last one comes first in the list. */
const cloudFolders = [
  {
    id: cloudFolderIds.googleDrive,
    name: 'Google Drive',
    find: () => getp('pelloc-native').getGoogleDriveLocalPath(),
  },
  {
    id: cloudFolderIds.havlund,
    name: 'Havlund',
    find: () => getp('pelloc-native').getHavlundLocalPath('business'),
  },
];

export function startLocalFileSettingsService(userFolders: UserFolders) {
  const settings = getp('settings');
  const native = getp('pelloc-native');
  const queue = new SerialQueue();

  /** One change after the other: each writes the whole setting. */
  const change = <Result>(apply: (draft: LocalFilesSettings) => Promise<Result> | Result) =>
    queue.add(async () => {
      // Read inside the queue, so that it includes what the change before it wrote. `apply` edits
      // the copy, and `current` stays as it was for the comparison.
      const current = await settings.get('localFiles');
      const draft = structuredClone(current);
      const result = await apply(draft);
      // An unchanged draft writes nothing, and neither does an `apply` that throws.
      if (JSON.stringify(draft) !== JSON.stringify(current)) await putInForce('localFiles', draft);
      return result;
    });

  const service: LocalFileSettingsService = {
    toggleSystemDirEnabled: (folderId, enabled) =>
      change(async ({ systemDirectories }) => {
        const folder = systemDirectories.find(({ id }) => id === folderId);
        if (!folder) return false;
        // Only switching on needs access. Later changes wait in the queue until this is answered.
        if (enabled && !(await hasFolderAccess(folder))) {
          log.debugLocal('User denied permission to add folder', folderId);
          return false;
        }
        folder.enabled = enabled;
        return true;
      }),
    async toggleLocalFilesEnabled(enabled) {
      // The folders are asked about after this change has left the queue, so a slow answer holds
      // up no other change.
      const folders = await change((draft) => {
        draft.enabled = enabled;
        return draft.systemDirectories.filter((folder) => folder.enabled);
      });
      // Now is the time at which some systems ask the user.
      await Promise.all(folders.map((folder) => hasFolderAccess(folder).catch(() => false)));
    },
    getLocalFileSettings: () => settings.get('localFiles'),
    async openFolderPicker() {
      // The dialog is open outside the queue: other changes go on meanwhile, and `addFolder` sees
      // the list as it is once the user has chosen.
      const path = await getp('pelloc-folder-picker').openFolderPicker();
      return path ? change((draft) => addFolder(draft, path)) : { status: 'cancelled' };
    },
    removeCustomFolder: (folderId) =>
      change((draft) => {
        draft.customDirectories = draft.customDirectories.filter(({ id }) => id !== folderId);
        log.debugLocal('Removing custom folder', folderId);
      }),
    listen: () =>
      get('settings')
        .listen(['localFiles'])
        .pipe(map(({ localFiles }) => localFiles)),
    getUserHomeDir: async () => homedir(),
    async getSystemFolderPaths() {
      const { systemDirectories } = await settings.get('localFiles');
      const places = systemDirectories.map(async ({ id, path }) => {
        const place = resolveSettingsPath(path, userFolders);
        // An empty list drops out in `flat`, while `[[id, place]]` leaves one pair for
        // `fromEntries`.
        return (await isMissing(place)) ? [] : [[id, place]];
      });
      return Object.fromEntries((await Promise.all(places)).flat());
    },
    readFileContentFromDisk: (path) => native.readFileContentFromDisk(path),
  };

  // Goes from the exact match to the folders around it, and touches the draft only at the end, so
  // each refusal leaves the setting unwritten.
  async function addFolder(draft: LocalFilesSettings, path: string): Promise<AddFolderResult> {
    const id = searchFolderId(path);
    // The root of a disk has no name.
    const folderName = basename(path) || path;
    const pathOf = (folder: SearchFolder) => resolveSettingsPath(folder.path, userFolders);
    const isParent = (folder: SearchFolder) => isWithin(pathOf(folder), path);
    const { systemDirectories, customDirectories } = draft;

    // The setting may say `~/Desktop` where the picker gives the full path, so resolved paths are
    // compared as well as ids. Folders that are off count too.
    const same = [...systemDirectories, ...customDirectories].find(
      (folder) => folder.id === id || pathOf(folder) === path,
    );
    if (same) return { status: 'duplicate', folderName, existingName: same.displayName };
    // A system folder that is off but readable covers nothing: the loop goes on, and a folder
    // inside it may be added.
    for (const parent of systemDirectories.filter(isParent)) {
      const { displayName: parentName } = parent;
      if (parent.enabled) return { status: 'covered_by_system_folder', folderName, parentName };
      if (!(await hasFolderAccess(parent))) {
        return { status: 'permission_denied', folderName, parentName };
      }
    }
    const parent = customDirectories.find((folder) => folder.enabled && isParent(folder));
    if (parent) {
      return { status: 'covered_by_user_folder', folderName, parentName: parent.displayName };
    }
    const folder: SearchFolder = { id, path, displayName: folderName, enabled: true };
    customDirectories.push(folder);
    log.debugLocal('Adding custom folder', id);
    return { status: 'added', folder };
  }

  // Cloud folders are told by their id before the path is looked at; otherwise one whose path
  // lacks `~/` would pass as readable unchecked.
  async function hasFolderAccess({ id, path }: SearchFolder): Promise<boolean> {
    if (cloudFolders.some((folder) => folder.id === id)) {
      return native.checkIfHasFolderPermissions(path);
    }
    if (!path.startsWith('~/')) return true;
    return native.requestFolderPermissions(path.slice(2).toLowerCase());
  }

  async function updateCloudFolders(): Promise<void> {
    // Looked for before entering the queue. If one lookup fails, the whole update is given up and
    // the list stays as it is.
    const found = await Promise.all(
      cloudFolders.map(async (folder) => ({ ...folder, path: await folder.find() })),
    );
    await change((draft) => {
      for (const { id, name, path } of found) {
        // A folder that is listed and still found is left alone, which keeps the user's choice to
        // have it on or off.
        const isListed = draft.systemDirectories.some((folder) => folder.id === id);
        if (path && !isListed) {
          log.infoLocal('Adding cloud storage directory');
          const displayName = basename(path) || name;
          draft.systemDirectories.unshift({ id, path, displayName, enabled: false });
        } else if (!path && isListed) {
          log.infoLocal('Removing cloud storage directory');
          draft.systemDirectories = draft.systemDirectories.filter((folder) => folder.id !== id);
        }
      }
    });
  }

  updateCloudFolders().catch((error: unknown) =>
    log.errorRemoteNoPii('The folders of cloud storage were not looked for', error),
  );
  // The search of this machine starts late, to leave the first page its time. Calls wait for it.
  return provide('local-file-settings', service, { dependencies: ['settings'] });
}

/** Milliseconds. A folder on a drive of the network that is silent may well be there. */
const patienceMs = 1000;

/**
 * Only `ENOENT` proves that a folder is missing; a refused access or no answer within 1000 ms
 * counts as there. The timer doesn't keep the process alive.
 */
function isMissing(path: string): Promise<boolean> {
  const isThere = access(path).then(
    () => false,
    (error: NodeJS.ErrnoException) => error.code === 'ENOENT',
  );
  return Promise.race([isThere, wait(patienceMs, false, { ref: false })]);
}
