import { getDefaultStore } from 'jotai';
import { getChatSourceUuid } from '#chat-model/chat-source.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { NewAttachment } from '#services/agentic-apps/contract.ts';
import {
  type AttachmentOutcome,
  type AttachmentUploads,
  processAttachmentFile,
  type ReadingOptions,
} from '#ui/features/attachments/entry.ts';
import { nameOfSource, type PromptSources, sourcesOf } from '#ui/features/sources/entry.ts';
import { uploadFiles } from '#ui/features/stack-adding/entry.ts';
import { stateByConversation } from '#ui/thread/state-by-conversation.ts';

const log = tagged('agent-builder');

/** In the user's cloud storage. Agents read their files there. */
const uploadsFolder = '/Vesk Agent Builder Uploads';

/** Percent of an upload that are over when the file has been read here, and when its text is there. */
const readPercent = 80;
const textPercent = 85;

/** The names of what an agent was to know and couldn't read, by its id, until more is added. */
export const unreadableKnowledgeAtom = stateByConversation<readonly string[]>([]);

export interface ChosenKnowledge {
  attachments: NewAttachment[];
  /** The names of those that the agent can't read. */
  unreadable: string[];
  /** To be called when the attachments are on their way. */
  onSent: () => void;
}

/** What the user has chosen at a prompt, for an agent to know. */
export async function takeKnowledge(
  conversationId: string,
  takeAlong: PromptSources['takeAlong'],
): Promise<ChosenKnowledge> {
  const store = getDefaultStore();
  const { addedAtom, uploads } = sourcesOf(conversationId);
  await untilRead(uploads);
  const chosen = store.get(addedAtom);
  const failed = store.get(uploads.errorsAtom);
  const { attachments: documents, onSent } = await takeAlong();
  const readable = documents.filter(({ uuid, url }) => uuid || url);
  const known = new Set(readable.map(({ uuid }) => uuid));
  const isMissing = (source: (typeof chosen)[number]) =>
    source.type !== 'stack' && !known.has(getChatSourceUuid(source));
  return {
    attachments: readable.map((document) => ({ document, role: 'knowledge' })),
    unreadable: [
      ...chosen.filter(isMissing).map(nameOfSource),
      ...failed.map(({ file }) => file.name),
    ],
    onSent() {
      onSent();
      uploads.dismissErrors(failed);
    },
  };
}

/** Files that are on their way come along. */
function untilRead({ pendingAtom }: AttachmentUploads): Promise<void> {
  const store = getDefaultStore();
  const isRead = () => store.get(pendingAtom).length === 0;
  if (isRead()) return Promise.resolve();
  return new Promise((resolve) => {
    const stop = store.sub(pendingAtom, () => {
      if (!isRead()) return;
      stop();
      resolve();
    });
  });
}

/** Files that are attached at this prompt go into a folder of the agent, too: its runs find them there. */
export function keepFilesInCloud(conversationId: string, folder: string): void {
  sourcesOf(conversationId).setReader((file, options) => uploadAgentFile(file, options, folder));
}

async function uploadAgentFile(
  file: File,
  options: ReadingOptions,
  folder: string,
): Promise<AttachmentOutcome> {
  const { signal = new AbortController().signal, onProgress } = options;
  const read = await processAttachmentFile(file, {
    ...options,
    onProgress: (percent) => onProgress?.(Math.min(percent * (readPercent / 100), readPercent)),
  });
  if (!read || read.error !== undefined) return read;
  onProgress?.(textPercent);
  const { entries, errors } = await uploadFiles([{ file, path: file.name }], {
    parentFolder: uploadsFolder,
    stackName: folder,
    onProgress: () => {},
    signal,
  });
  if (signal.aborted) return undefined;
  const [kept] = entries;
  if (!kept?.id) {
    log.errorLocal('Upload to Havlund failed', ...errors);
    reportLogOnlyError(new Error('Upload to Havlund failed'), 'Upload to Havlund failed', {
      feature: 'appsV3LocalFileUpload',
    });
    return { error: 'generic' };
  }
  onProgress?.(100);
  const { content: body, documentContent, mimeType, fileSize } = read.source;
  return {
    source: {
      type: 'kqz_file',
      fileId: kept.id,
      name: kept.name ?? file.name,
      url: kept.path_display || kept.id,
      body,
      ...(documentContent && { documentContent }),
      ...(mimeType && { mimeType }),
      ...(fileSize !== undefined && { fileSize }),
      inclusionType: 'manual',
      connectorInfo: {
        connectorId: 'havlund',
        connectorType: 0,
        displayName: 'Havlund',
        platform: 0,
        connectorName: 'Havlund',
        connectorIconUrl: '',
      },
    },
  };
}
