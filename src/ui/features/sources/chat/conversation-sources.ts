import { type Atom, atom, getDefaultStore, type PrimitiveAtom } from 'jotai';
import { countPendingImageUploads, fileTypeCategoryOf } from '#chat-model/attachment-rules.ts';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { Conversation } from '#chat-model/conversation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import {
  type AttachmentUploads,
  type AttachmentUploadsOptions,
  createAttachmentUploads,
  processAttachmentFile,
} from '#ui/features/attachments/entry.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { addSourceClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { isInUse, keptByConversation, keptState } from '#ui/thread/kept-by-conversation.ts';

/** What a chat gives the assistant to read. What isn't sent lasts as long as the window. */
export interface ConversationSources {
  /** The sources that go with the next message. */
  addedAtom: Atom<readonly ChatSource[]>;
  /** The sources that go with every message of the conversation. */
  scopedAtom: Atom<readonly ChatSource[]>;
  uploads: AttachmentUploads;
  /** There is a source, a file on its way, or one that couldn't be taken. */
  hasAnyAtom: Atom<boolean>;
  /** A message is taking them along: they would go twice with another one. */
  areLeavingAtom: PrimitiveAtom<boolean>;
  /** Takes each source once, and none that can't be told from others. */
  add: (sources: readonly ChatSource[], scope?: 'message' | 'chat') => void;
  remove: (uuid: string) => void;
  /** Gives those of the next message, and goes on without them. */
  takeUnsent: () => ChatSource[];
  /** Messages wait until these have been added, so it has to settle in any case. */
  expect: (coming: Promise<unknown>) => void;
  /** Undefined when there is nothing to wait for. Afterwards more may be expected. */
  getExpected: () => Promise<void> | undefined;
  /** Counts the images in the conversation's messages, which have a limit. */
  countImages: (conversation: Pick<Conversation, 'messages'> | undefined) => void;
  /** Reads files in another way, such as one that also keeps them somewhere. */
  setReader: (readFile: NonNullable<AttachmentUploadsOptions['readFile']>) => void;
  /** Sets who tells analytics of files that come. */
  setLogger: (logComposeEvent: LogComposeEvent) => void;
  /** Whether somebody sees the sources, or something would be lost with them. */
  isNeeded: () => boolean;
}

export const sourcesOf = keptByConversation(createSources, ({ isNeeded }) => isNeeded());

function createSources(): ConversationSources {
  const store = getDefaultStore();
  const addedAtom = keptState<readonly ChatSource[]>([]);
  const scopedAtom = keptState<readonly ChatSource[]>([]);
  let imageCount = 0;
  let expected: Promise<void> | undefined;
  let logEvent: LogComposeEvent | undefined;
  let readFile: NonNullable<AttachmentUploadsOptions['readFile']> = processAttachmentFile;
  const all = () => [...store.get(addedAtom), ...store.get(scopedAtom)];
  const add: ConversationSources['add'] = (sources, scope = 'message') =>
    store.set(scope === 'chat' ? scopedAtom : addedAtom, (present) => {
      const added = new Map(present.map((source) => [getChatSourceUuid(source), source]));
      for (const source of sources) {
        const uuid = getChatSourceUuid(source);
        if (uuid && !added.has(uuid)) added.set(uuid, source);
      }
      return [...added.values()];
    });
  const drop = (from: PrimitiveAtom<readonly ChatSource[]>, uuid: string) =>
    store.set(from, (present) => present.filter((source) => getChatSourceUuid(source) !== uuid));
  const uploads = createAttachmentUploads({
    addSource: (source) => add([source]),
    getSources: all,
    readFile: (file, options) => readFile(file, options),
    getImageCount: () => imageCount + countImages(all().map(fileNameOf)),
    onSettled: ({ name, size }, error) =>
      logEvent?.(
        addSourceClickEvent({
          actionType: 'local',
          eventState: error ? 'failed' : 'success',
          fileType: fileTypeCategoryOf(fileExtension(name)),
          fileSize: size,
        }),
      ),
  });
  return {
    addedAtom,
    scopedAtom,
    hasAnyAtom: atom((get) =>
      [addedAtom, scopedAtom, uploads.pendingAtom, uploads.errorsAtom].some(
        (list) => get<readonly unknown[]>(list).length > 0,
      ),
    ),
    areLeavingAtom: atom(false),
    uploads,
    add,
    remove(uuid) {
      drop(addedAtom, uuid);
      drop(scopedAtom, uuid);
    },
    takeUnsent() {
      const unsent = store.get(addedAtom);
      store.set(addedAtom, []);
      return [...unsent];
    },
    expect(coming) {
      const arrival = coming
        .catch(() => {})
        .then(() => {
          if (expected === arrival) expected = undefined;
        });
      expected = arrival;
    },
    getExpected: () => expected,
    setReader(reader) {
      readFile = reader;
    },
    setLogger(logComposeEvent) {
      logEvent = logComposeEvent;
    },
    countImages(conversation) {
      const attachments = (conversation?.messages ?? []).flatMap(({ messageType }) =>
        messageType.case === 'userMessage' ? messageType.value.attachments : [],
      );
      // Each question brings them again.
      const files = new Map(attachments.map((file) => [file.uuid, file]));
      imageCount = countImages(
        Array.from(files.values(), ({ title, transient }) => (transient && title) || ''),
      );
    },
    isNeeded: () =>
      expected !== undefined ||
      isInUse(addedAtom) ||
      isInUse(scopedAtom) ||
      store.get(uploads.pendingAtom).length + store.get(uploads.errorsAtom).length > 0,
  };
}

function fileNameOf(source: ChatSource): string {
  return source.type === 'local_file_content' ? source.fileName : '';
}

function countImages(names: readonly string[]): number {
  return countPendingImageUploads(names.map((name) => ({ file: { name, size: 0, type: '' } })));
}
