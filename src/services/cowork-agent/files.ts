/*
 * Reads, saves and describes files in the user's cloud, with the cloud's records turned into the
 * service's own shapes. Reading goes through download and then decode, which also tells whether
 * the bytes were UTF-8. Saving sends UTF-8 and, when that fails, reads the file back to find out
 * whether the text is there after all. Nothing is kept between calls: a caller holds the revision
 * and hands it in with the next save.
 */
import type { FileEntry, FileRecord } from '#api/records/file.ts';
import { FileDeletedError } from '#chat-model/cowork/file-deleted-error.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { detectEncoding } from '#runtime/text/detect-encoding.ts';
import { callFiles } from './call-files.ts';
import type {
  CoworkAgentService,
  CoworkFileMetadata,
  CoworkMetadataEntry,
  FileRevision,
} from './contract.ts';

const log = tagged('cowork-agent');

/** Calls at the same time for the metadata of many files. */
const batchSize = 10;

type FileMethods = Pick<
  CoworkAgentService,
  | 'fileGetMetadata'
  | 'fileGetMetadataBatch'
  | 'fileListRevisions'
  | 'fileReadText'
  | 'fileReadWithMetadata'
  | 'fileWriteText'
>;

/** The files of the user's cloud, for looking at them and for small changes. */
export const files: FileMethods = {
  // Throws for deleted files and folders, each with its own error, where the batch method below
  // returns a tag instead.
  async fileGetMetadata(path) {
    const entry = await callFiles('filesGetMetadata', { path });
    if (entry['.tag'] === 'deleted') {
      log.debugLocal(`File has been deleted: ${path}`);
      throw new FileDeletedError();
    }
    if (entry['.tag'] === 'folder') {
      log.debugLocal(`Path is a folder, not a file: ${path}`);
      throw new Error('Path is a folder, not a file');
    }
    return toMetadata(path, entry);
  },

  async fileGetMetadataBatch(paths) {
    const entries = new Map<string, CoworkMetadataEntry>();
    // The next group starts when the whole group before it is done: 23 paths go out as 10, 10 and
    // 3.
    for (let start = 0; start < paths.length; start += batchSize) {
      const batch = paths.slice(start, start + batchSize);
      const found = await Promise.all(batch.map(findEntry));
      for (const [index, path] of batch.entries()) {
        // The map is in the order of the paths. A path that is given twice is asked for twice but
        // has one entry.
        entries.set(path, found[index] ?? { tag: 'not_found' });
      }
    }
    return entries;
  },

  async fileListRevisions(path, limit = 10) {
    const { entries = [] } = await callFiles('filesListRevisions', { path, limit });
    return entries.map(toRevision);
  },

  async fileReadText(path, revision) {
    log.debug('Downloading file content for preview');
    // A revision replaces the path altogether, so the text is that of the revision, whatever the
    // path says.
    const { bytes } = await download(revision ? `rev:${revision}` : path);
    const { text } = await decode(bytes);
    // For showing, the byte order mark is dropped. fileReadWithMetadata keeps it, so that an
    // unchanged text is saved back with the same bytes.
    return text.replace(/^\uFEFF/, '');
  },

  async fileReadWithMetadata(path) {
    log.debug('Downloading file with metadata');
    const { bytes, record } = await download(path);
    return { ...(await decode(bytes)), metadata: toMetadata(path, record) };
  },

  async fileWriteText(path, text, revision) {
    log.debug('Saving file content');
    try {
      // With a revision, the upload is meant to replace just that one, and is refused with a
      // conflict if the file has moved on. Without one it replaces whatever is there.
      const saved = await callFiles('filesUpload', {
        path,
        contents: new Blob([text], { type: 'text/plain' }),
        mode: revision ? { '.tag': 'update', update: revision } : { '.tag': 'overwrite' },
      });
      return toMetadata(path, saved);
    } catch (error) {
      // The text may have arrived, and only the answer was lost. Sent again, it is in conflict with itself.
      const present = await download(path).catch(() => undefined);
      // The first error is the one that callers see, also when reading back fails. An example:
      // "Too late" is refused, the file holds "Newer", the texts differ, and the conflict is
      // thrown.
      if (!present || (await decode(present.bytes)).text !== text) throw error;
      // The record comes from reading back, so its revision fits the next save.
      return toMetadata(path, present.record);
    }
  },
};

async function download(path: string) {
  // The blob is split off, so that the record holds the metadata alone.
  const { fileBlob, ...record } = await callFiles('filesDownload', { path });
  if (!fileBlob) {
    throw new Error('filesDownload response missing fileBlob — not in a browser environment?');
  }
  return { bytes: await fileBlob.arrayBuffer(), record };
}

/** Banks and old programs write in other encodings, which can only be guessed. */
async function decode(bytes: ArrayBuffer): Promise<{ text: string; isUtf8: boolean }> {
  const all = new Uint8Array(bytes);
  if (detectEncoding(all) === 'utf-8') {
    // Despite its name, ignoreBOM set to true keeps the mark in the text. Without it, the
    // comparison in fileWriteText would fail for texts that begin with one.
    return { text: new TextDecoder('utf-8', { ignoreBOM: true }).decode(all), isUtf8: true };
  }
  // Loaded when the first text in another encoding turns up.
  const { decodeText } = await import('#runtime/text/decode-text.ts');
  return { text: decodeText(all), isUtf8: false };
}

/**
 * Doesn't reject: a failed call counts as not_found, so one bad path can't spoil the Promise.all
 * of its batch.
 */
async function findEntry(path: string): Promise<CoworkMetadataEntry> {
  try {
    return toEntry(path, await callFiles('filesGetMetadata', { path }));
  } catch {
    return { tag: 'not_found' };
  }
}

function toEntry(path: string, entry: Partial<FileEntry>): CoworkMetadataEntry {
  switch (entry['.tag']) {
    case 'file':
      // The empty fallback leaves pathDisplay empty when the cloud sends none, while the other
      // callers get the path they asked for.
      return { tag: 'file', metadata: toMetadata(path, entry, '') };
    case 'folder': {
      const { name = '', path_display: pathDisplay = '' } = entry;
      return { tag: 'folder', metadata: { name, pathDisplay } };
    }
    case 'deleted':
      return { tag: 'deleted' };
    default:
      return { tag: 'not_found' };
  }
}

/**
 * An empty path_display also gives way to the fallback. The other fields are replaced only when
 * they are missing.
 */
function toMetadata(filePath: string, record: FileRecord, fallback = filePath): CoworkFileMetadata {
  return {
    id: record.id ?? '',
    name: record.name ?? '',
    filePath,
    pathDisplay: record.path_display || fallback,
    size: record.size ?? 0,
    serverModified: record.server_modified ?? '',
    rev: record.rev ?? '',
  };
}

/**
 * The modifier's name is left out, rather than set to undefined, when the cloud doesn't tell it.
 */
function toRevision(record: FileRecord): FileRevision {
  const modifierDisplayName = record.sharing_info?.last_modifier?.display_name;
  return {
    rev: record.rev ?? '',
    size: record.size ?? 0,
    serverModified: record.server_modified ?? '',
    clientModified: record.client_modified ?? '',
    ...(modifierDisplayName && { modifierDisplayName }),
  };
}
