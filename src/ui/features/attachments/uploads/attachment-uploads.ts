import { type Atom, atom, getDefaultStore } from 'jotai';
import {
  checkAttachmentBatch,
  countPendingImageUploads,
  type PendingUpload,
  type UploadError,
  type UploadErrorCode,
} from '#chat-model/attachment-rules.ts';
import { type ChatSource, getChatSourceTitle, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { fileNameWithoutExtension } from '#runtime/text/file-name.ts';
import {
  type AttachmentOutcome,
  processAttachmentFile,
  type ReadingOptions,
} from '../reading/process-attachment-file.ts';
import { getAttachmentSwitches } from '../switches.ts';

export interface AttachmentUploadsOptions {
  addSource: (source: ChatSource) => void;
  /** What is attached already: the same file isn't taken twice. */
  getSources: () => readonly ChatSource[];
  /** How many images the conversation has already. */
  getImageCount?: () => number;
  /** Called when a file has become a source or an error, for analytics. */
  onSettled?: (file: File, error: UploadErrorCode | undefined) => void;
  /** Reads a file in another way, such as one that keeps it in the user's cloud folder too. */
  readFile?: (file: File, options: ReadingOptions) => Promise<AttachmentOutcome>;
}

/** The files that are on their way into a list of sources. */
export interface AttachmentUploads {
  pendingAtom: Atom<readonly PendingUpload[]>;
  /** Each error stays until it is dismissed, or the same file is tried again. */
  errorsAtom: Atom<readonly UploadError[]>;
  /** Resolves when each of them has become a source or an error. */
  add: (files: readonly File[]) => Promise<void>;
  /** Gives up a file, which leaves neither a source nor an error. */
  cancel: (id: string) => void;
  cancelAll: () => void;
  dismissErrors: (dismissed: readonly UploadError[]) => void;
}

export function createAttachmentUploads({
  addSource,
  getSources,
  getImageCount = () => 0,
  onSettled,
  readFile = processAttachmentFile,
}: AttachmentUploadsOptions): AttachmentUploads {
  const store = getDefaultStore();
  const pendingAtom = atom<readonly PendingUpload[]>([]);
  const errorsAtom = atom<readonly UploadError[]>([]);
  /** The attached files as they are on this machine, by the ids of their sources. */
  const originals = new Map<string | undefined, Pick<File, 'name' | 'lastModified'>>();

  const update = (id: string, progress: number) =>
    store.set(pendingAtom, (uploads) =>
      uploads.map((upload) => (upload.id === id ? { ...upload, progress } : upload)),
    );
  const remove = (id: string) =>
    store.set(pendingAtom, (uploads) => uploads.filter((upload) => upload.id !== id));

  async function upload({ id, file, controller }: PendingUpload, options: ReadingOptions) {
    const outcome = await readFile(file, {
      ...options,
      signal: controller.signal,
      onProgress: (progress) => update(id, progress),
    }).catch((): AttachmentOutcome => ({ error: 'generic' }));
    if (controller.signal.aborted) return;
    // The source takes the place of its upload in the same frame.
    remove(id);
    if (!outcome) return;
    const { error } = outcome;
    if (error) store.set(errorsAtom, (errors) => [...errors, { file, error }]);
    else {
      const { name, lastModified } = file;
      originals.set(getChatSourceUuid(outcome.source), { name, lastModified });
      addSource(withOwnName(outcome.source, getSources()));
    }
    onSettled?.(file, error);
  }

  return {
    pendingAtom,
    errorsAtom,
    async add(files) {
      if (files.length === 0) return;
      const before = store.get(pendingAtom);
      const uploads = files.map((file) => ({
        id: crypto.randomUUID(),
        file,
        progress: 0,
        controller: new AbortController(),
      }));
      // At once, even those that will be refused: no message may leave without them.
      store.set(pendingAtom, [...before, ...uploads]);
      const switches = await getAttachmentSwitches();
      const { accepted, errors } = checkAttachmentBatch(files, {
        ...switches,
        existing: [
          ...getSources().flatMap((source) => {
            const original = originals.get(getChatSourceUuid(source));
            const lastModified = original?.lastModified;
            if (source.type === 'local_file_content') {
              return { ...source, fileName: original?.name ?? source.fileName, lastModified };
            }
            // Files that are kept in the cloud came from here as well.
            const { name = '', fileSize } = source.type === 'kqz_file' ? source : {};
            return name && fileSize !== undefined ? { fileName: name, fileSize, lastModified } : [];
          }),
          ...before.map(({ file: { name: fileName, size: fileSize, lastModified } }) => ({
            fileName,
            fileSize,
            lastModified,
          })),
        ],
        imageCount: getImageCount() + countPendingImageUploads(before),
      });
      const isAccepted = ({ file }: PendingUpload) => accepted.includes(file);
      const isTriedAgain = ({ file }: UploadError) => files.some(({ name }) => name === file.name);
      store.set(errorsAtom, (known) => [...known.filter((it) => !isTriedAgain(it)), ...errors]);
      for (const one of uploads) if (!isAccepted(one)) remove(one.id);
      await Promise.all(uploads.filter(isAccepted).map((one) => upload(one, switches)));
    },
    cancel(id) {
      store
        .get(pendingAtom)
        .find((one) => one.id === id)
        ?.controller.abort();
      remove(id);
    },
    cancelAll() {
      for (const { controller } of store.get(pendingAtom)) controller.abort();
      store.set(pendingAtom, []);
    },
    dismissErrors(dismissed) {
      store.set(errorsAtom, (errors) => errors.filter((error) => !dismissed.includes(error)));
    },
  };
}

/** Two logs of one name are told apart by a number, also where the answer cites them. */
function withOwnName(source: ChatSource, others: readonly ChatSource[]): ChatSource {
  if (source.type !== 'local_file_content') return source;
  const taken = new Set(
    others.map((one) =>
      one.type === 'local_file_content' ? one.fileName : getChatSourceTitle(one),
    ),
  );
  const stem = fileNameWithoutExtension(source.fileName);
  const ending = source.fileName.slice(stem.length);
  let { fileName } = source;
  for (let number = 2; taken.has(fileName); number += 1) fileName = `${stem} (${number})${ending}`;
  return { ...source, fileName };
}
