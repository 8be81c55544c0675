import PQueue from 'p-queue';
import { isApiResponseError } from '#api/api-response-error.ts';
import type { FileEntry } from '#api/records/file.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject } from '#runtime/errors/report.ts';
import { Backoff, retryWithBackoff } from '#runtime/retry-with-backoff.ts';
import { backfillPreviewUrls } from '#ui/page/folders/folders.ts';
import type { LocalFile } from './dropped-files.ts';

export interface UploadOutcome {
  /** Files that are in the cloud storage now, also when the rest was cancelled. */
  entries: FileEntry[];
  errors: Error[];
}

/**
 * Megabytes. There is no route that takes a file in pieces, and on its way it is in memory several times:
 * larger ones would end the page.
 */
export const largestUploadMb = 100;
const bytesPerMb = 2 ** 20;

export function isTooLarge({ file }: LocalFile): boolean {
  return file.size > largestUploadMb * bytesPerMb;
}

/** Files on their way at a time. */
const concurrency = 4;
/** Bytes. Larger ones go one after the other. */
const largeFileBytes = 10 * bytesPerMb;

/** Stores files in a folder of the user's cloud storage that is named after the stack, or what else has them. */
export async function uploadFiles(
  files: readonly LocalFile[],
  {
    stackName,
    parentFolder = '',
    onProgress,
    signal,
  }: {
    stackName: string;
    /** The path of the folder that the new folder stands in. */
    parentFolder?: string;
    onProgress: (count: number) => void;
    signal: AbortSignal;
  },
): Promise<UploadOutcome> {
  const root = `${parentFolder}/${toFileName(stackName)}`;
  const queue = new PQueue({ concurrency });
  const largeQueue = new PQueue({ concurrency: 1 });
  const uploaded: (FileEntry | undefined)[] = [];
  const errors: Error[] = [];
  let takenNames: Set<string>;
  try {
    takenNames = await listNames(root);
  } catch (error) {
    // Without them a file could take the place of another one.
    return { entries: [], errors: [ensureErrorObject(error)] };
  }
  const places = placesFor(files, takenNames);
  await Promise.all(
    files.map(async ({ file }, index) => {
      try {
        await (file.size > largeFileBytes ? largeQueue : queue).add(async () => {
          // What has begun is finished: half a file is of no use.
          if (signal.aborted) return;
          uploaded[index] = await sendFile(`${root}/${places[index]}`, file, signal);
          onProgress(uploaded.filter(Boolean).length);
        });
      } catch (error) {
        if (!signal.aborted) errors.push(ensureErrorObject(error));
      }
    }),
  );
  return {
    entries: await backfillPreviewUrls(uploaded.filter((one) => one !== undefined)),
    errors,
  };
}

/** Among hundreds of files one or the other meets a moment in which the cloud doesn't answer. */
function sendFile(path: string, file: File, signal: AbortSignal): Promise<FileEntry> {
  const send = async (): Promise<FileEntry> => {
    const record = await getp('hvk-api').callApiV2('filesUpload', {
      path,
      contents: await file.arrayBuffer(),
      // Nothing else is there: a second try replaces what the first may have left.
      mode: { '.tag': 'overwrite' },
    });
    return { '.tag': 'file', ...record };
  };
  return retryWithBackoff(send, {
    numAttempts: 3,
    backoff: new Backoff(500, 5000),
    signal,
    logError(failure) {
      const status = isApiResponseError(failure) ? failure.status : 0;
      if (status >= 400 && status < 500 && status !== 429) throw failure;
    },
  });
}

/** "Plans/One.md" becomes "Plans (1)/One.md" where there is a "Plans" already: nothing is replaced. */
export function placesFor(files: readonly LocalFile[], takenNames: ReadonlySet<string>): string[] {
  const taken = new Set([...takenNames].map((name) => name.toLowerCase()));
  const folders = new Map<string, string>();
  const free = (name: string) => {
    const [, start = name, extension = ''] = /^(.+?)(\.\w+)?$/.exec(name) ?? [];
    let candidate = name;
    for (let number = 1; taken.has(candidate.toLowerCase()); number++) {
      candidate = `${start} (${number})${extension}`;
    }
    taken.add(candidate.toLowerCase());
    return candidate;
  };
  return files.map(({ path }) => {
    const [first = '', ...rest] = path.split('/').map(toFileName);
    if (rest.length === 0) return free(first);
    const folder = folders.get(first) ?? free(first);
    folders.set(first, folder);
    return [folder, ...rest].join('/');
  });
}

async function listNames(folder: string): Promise<Set<string>> {
  const api = getp('hvk-api');
  const names = new Set<string>();
  try {
    let page = await api.callApiV2('filesListFolder', { path: folder });
    while (true) {
      for (const { name = '' } of page.entries ?? []) names.add(name);
      if (!page.has_more) return names;
      page = await api.callApiV2('filesListFolderContinue', { cursor: page.cursor ?? '' });
    }
  } catch (error) {
    // There is no such folder yet.
    if (isApiResponseError(error) && error.status === 409) return names;
    throw error;
  }
}

/** Stacks may be called anything, folders may not. */
function toFileName(name: string): string {
  const allowed = name
    // biome-ignore lint/suspicious/noControlCharactersInRegex: those are meant
    .replace(/[\\/:*?"<>|\u0000-\u001f]/g, '-')
    .replace(/[\s.]+$/, '')
    .trim();
  return allowed || '-';
}
