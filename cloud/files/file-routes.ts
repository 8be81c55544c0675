/*
 * Answers the calls of clients about files and folders, and serves the pages with their contents
 * and pictures. Handlers work on the store of the request through CloudFiles, so they keep nothing
 * between calls themselves. Those that create, move or delete entries write first, with the user
 * as the author, and then hand the touched paths to followFolders. Asking for a single missing
 * entry ends in fileNotFound, while a batch answers in its place.
 */
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import type { RequestContext } from '../request-context.ts';
import { toHeaderJson } from '../server/json.ts';
import { followFolders } from '../stacks/folder-sections.ts';
import { isSignedPreview } from '../workspace/item-addresses.ts';
import { pictureOf } from '../workspace/sample-files.ts';
import { Workspace } from '../workspace/workspace.ts';
import { activityRoutes } from './activity-routes.ts';
import { CloudFiles } from './cloud-files.ts';
import { answerDocument } from './documents/document-pages.ts';
import { answerDownload } from './downloads.ts';
import { authorOf } from './file-history.ts';
import { forgetClosedContents } from './open-contents.ts';
import { previewRoutes } from './preview-routes.ts';
import { answerRecording } from './recordings/answer-recording.ts';
import { editRoutes } from './recordings/edit-routes.ts';
import { pictureOfFilm } from './recordings/film-picture.ts';
import { placeOfSharedLink, sharedLinkTo } from './shared-links.ts';
import { fileNotFound, type StoredEntry } from './stored-entry.ts';
import { transcriptRoutes } from './transcript-routes.ts';

const entriesPerPage = 500;

/** The team's folder. */
export const files: CloudPart = {
  prepare(store) {
    new CloudFiles(store).prepare();
    forgetClosedContents(store);
  },

  routes: {
    filesUpload({ path, contents, mode }, context) {
      const { store, user } = context;
      const all = new CloudFiles(store);
      const present = all.find(path);
      // An update names the revision that the client knows. It is refused if the file has another
      // by now, and also if there is no file. Other modes aren't checked.
      if (mode['.tag'] === 'update' && present?.rev !== mode.update) {
        throw new CloudError('path', 409, { reason: { '.tag': 'conflict' } });
      }
      const file = all.write(path, contents, authorOf(user));
      // New contents for a present file leave its folder as it was, so only a new file is
      // followed.
      if (!present) followFolders(context, [path]);
      return file;
    },

    filesDownload({ path }, { store }) {
      const all = new CloudFiles(store);
      // With "rev:" in front, this is one state of a file, which may be an earlier one.
      const file = path.startsWith('rev:')
        ? all.findState(path.slice('rev:'.length))
        : all.find(path);
      // A folder has no contents to send, so it is answered like something missing.
      if (file?.['.tag'] !== 'file') throw fileNotFound();
      return { ...file, fileBlob: new Blob([all.read(file)]) };
    },

    filesGetMetadata: ({ path }, { store }) => findEntry(path, store),

    filesListFolder: ({ path }, { store }) => pageOf(path, '', store),
    /** The cursor is a folder and the last entry that the caller has. */
    filesListFolderContinue({ cursor }, { store }) {
      // Takes apart what pageOf has joined with a line feed.
      const [folder = '', last = ''] = String(cursor).split('\n');
      return pageOf(folder, last, store);
    },

    filesListRevisions({ path, limit }, { store }) {
      const file = findEntry(path, store);
      return { entries: new CloudFiles(store).statesOf(file, limit) };
    },

    filesCopy({ from_path, to_path }, context) {
      const copy = new CloudFiles(context.store).copy(from_path, to_path, authorOf(context.user));
      followFolders(context, [to_path]);
      return { metadata: copy };
    },
    filesMove({ from_path, to_path }, context) {
      // Must be read before the move: afterwards the old path leads nowhere, and an id leads to
      // the new place.
      const from = findEntry(from_path, context.store).path_display;
      const moved = new CloudFiles(context.store).move(from_path, to_path, authorOf(context.user));
      followFolders(context, [from, to_path]);
      return { metadata: moved };
    },
    filesDelete({ path }, context) {
      // Read before it is deleted, as both followFolders and the answer need it.
      const entry = findEntry(path, context.store);
      new CloudFiles(context.store).delete(entry, authorOf(context.user));
      followFolders(context, [entry.path_display]);
      return { metadata: entry };
    },
    filesCreateFolder: ({ path }, context) => createFolder(path, false, context),
    filesCreateFolderV2: ({ path, autorename }, context) => ({
      metadata: createFolder(path, autorename, context),
    }),

    filesGetFileInfo: ({ file }, { store }) => ({ file: findEntry(file?.fq_path, store) }),
    // The answers keep the order of the places, and one that isn't found doesn't fail the others.
    filesGetMetadataBatch: ({ files: places }, { store }) => ({
      entries: places.map((place) => new CloudFiles(store).find(place) ?? { '.tag': 'deleted' }),
    }),
    /** A document that is written in the browser. */
    filesScrivoCreate({ path, contents = '' }, context) {
      const files = new CloudFiles(context.store);
      // From here on the free path counts and not the one asked for. The client learns it from
      // result_path.
      const free = files.freePath(path);
      files.write(free, Buffer.from(contents), authorOf(context.user));
      followFolders(context, [free]);
      return { url: sharedLinkTo({ kind: 'file', path: free }), result_path: free };
    },

    ...activityRoutes,
    ...previewRoutes,
    ...transcriptRoutes,
    ...editRoutes,
    mediaAddonGetFeatures: () => ({ frame_precise_comments: true }),

    // The link is computed from the entry's own path, also when the caller sent an id.
    // sharingListSharedLinks computes the same one, whether or not this was called before.
    sharingCreateSharedLinkWithSettings({ path }, { store }) {
      const { '.tag': kind, path_display } = findEntry(path, store);
      return { url: sharedLinkTo({ kind, path: path_display }) };
    },
    sharingListSharedLinks({ path }, { store }) {
      const { '.tag': kind, path_display } = findEntry(path, store);
      return { links: [{ '.tag': kind, url: sharedLinkTo({ kind, path: path_display }) }] };
    },
    sharingGetSharedLinkMetadata({ url }, { store }) {
      // An address that is no shared link fails differently from a link whose entry can't be
      // found.
      if (!placeOfSharedLink(String(url))) throw new CloudError('shared_link_not_found');
      const entry = new CloudFiles(store).findShared(String(url));
      if (!entry) throw fileNotFound();
      const { '.tag': kind, id, name } = entry;
      return { '.tag': kind, id, name };
    },
  },

  pages: {
    '/downloads/': answerDownload,
    '/pages/': answerDocument,
    '/recordings/': answerRecording,

    /** Images of the workspace by the ids of their items. For those who are signed in, or have got the address. */
    '/previews/': async ({ url }, context) => {
      const { store } = context;
      const address = new URL(url);
      const id = decodeURIComponent(address.pathname.slice('/previews/'.length));
      // The signature is tried first, so the user only matters without a valid one.
      const isAllowed = isSignedPreview(id, address, store) || context.user;
      const item = isAllowed && new Workspace(store).find(id);
      if (!item) throw new CloudError('not_found', 404);
      // If the file of a video item can't be found, film stays undefined and the item gets its
      // picture from pictureOf. That is why the type below depends on film and not on isFilm.
      const isFilm = item.mimeType?.startsWith('video/') && item.path !== undefined;
      const film = isFilm ? new CloudFiles(store).find(item.path ?? '') : undefined;
      const image = film ? await pictureOfFilm(film, store) : pictureOf(item);
      if (!image) throw new CloudError('not_found', 404);
      const mime_type = film ? 'image/jpeg' : 'image/png';
      const metadata = { name: item.title, mime_type };
      return new Response(image, {
        headers: { 'content-type': mime_type, 'x-havlund-metadata': toHeaderJson(metadata) },
      });
    },
  },
};

/**
 * Takes a path or an id, and throws instead of returning undefined, so callers can use the entry
 * at once.
 */
function findEntry(place: string, store: RequestContext['store']): StoredEntry {
  checkArgument(typeof place === 'string', 'path must be a text');
  const entry = new CloudFiles(store).find(place);
  if (!entry) throw fileNotFound();
  return entry;
}

/**
 * With autorename, "/Copy" may become "/Copy (1)", so followFolders gets the path of the folder
 * that was made.
 */
function createFolder(path: string, autorename: boolean | undefined, context: RequestContext) {
  const by = authorOf(context.user);
  const folder = new CloudFiles(context.store).createFolder(path, by, autorename);
  followFolders(context, [folder.path_display]);
  return folder;
}

/**
 * Of 1200 entries, the pages hold 500, 500 and 200. After the third, 1000 + 200 is no longer below
 * 1200, so has_more is false. An empty page keeps the last id in its cursor.
 */
function pageOf(folder: string, last: string, store: RequestContext['store']) {
  const entries = new CloudFiles(store).list(folder);
  if (!entries) throw fileNotFound();
  // One past the last entry that the caller has. An id that isn't in the list gives -1 + 1 = 0,
  // the front of the folder.
  const start = entries.findIndex(({ id }) => id === last) + 1;
  const page = entries.slice(start, start + entriesPerPage);
  return {
    entries: page,
    cursor: `${folder}\n${page.at(-1)?.id ?? last}`,
    has_more: start + page.length < entries.length,
  };
}
