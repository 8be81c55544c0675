import { randomUUID } from 'node:crypto';
import type { RouteArgument, RouteResult } from '#api/route-table.ts';
import { CloudError, checkArgument } from '../../cloud-error.ts';
import type { RequestContext } from '../../request-context.ts';
import type { Store } from '../../store/store.ts';
import { readUploadedFile } from './read-uploaded-file.ts';

type Answer = RouteResult<'contextEngineAssistApiProcessFileUpload'>;

/** Bytes of a file that is sent in chunks. */
const largestUpload = 100 * 1024 * 1024;

const kind = 'upload-chunk';
/** The record that stands in place of the chunks once they have been read. */
const answerId = 'answer';

/**
 * Answers the last chunk of a file with its text. Each chunk has its place, and may come again when its
 * answer was lost, the last one too.
 */
export async function receiveChunk(
  request: RouteArgument<'contextEngineAssistApiProcessFileUpload'>,
  { store, user }: RequestContext,
): Promise<Answer> {
  const { chunk_data, chunk_index, file_name, is_final_chunk } = request;
  checkArgument(typeof chunk_data === 'string', 'chunk_data is missing');
  checkArgument(Number.isInteger(chunk_index) && chunk_index >= 0, 'chunk_index is a number');
  const session = request.upload_session_id || randomUUID();
  const owner = `${user.accountId} ${session}`;
  const given = store.records<Answer>(kind, owner).get(answerId);
  if (given) return given.value;
  const chunks = store.records<string>(kind, owner);
  chunks.put(String(chunk_index), chunk_data);
  if (!is_final_chunk) return { upload_session_id: session };
  const parts = Array.from({ length: chunk_index + 1 }, (_, index) => {
    const part = chunks.get(String(index))?.value;
    if (part === undefined) throw new CloudError('missing_chunk', 409, { chunk_index: index });
    return Buffer.from(part, 'base64');
  });
  const file = Buffer.concat(parts);
  if (file.length > largestUpload) throw new CloudError('too_large', 413);
  const answer = { upload_session_id: session, ...(await readUploadedFile(file_name, file)) };
  chunks.deleteAll();
  store.records<Answer>(kind, owner).put(answerId, answer);
  return answer;
}

/** Deletes all chunks: those of uploads that were broken off would fill the store. */
export function forgetUploads(store: Store): void {
  store.prepare('DELETE FROM records WHERE kind = ?').run(kind);
}
