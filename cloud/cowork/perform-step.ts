/*
 * Carries out one planned step and tells the client of it while it happens. Most steps that show
 * an item begin it, stream its text in pieces and end it with the full text, all through the
 * `TurnWork` they are given. What later steps of the turn need, such as answers and missing files,
 * is kept in `work.job`; what later turns need, such as a proposed plan, goes into the session. A
 * step that must stop the whole turn throws a `TurnEnd`.
 */
import type { AgentItem } from '#api/cowork-protocol/items.ts';
import type { PlanStep } from '#api/cowork-protocol/notifications.ts';
import { sayTo } from '../assistant/languages/translate.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import { agentWords } from './agent-words.ts';
import { mayCall } from './api-permissions.ts';
import { askFor, askForAccess, askQuestions, changeReason } from './ask-user.ts';
import { changeFile, moveEntry, noteMissing, restoreFolder } from './change-files.ts';
import { listLines, readText } from './folder-contents.ts';
import type { Consent, Step } from './steps.ts';
import { TurnEnd, type TurnWork } from './turn-work.ts';

/** Does one thing, and tells it as it goes. */
export async function performStep(step: Step, work: TurnWork): Promise<void> {
  const { turnId } = work;
  switch (step.does) {
    case 'think':
      return think(step.text, work);
    case 'list': {
      const output = listLines(step.folder, work.context.store);
      // The root is the empty path in a session, but `/` in a command.
      return runCommand(`ls -l ${quote(step.folder || '/')}`, () => output, work, {
        consent: step.consent,
      });
    }
    case 'read':
      return runCommand(
        `cat ${quote(step.path)}`,
        () => readText(step.path, work.context.store) ?? 'No such file\n',
        work,
      );
    case 'run':
      return runCommand(step.command, () => step.output, work, { exitCode: step.exitCode });
    case 'move':
      return runCommand(
        `mv ${quote(step.from)} ${quote(step.to)}`,
        () => {
          // Looked up only when the command runs, since the file may have gone after the turn was
          // planned. Then the command fails with exit code 1, but the turn goes on, and the
          // missing file is noted for the closing words.
          if (moveEntry(step, work)) return '';
          noteMissing(step.from, work);
          return { output: 'No such file\n', exitCode: 1 };
        },
        work,
        { consent: step.consent, reason: changeReason },
      );
    case 'delete':
      return changeFile({ ...step, kind: 'delete' }, work);
    case 'write':
      await changeFile({ ...step, kind: 'write' }, work);
      // Keeps the id and not the path, because the id stays the same when the file is moved. It is
      // looked up after the change, as a new file has none before.
      work.changeSession({ lastFile: new CloudFiles(work.context.store).find(step.path)?.id });
      return;
    case 'search':
      return search(step.query, work);
    case 'propose': {
      const item = await work.begin({ type: 'plan', text: '' });
      await work.stream(
        step.text,
        (delta) => ({ method: 'item/plan/delta', params: { turnId, itemId: item.id, delta } }),
        (text) => ({ ...item, text }),
      );
      // Kept only once the whole text has been streamed, so a turn that is stopped in the middle
      // of it leaves no new plan. `planTurn` reads these fields when the user agrees to the plan
      // or modifies it.
      work.changeSession({
        plannedWish: step.wish,
        plannedFile: step.file,
        plannedDeletions: step.deletions,
      });
      return work.end({ ...item, text: step.text });
    }
    case 'tick': {
      // With three steps and `done` at 1 they are completed, in progress and pending. With `done`
      // at 3 all are completed.
      const statusOf = (place: number): PlanStep['status'] =>
        place < step.done ? 'completed' : place === step.done ? 'inProgress' : 'pending';
      const plan = step.steps.map((name, place) => ({ step: name, status: statusOf(place) }));
      const params = { turnId, explanation: step.explanation ?? null, plan };
      return work.tell({ method: 'turn/plan/updated', params });
    }
    case 'say': {
      // If files had gone, the planned answer would claim what wasn't done, so the words about
      // them replace it. Otherwise the answers from an earlier `ask` step are filled in.
      const { missing, answers = '' } = work.job;
      const { wereGone } = agentWords(work.context.user.locale);
      return say(missing ? wereGone(missing) : step.text.replaceAll('{answers}', answers), work);
    }
    case 'ask':
      work.job.answers = await askQuestions(step.questions, work);
      return;
    case 'askForAccess':
      return askForAccess(step.folder, step.consent, work);
    case 'show':
      for (const [place, item] of step.items.entries()) {
        await work.show(item, `-${place}`);
        await work.pause();
      }
      return;
    case 'showMany':
      for (let number = 1; number <= step.count; number++) {
        await work.show({ type: 'webSearch', query: `Item ${number}` }, `-${number}`);
        // Of 120 items, only numbers 50 and 100 are followed by a pause.
        if (number % 50 === 0) await work.pause(1);
      }
      return;
    case 'fail':
      // Told before the throw, which leaves the step at once.
      await work.tell({ method: 'error', params: { turnId, error: { message: step.message } } });
      throw new TurnEnd('failed', step.message);
    case 'break':
      work.append({ type: step.event, message: '' });
      throw new TurnEnd('broken');
    case 'restore':
      return restoreFolder(step.timeUs, work);
  }
}

async function think(text: string, work: TurnWork): Promise<void> {
  const { turnId } = work;
  const item = await work.begin({ type: 'reasoning', summary: [], content: [''] });
  await work.stream(
    text,
    (delta) => ({
      method: 'item/reasoning/textDelta',
      params: { turnId, itemId: item.id, delta, contentIndex: 0 },
    }),
    (sofar) => ({ ...item, content: [sofar] }),
  );
  await work.end({ ...item, content: [text] });
}

async function say(text: string, work: TurnWork): Promise<void> {
  const { turnId } = work;
  const fields = { type: 'agentMessage', text: '', phase: null, memoryCitation: null } as const;
  const item = await work.begin(fields);
  await work.stream(
    text,
    (delta) => ({ method: 'item/agentMessage/delta', params: { turnId, itemId: item.id, delta } }),
    (sofar) => ({ ...item, text: sofar }),
  );
  await work.end({ ...item, text });
}

/** `run` answers what the command prints, and how it ends when that isn't as expected. */
async function runCommand(
  command: string,
  run: () => string | { output: string; exitCode: number },
  work: TurnWork,
  {
    exitCode: usualExitCode = 0,
    consent,
    reason,
  }: { exitCode?: number; consent?: Consent | undefined; reason?: string } = {},
): Promise<void> {
  // Order matters here: consent comes first, then a pause, and only then `run`, so nothing is
  // changed before the user agrees, and `run` finds the files as they are at that moment.
  const { turnId } = work;
  const cwd = work.session.havlund_path || '/';
  const item: Extract<AgentItem, { type: 'commandExecution' }> = await work.begin({
    type: 'commandExecution',
    command,
    cwd,
    status: 'inProgress',
    aggregatedOutput: '',
    exitCode: null,
    durationMs: null,
  });
  if (
    consent &&
    !(await askFor('command', { item, consent, command, cwd, ...(reason && { reason }) }, work))
  ) {
    // The item is ended before the throw, or the client would go on showing the command as in
    // progress.
    await work.end({ ...item, status: 'declined' });
    throw new TurnEnd('interrupted');
  }
  // Taken after the consent, so the duration leaves out how long the user thought about it. It
  // does count the pause and the streaming.
  const start = performance.now();
  await work.pause();
  const result = run();
  // A plain string ends with the usual exit code, which is 0 unless the step gives another. An
  // object brings its own.
  const { output, exitCode } =
    typeof result === 'string' ? { output: result, exitCode: usualExitCode } : result;
  await work.stream(
    output,
    (delta) => ({
      method: 'item/commandExecution/outputDelta',
      params: { turnId, itemId: item.id, delta },
    }),
    (aggregatedOutput) => ({ ...item, aggregatedOutput }),
  );
  await work.end({
    ...item,
    status: exitCode === 0 ? 'completed' : 'failed',
    aggregatedOutput: output,
    exitCode,
    durationMs: Math.round(performance.now() - start),
  });
}

const searchRoute = '/2/nzq/search';

async function search(query: string, work: TurnWork): Promise<void> {
  const item: Extract<AgentItem, { type: 'mcpToolCall' }> = await work.begin({
    type: 'mcpToolCall',
    server: 'vesk',
    tool: 'search',
    arguments: { query },
    status: 'inProgress',
    error: null,
    durationMs: null,
  });
  const start = performance.now();
  await work.pause();
  const durationMs = Math.round(performance.now() - start);
  // Checked only after the call has begun, so that a denied search is still shown, as one that
  // failed. It doesn't end the turn by itself: `planTurn` leaves out the steps behind such a
  // search.
  if (mayCall(work.session, searchRoute)) {
    return work.end({ ...item, status: 'completed', durationMs });
  }
  const details = { api_path: searchRoute, api_provider: { '.tag': 'api_provider_havlund' } };
  work.append({ type: 'restricted_api_denied', message: JSON.stringify(details) });
  const error = { message: sayTo(work.context.user, 'The user lets me find no documents.') };
  await work.end({ ...item, status: 'failed', error, durationMs });
}

/** Writes a path as a shell would need it. */
function quote(path: string): string {
  // `/Notes/a.md` stays as it is. `/It's here` becomes `'/It'\''s here'`: the quotes are closed,
  // an escaped one is added, and they are opened again. An empty path is quoted too.
  return /^[\w/.-]+$/.test(path) ? path : `'${path.replaceAll("'", "'\\''")}'`;
}
