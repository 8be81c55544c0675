/*
 * Answers clients who ask how files look: previews, contents of archives, facts about media, and
 * addresses to download from. Handlers turn what the client names into a stored entry, a workspace
 * item or both through find, and then hand it to the helper that fits its kind. People who aren't
 * signed in get an empty result from find, so each handler's own answer for something missing
 * covers them too. The batch handlers report a missing file in its place in the list, while those
 * for a single file throw.
 */
import type { PreviewData, PreviewFileReference } from '#api/records/preview.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { previewAddress } from '../workspace/item-addresses.ts';
import { Workspace } from '../workspace/workspace.ts';
import { CloudFiles } from './cloud-files.ts';
import { downloadAddress } from './downloads.ts';
import { previewOfFile, previewsInArchive } from './file-previews.ts';
import { describePicture } from './find-film.ts';
import { mediaTypeOf } from './media-types.ts';
import { describeRecording } from './recordings/describe-recording.ts';
import { chosenPictures } from './recordings/film-picture.ts';
import { sharedLinkTo } from './shared-links.ts';
import { fileNotFound, type StoredEntry } from './stored-entry.ts';

/** What files look like. */
export const previewRoutes: RouteHandlers = {
  previewsGetPreviewDataBatch({ files }, context) {
    checkArgument(Array.isArray(files), 'files must be a list');
    // A file that can't be shown gets an err of its own, so the others are still answered.
    return { results: files.map((file) => describe(file, context)) };
  },

  previewsGetArchiveFiles: ({ root_file_info, subpaths }, context) => {
    checkArgument(Array.isArray(subpaths), 'subpaths must be a list');
    const { entry } = find(root_file_info, context);
    // Folders are refused here, and so is an archive that wasn't found, since entry is then
    // undefined.
    if (entry?.['.tag'] !== 'file') throw new CloudError('not_found');
    return { archive_files: previewsInArchive(entry, subpaths, context) };
  },
  /** Nothing is shared with people who have no account. */
  previewsLoggedOutGetArchiveFiles: () => ({ archive_files: [] }),

  sharingGetFileMetadataBatch({ files }, context) {
    checkArgument(Array.isArray(files), 'files must be a list');
    return files.map((file_id) => {
      const { entry, item } = find({ file_id }, context);
      // A stored entry wins over a workspace item, as its link needs only its kind and path.
      const preview_url = entry
        ? sharedLinkTo({ kind: entry['.tag'], path: entry.path_display })
        : item && previewAddress(item, context);
      // The empty object keeps the place of an unknown id, so results still match the ids by
      // position.
      return entry || item ? { result: { '.tag': 'metadata', id: file_id, preview_url } } : {};
    });
  },

  async filesGetFileContentMetadata({ file_path_or_id, url }, context) {
    // Only one key is passed on, as find chooses its way by whether url is present.
    const { entry } = find(url ? { url } : { file_id: file_path_or_id }, context);
    if (entry?.['.tag'] !== 'file') throw fileNotFound();
    return { metadata: await describeContents(entry, context.store) };
  },

  previewsSetVideoThumbnailTimestamp({ file_path, thumbnail_timestamp }, { store, user }) {
    // A missing time fails as well, because undefined >= 0 is false.
    checkArgument(thumbnail_timestamp >= 0, 'thumbnail_timestamp must be a time');
    const entry = user && new CloudFiles(store).find(file_path);
    if (!entry) throw fileNotFound();
    chosenPictures(store).put(entry.id, thumbnail_timestamp);
    return {};
  },

  sharingReceivingGenerateDownloadUrl({ link_url }, context) {
    const { entry } = find({ url: link_url }, context);
    if (entry?.['.tag'] !== 'file') throw new CloudError('shared_link_not_found');
    return { download_url: downloadAddress(entry, context) };
  },
};

function describeContents(entry: StoredEntry, store: RequestContext['store']) {
  const { name, size } = entry;
  const mime_type = mediaTypeOf(name);
  // "film.mp4" has the type video/mp4, whose first part is "video".
  const [kind] = mime_type.split('/');
  if (kind === 'image') return describePicture(new CloudFiles(store).read(entry));
  if (kind === 'audio' || kind === 'video') return describeRecording(entry, kind, store);
  return { '.tag': 'other', name, size, mime_type };
}

function describe(reference: PreviewFileReference, context: RequestContext): PreviewData {
  const { entry, item } = find(reference, context);
  const file_id = entry?.id ?? item?.id;
  // The reference goes back as it came, so the client can tell which one failed.
  if (!file_id) return { file: { ...reference }, err: { '.tag': 'not_found' } };
  if (entry?.['.tag'] === 'file') {
    const file = { file_id, name: entry.name, ns_id: teamSpace, fq_path: entry.path_display };
    return { file, file_size: entry.size, ...previewOfFile(entry, context) };
  }
  // Reached by folders and by items that have no stored file.
  const file = { file_id, name: entry?.name ?? item?.title };
  return { file, err: { '.tag': 'unsupported_file_error' } };
}

/** Where the team's folder is stored. */
const teamSpace = '1';

/** A file of the team's folder, something that the search knows, or both. */
function find(
  reference: PreviewFileReference,
  context: RequestContext,
): { entry?: StoredEntry | undefined; item?: WorkspaceItem | undefined } {
  const { store, isSignedIn } = context;
  // Nothing is shared with people who have no account.
  if (!isSignedIn) return {};
  const workspace = new Workspace(store);
  const files = new CloudFiles(store);
  // Tests for the key, not its value: a reference with url set to undefined would still go this
  // way.
  if ('url' in reference) {
    const entry = files.findShared(String(reference.url));
    return { entry, item: workspace.findByUrl(reference.url) };
  }
  // An id may belong to a file or to an item. If a file is found, its path leads to the item;
  // otherwise the same id is looked up in the workspace.
  const entry = files.find(String(reference.file_id));
  const item = entry
    ? workspace.findByPath(entry.path_display)
    : workspace.find(String(reference.file_id));
  return { entry, item };
}
