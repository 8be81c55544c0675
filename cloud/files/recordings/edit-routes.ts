import { randomUUID } from 'node:crypto';
import type { MediaEdit, MediaTranscodeAnswer } from '#api/records/media-edit.ts';
import { CloudError, checkArgument } from '../../cloud-error.ts';
import type { RouteHandlers } from '../../cloud-part.ts';
import { followFolders } from '../../stacks/folder-sections.ts';
import { CloudFiles } from '../cloud-files.ts';
import { authorOf } from '../file-history.ts';
import { checkPath, fileNotFound, type StoredEntry } from '../stored-entry.ts';
import { cutRecording } from './cut-recording.ts';

/** Of this process. Who asks for one that a restart has ended learns that it has failed. */
const jobs = new Map<string, { accountId: string; answer: MediaTranscodeAnswer }>();

/** The ids of files that are being replaced: a second edit would undo the first. */
const filesAtWork = new Set<string>();

/** What edits of files with these in their names fail with, to see what clients do then. */
const refusals = [
  ['(storage full)', 'over_quota'],
  ['(being edited)', 'in_progress'],
] as const;

export const editRoutes: RouteHandlers = {
  filesMediaTranscode(request, context) {
    const { store, user } = context;
    if (!user) throw new CloudError('invalid_access_token', 401);
    if ('async_job_id' in request) {
      const job = jobs.get(request.async_job_id);
      return job?.accountId === user.accountId
        ? job.answer
        : { '.tag': 'failed', error_reason: 'unknown_job' };
    }

    const { file, edit, target } = request;
    checkArgument(isEdit(edit), 'edit must say what is to be changed');
    const files = new CloudFiles(store);
    const entry = file.file_id ? files.find(file.file_id) : files.findShared(file.url ?? '');
    if (entry?.['.tag'] !== 'file') throw fileNotFound();
    if (target['.tag'] === 'copy') checkPath(target.path);

    const async_job_id = randomUUID();
    const end = (answer: MediaTranscodeAnswer) =>
      jobs.set(async_job_id, { accountId: user.accountId, answer });
    end({ '.tag': 'in_progress' });
    const isCopy = target['.tag'] === 'copy';
    const refusal = filesAtWork.has(entry.id)
      ? 'in_progress'
      : refusals.find(([sign]) => entry.name.includes(sign))?.[1];
    if (refusal) {
      end({ '.tag': 'failed', error_reason: refusal });
      return { '.tag': 'async_job_id', async_job_id };
    }
    if (!isCopy) filesAtWork.add(entry.id);
    cutRecording(files.read(entry), entry.name, edit)
      .then((contents) => {
        const path = isCopy
          ? files.freePath(target.path)
          : findUnchanged(entry, files).path_display;
        const metadata = files.write(path, contents, authorOf(user));
        if (isCopy) followFolders(context, [path]);
        end({ '.tag': 'complete', metadata });
      })
      .catch((error: unknown) => end({ '.tag': 'failed', error_reason: String(error) }))
      .finally(() => !isCopy && filesAtWork.delete(entry.id));
    return { '.tag': 'async_job_id', async_job_id };
  },
};

/** Cutting takes minutes, in which others may have moved the file, deleted it or written it anew. */
function findUnchanged({ id, rev }: StoredEntry, files: CloudFiles): StoredEntry {
  const now = files.find(id);
  if (!now || now.rev !== rev) throw new CloudError('changed_meanwhile', 409);
  return now;
}

/** Checked closely: another program wrote it, and its numbers go into a command. */
function isEdit(edit: Partial<MediaEdit> | undefined): edit is MediaEdit {
  const { trim, crop, rotate } = edit ?? {};
  const numbers: unknown[] = [trim?.start, trim?.end, rotate];
  if (crop) numbers.push(crop.left, crop.top, crop.width, crop.height);
  return (
    numbers.every((value) => Number.isFinite(value)) &&
    Number(trim?.start) < Number(trim?.end) &&
    [0, 90, 180, 270].includes(Number(rotate))
  );
}
