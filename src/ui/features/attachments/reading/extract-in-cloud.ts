/*
 * Sends a file to the cloud in chunks, one call after another, and turns the last answer into the
 * text and pages that the assistant gets. Refusals that the user can do something about become an
 * AttachmentError, and other errors pass through unchanged.
 */
import { apiErrorTag, isApiResponseError } from '#api/api-response-error.ts';
import type { RouteResult } from '#api/route-table.ts';
import type { UploadErrorCode } from '#chat-model/attachment-rules.ts';
import type { SourcePage, SourcePageContent } from '#chat-model/source-document.ts';
import { getp } from '#mesh/services.ts';
import { readAsBase64 } from '#ui/page/read-blob.ts';
import { AttachmentError } from './attachment-error.ts';
import { type FileText, type ReadingProgress, textOfPages } from './file-text.ts';

type Extraction = RouteResult<'contextEngineAssistApiProcessFileUpload'>;
type CloudPage = NonNullable<NonNullable<Extraction['document_content']>['pages']>[number];
type CloudContent = NonNullable<CloudPage['items']>[number]['content'];

/** Bytes that one call carries. */
const chunkSize = 1_048_576;

/** Lets the cloud read a file, which knows more kinds than this machine. */
export async function extractInCloud(
  file: File,
  { signal, onProgress }: ReadingProgress = {},
): Promise<FileText> {
  // An empty file still needs one call, which is then the final one. A file of 2.5 chunks takes
  // three, reported as about 17, 50 and 83 percent.
  const count = Math.max(1, Math.ceil(file.size / chunkSize));
  let answer: Partial<Extraction> = {};
  for (let index = 0; index < count; index++) {
    signal?.throwIfAborted();
    // One that is on its way counts half. The last one is answered when the file has been read.
    onProgress?.(((index + 0.5) / count) * 100);
    const chunk = file.slice(index * chunkSize, (index + 1) * chunkSize);
    // Calls can't run side by side: each passes on the session id from the answer before it, which
    // the first doesn't have yet.
    answer = await getp('hvk-api')
      .callApiV2('contextEngineAssistApiProcessFileUpload', {
        chunk_data: await readAsBase64(chunk),
        chunk_index: index,
        file_name: file.name,
        file_type: file.type,
        is_final_chunk: index === count - 1,
        ...(answer.upload_session_id && { upload_session_id: answer.upload_session_id }),
      })
      .catch(refuse);
  }
  const { text_content: content = '', document_content: document } = answer;
  const pages = document?.pages?.map(toSourcePage) ?? [];
  // Where there are pages, the text is put together from them and the answer's own text is not
  // used.
  const text = pages.length > 0 ? textOfPages(pages) : { content };
  // Only videos are refused for having no content. Other files without any come back with an empty
  // text.
  if (file.type.startsWith('video/') && !text.content.trim() && pages.length === 0) {
    throw new AttachmentError('video_no_content');
  }
  return text;
}

/**
 * Tags of the API's errors, and the code that each becomes here.
 */
const refusals: Readonly<Record<string, UploadErrorCode>> = {
  file_too_large: 'size',
  unsupported_file_type: 'type',
  too_many_pages: 'too_many_pages',
};

/**
 * Never returns, so that the awaited call keeps the type of its answer. A "file_too_large" is
 * thrown as "size", with the first error as its cause.
 */
function refuse(error: unknown): never {
  const tag = isApiResponseError(error) ? apiErrorTag(error.error) : undefined;
  const code = tag && refusals[tag];
  throw code ? new AttachmentError(code, { cause: error }) : error;
}

/**
 * Leaves out fields without a value instead of setting them to undefined. An item of an unknown
 * kind stays, without content, and textOfPages passes over it.
 */
function toSourcePage({ page_num, items = [] }: CloudPage): SourcePage {
  return {
    ...(page_num !== undefined && { page_num }),
    items: items.map(({ content, embeddings }) => ({
      content: toSourceContent(content),
      ...(embeddings?.length && { embeddings }),
    })),
  };
}

/** Texts stand under the name of their kind there, and under "value" in messages. */
function toSourceContent(content: CloudContent): SourcePageContent | undefined {
  switch (content?.['.tag']) {
    case 'text':
      return { '.tag': 'text', value: content.text };
    case 'image': {
      const { url, bytes } = content;
      return { '.tag': 'image', ...(url && { url }), ...(bytes && { bytes }) };
    }
    default:
      return undefined;
  }
}
