/*
 * Lists and creates folders in the user's cloud, and tells where the home folder is and whether a
 * folder may have shared content. Listing goes page by page: a caller hands the cursor of one page
 * back to get the next, until hasMore is false. Missing fields are filled from the path that was
 * asked for.
 */
import { getAccountPathContext } from '#api/account-path-context.ts';
import type { FileEntry } from '#api/records/file.ts';
import { getp } from '#mesh/services.ts';
import { callFiles } from './call-files.ts';
import type { CoworkAgentService, CoworkFolder } from './contract.ts';

type FolderMethods = Pick<
  CoworkAgentService,
  'folderList' | 'folderCreate' | 'getHomePath' | 'folderGetSharingStatus'
>;

/** The folders of the user's cloud, for choosing one to work in. */
export const folders: FolderMethods = {
  // The path is needed with a cursor, too, as toFolder may build paths from it. Files are dropped
  // after the page has come, so a page can be empty while hasMore is true.
  async folderList(path, cursor) {
    const page = cursor
      ? await callFiles('filesListFolderContinue', { cursor })
      : await callFiles('filesListFolder', { path });
    const hasMore = page.has_more ?? false;
    return {
      folders: (page.entries ?? [])
        .filter((entry) => entry['.tag'] === 'folder')
        .map((entry) => toFolder(path, entry)),
      ...(hasMore && page.cursor && { cursor: page.cursor }),
      hasMore,
    };
  },

  async folderCreate(path) {
    // Without autorename, a name that is taken makes the call fail instead of creating a folder
    // under another name.
    const { metadata } = await callFiles('filesCreateFolderV2', { path, autorename: false });
    return {
      name: metadata?.name ?? path.slice(path.lastIndexOf('/') + 1),
      path: metadata?.path_display ?? path,
      hasChildren: true,
    };
  },

  getHomePath: async () => (await getAccountPathContext()).homePath,

  async folderGetSharingStatus(path) {
    const { results } = await getp('hvk-api').callApiV2('codingAgentGetFolderMetadataBatch', {
      paths: [path],
    });
    // One path was asked for, so the first result is the one.
    const status = results?.[0];
    if (!status) {
      throw new Error(`codingAgentGetFolderMetadataBatch returned no result for path: ${path}`);
    }
    return { mayHaveSharedContent: status.may_have_shared_content ?? false };
  },
};

function toFolder(parent: string, entry: FileEntry): CoworkFolder {
  const { name = '', path_display, sharing_info: sharing } = entry;
  return {
    name,
    path: path_display ?? `${parent}/${name}`,
    // The cloud doesn't tell, so it looks when the folder is opened.
    hasChildren: true,
    isShared: Boolean(sharing?.shared_folder_id ?? sharing?.parent_shared_folder_id),
  };
}
