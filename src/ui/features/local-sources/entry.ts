/** What the application may read on this machine, for pages that ask the user about it. */

export { browserLooks, installedBrowsers, ProfilePicture } from './installed-browsers.tsx';
export { systemFolderName } from './system-folder-name.ts';
export { useAddFolder } from './use-add-folder.ts';
export { useSystemFolders } from './use-system-folders.ts';
export { useToggleSystemFolder } from './use-toggle-system-folder.ts';
