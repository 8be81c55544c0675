import { create } from '@bufbuild/protobuf';
import type { AgentItem, FileChange } from '#api/cowork-protocol/items.ts';
import { RestorationEventDetailsSchema, RestorationStatus } from '#schemas/coding-agent.ts';
import { toTaggedJson } from '#schemas/tagged-json.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import { authorOf } from '../files/file-history.ts';
import { folderOf, isWithin, nameOf } from '../files/stored-entry.ts';
import { undoChanges } from '../files/undo-changes.ts';
import { followFolders } from '../stacks/folder-sections.ts';
import { agentWords } from './agent-words.ts';
import { askFor } from './ask-user.ts';
import { revisionAt } from './checkpoints.ts';
import { readText } from './folder-contents.ts';
import type { Consent, KnownFile } from './steps.ts';
import { TurnEnd, type TurnWork } from './turn-work.ts';

type FileWork = { path: string; consent?: Consent | undefined } & KnownFile &
  ({ kind: 'write'; contents: string } | { kind: 'delete' });

/** Writes or deletes a file, if the user lets the agent. */
export async function changeFile(change: FileWork, work: TurnWork): Promise<void> {
  const { turnId, context } = work;
  const files = new CloudFiles(context.store);
  const before = readText(change.path, context.store);
  const contents = change.kind === 'write' ? change.contents : '';
  const diff = [...diffLines('-', before), ...diffLines('+', contents)].join('\n');
  const type = change.kind === 'delete' ? 'delete' : before === undefined ? 'add' : 'update';
  const changes: FileChange[] = [{ path: change.path, kind: { type }, diff }];
  const item: Extract<AgentItem, { type: 'fileChange' }> = await work.begin({
    type: 'fileChange',
    changes,
    status: 'inProgress',
    streamingDiff: '',
  });
  const { consent } = change;
  if (consent && !(await askFor('file', { item, consent }, work))) {
    await work.end({ ...item, status: 'declined' });
    throw new TurnEnd('interrupted');
  }
  await work.stream(
    contents,
    (delta) => ({
      method: 'item/fileChange/outputDelta',
      params: { turnId, itemId: item.id, delta },
    }),
    (streamingDiff) => ({ ...item, streamingDiff }),
  );
  const by = authorOf(context.user, work.job.sessionId);
  checkFolder(change.path, work);
  const entry = files.find(change.path);
  if (!entry && change.kind === 'delete' && files.findState(change.knownRev ?? '')) {
    // Somebody has moved or renamed it.
    noteMissing(change.path, work);
    return work.end({ ...item, status: 'failed' });
  }
  // A restart of the cloud lets the agent do again what it has just done.
  const isDone =
    change.kind === 'write' ? readText(change.path, context.store) === contents : !entry;
  if (entry?.rev !== change.knownRev && !isDone) {
    const words = agentWords(context.user.locale);
    throw new TurnEnd('failed', words.changedMeanwhile(nameOf(change.path)));
  }
  if (change.kind === 'write') files.write(change.path, Buffer.from(contents), by);
  else if (entry) files.delete(entry, by);
  followFolders(context, [change.path]);
  await work.end({ ...item, status: 'completed' });
}

/** Writing there would make a folder anew that somebody has deleted or renamed since the agent looked. */
function checkFolder(path: string, { session, context }: TurnWork): void {
  const folder = session.havlund_path;
  const files = new CloudFiles(context.store);
  if (!folder || (files.find(folder) && isWithin(folder, path))) return;
  // The user is told the name that is no longer there, not the new one.
  let gone = folderOf(path);
  while (folderOf(gone) && !files.find(folderOf(gone))) gone = folderOf(gone);
  throw new TurnEnd('failed', agentWords(context.user.locale).folderIsGone(nameOf(gone)));
}

/** What the agent says at the end doesn't claim that it has done something to this. */
export function noteMissing(path: string, { job }: TurnWork): void {
  job.missing = [...(job.missing ?? []), nameOf(path)];
}

/** Whether there was something to move: somebody may have changed the folder since the agent looked. */
export function moveEntry({ from, to }: { from: string; to: string }, work: TurnWork): boolean {
  const { context, job } = work;
  checkFolder(to, work);
  const files = new CloudFiles(context.store);
  // A restart of the cloud lets the agent do again what it has just done.
  const entry = files.find(from);
  if (!entry) return files.find(to) !== undefined;
  const isOwnName = files.find(to)?.id === entry.id;
  files.move(from, isOwnName ? to : files.freePath(to), authorOf(context.user, job.sessionId));
  followFolders(context, [from, to]);
  return true;
}

/** Takes back what the session did; how far it is, the session's events tell. */
export async function restoreFolder(timeUs: number, work: TurnWork): Promise<void> {
  const { context, session, job } = work;
  const tell = (status: RestorationStatus) => {
    const details = create(RestorationEventDetailsSchema, { status });
    const message = JSON.stringify(toTaggedJson(RestorationEventDetailsSchema, details));
    work.append({ type: 'restoration_event', message });
  };
  tell(RestorationStatus.RESTORATION_STARTED);
  await work.pause();
  tell(RestorationStatus.RESTORATION_IN_PROGRESS);
  await work.pause();
  const files = new CloudFiles(context.store);
  const folder = session.havlund_path;
  if (folder && !files.find(folder)) return tell(RestorationStatus.RESTORATION_FAILED);
  const by = authorOf(context.user, job.sessionId);
  try {
    const revision = revisionAt(session, timeUs, files.history);
    const undo = () => undoChanges(files, job.sessionId, revision, by);
    followFolders(context, context.store.transaction(undo));
  } catch (error) {
    tell(RestorationStatus.RESTORATION_FAILED);
    throw error;
  }
  tell(RestorationStatus.RESTORATION_COMPLETED);
}

function diffLines(sign: string, text = ''): string[] {
  return text
    ? text
        .replace(/\n$/, '')
        .split('\n')
        .map((line) => sign + line)
    : [];
}
