import type { PreviewData, PreviewFileReference, PreviewRecord } from '#api/records/preview.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { PageHandler, RouteHandlers } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { previewAddress } from '../workspace/item-addresses.ts';
import { drawFrames, frameSize } from '../workspace/sample-files.ts';
import { Workspace } from '../workspace/workspace.ts';
import { CloudFiles, type StoredEntry } from './cloud-files.ts';
import { downloadAddress } from './downloads.ts';
import { previewOfFile, previewsInArchive } from './file-previews.ts';
import { placeOfSharedLink, sharedLinkTo } from './shared-links.ts';
import { toCaptions, toSegments } from './transcript.ts';

/** In a row and a column of a sheet of frames. */
const [columns, rows] = [4, 3];

/** What files look like. */
export const previewRoutes: RouteHandlers = {
  previewsGetPreviewDataBatch({ files }, context) {
    checkArgument(Array.isArray(files), 'files must be a list');
    return { results: files.map((file) => describe(file, context)) };
  },

  previewsGetArchiveFiles: ({ root_file_info, subpaths }, context) => {
    checkArgument(Array.isArray(subpaths), 'subpaths must be a list');
    const { entry } = find(root_file_info, context);
    if (entry?.['.tag'] !== 'file') throw new CloudError('not_found');
    return { archive_files: previewsInArchive(entry, subpaths, context) };
  },
  /** Nothing is shared with people who have no account. */
  previewsLoggedOutGetArchiveFiles: () => ({ archive_files: [] }),

  sharingGetFileMetadataBatch({ files }, context) {
    checkArgument(Array.isArray(files), 'files must be a list');
    return files.map((file_id) => {
      const { entry, item } = find({ file_id }, context);
      const preview_url = entry
        ? sharedLinkTo({ kind: entry['.tag'], path: entry.path_display })
        : item && previewAddress(item, context.origin);
      return entry || item ? { result: { '.tag': 'metadata', id: file_id, preview_url } } : {};
    });
  },

  sharingReceivingGenerateDownloadUrl({ link_url }, context) {
    const { entry } = find({ url: link_url }, context);
    if (entry?.['.tag'] !== 'file') throw new CloudError('shared_link_not_found');
    return { download_url: downloadAddress(entry, context) };
  },
};

/**
 * Frames of recordings, and when they are shown. Players ask without a token; the pictures are drawn
 * from the id alone and tell nothing.
 */
export const answerScrubber: PageHandler = ({ url }, { store, origin }) => {
  const name = decodeURIComponent(new URL(url).pathname.slice('/scrubbers/'.length));
  const id = name.replace(/\.\w+$/, '');
  const { transcript } = new Workspace(store).find(id) ?? {};
  if (!transcript) throw new CloudError('not_found', 404);
  if (name.endsWith('.png')) {
    const image = drawFrames(id, columns, rows);
    return new Response(image, { headers: { 'content-type': 'image/png' } });
  }
  const length = (transcript.at(-1)?.end ?? 0) / (columns * rows);
  const { width, height } = frameSize;
  const frames = Array.from({ length: columns * rows }, (_, place) => {
    const [x, y] = [(place % columns) * width, Math.floor(place / columns) * height];
    const address = `${origin}/scrubbers/${encodeURIComponent(id)}.png`;
    const text = `${address}#xywh=${x},${y},${width},${height}`;
    return { start: place * length, end: (place + 1) * length, text };
  });
  return new Response(toCaptions(toSegments(frames)), { headers: { 'content-type': 'text/vtt' } });
};

function describe(reference: PreviewFileReference, context: RequestContext): PreviewData {
  const { entry, item } = find(reference, context);
  const file_id = entry?.id ?? item?.id;
  if (!file_id) return { file: { ...reference }, err: { '.tag': 'not_found' } };
  if (entry?.['.tag'] === 'file') {
    const file = { file_id, name: entry.name, ns_id: teamSpace, fq_path: entry.path_display };
    return { file, file_size: entry.size, ...previewOfFile(entry, context) };
  }
  const file = { file_id, name: entry?.name ?? item?.title };
  const preview = item && previewOfRecording(item, context.origin);
  return preview ? { file, preview } : { file, err: { '.tag': 'unsupported_file_error' } };
}

/** Where the team's folder is stored. */
const teamSpace = '1';

/** Recordings of other apps have no film here: only what it looks like. */
function previewOfRecording(item: WorkspaceItem, origin: string): PreviewRecord | undefined {
  if (!item.mimeType?.startsWith('video/')) return undefined;
  const preview_url = previewAddress(item, origin);
  return {
    ...(preview_url && { preview_url }),
    content: {
      '.tag': 'video',
      thumb_scrubber_vtt_url: `${origin}/scrubbers/${encodeURIComponent(item.id)}.vtt`,
      ...(preview_url && { poster_url_tmpl: preview_url }),
    },
  };
}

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
  if ('url' in reference) {
    const place = placeOfSharedLink(String(reference.url));
    const entry = place && files.find(place.path);
    return { entry, item: workspace.findByUrl(reference.url) };
  }
  const entry = files.find(String(reference.file_id));
  const item = entry
    ? workspace.findByPath(entry.path_display)
    : workspace.find(String(reference.file_id));
  return { entry, item };
}
