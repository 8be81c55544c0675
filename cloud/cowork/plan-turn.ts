/*
 * Decides what a turn will do and answers it as a list of steps, without performing any. A prompt
 * is tried in a fixed order: special wishes, a folder that is gone, small talk and questions, and
 * at last a task. In plan mode the task is only proposed, and its wish, file and deletions are
 * kept in the session. When the user agrees, the task is made again from that wish, so the steps
 * fit the folder as it is by then.
 */
import { CloudFiles } from '../files/cloud-files.ts';
import { nameOf } from '../files/stored-entry.ts';
import type { RequestContext } from '../request-context.ts';
import { agentWords, asWritten } from './agent-words.ts';
import { mayCall } from './api-permissions.ts';
import { askAssistant } from './ask-assistant.ts';
import type { CoworkSession } from './sessions.ts';
import { specialSteps, wantedConsent, withoutConsents } from './special-wishes.ts';
import type { Step } from './steps.ts';
import { changeNothing, deleteFiles, meantFiles, renameFile } from './tasks/named-files.ts';
import type { Task, TaskMaker, Wish } from './tasks/task.ts';
import { tidyFolder } from './tasks/tidy-folder.ts';
import { changeFile, summarizeFolder, topicOf, writeFile } from './tasks/write-file.ts';
import { consentsInEnglish, wishInEnglish } from './wish-in-english.ts';

/** Asked in this order: the first one that takes a wish fulfils it. */
const taskMakers: readonly TaskMaker[] = [
  tidyFolder,
  renameFile,
  deleteFiles,
  changeFile,
  summarizeFolder,
  changeNothing,
];

/** What the agent does about a prompt. */
export function planTurn(
  prompt: string,
  mode: string,
  session: CoworkSession,
  context: RequestContext,
): Step[] {
  const { file: seenFile, text } = readPrompt(prompt);
  const words = agentWords(context.user.locale);
  const folder = session.havlund_path;
  const special = specialSteps(text, folder);
  if (special) return special;
  // One that was renamed or moved isn't empty.
  const files = new CloudFiles(context.store);
  // The root has an empty path and can't be gone, so it isn't looked up.
  if (folder && !files.find(folder)) {
    return [{ does: 'say', text: words.folderIsGone(nameOf(folder)) }];
  }

  const { plannedWish } = session;
  // Without a plan, “Go ahead” agrees to nothing and is treated as small talk below. Agreeing
  // while still in plan mode proposes the plan once more.
  const isAgreeing = plannedWish !== undefined && asksToExecute.test(text);
  const isExecuting = isAgreeing && mode !== 'plan';
  const [, modification] = (plannedWish && asksToModify.exec(text)) || [];
  // A modification is added to the old wish: “Delete a.md” and “keep b.md” become two lines of one
  // wish, which is planned afresh.
  const wishText = consentsInEnglish(
    isAgreeing ? plannedWish : modification ? `${plannedWish}\n${modification}` : text,
  );
  const englishWish = wishInEnglish(wishText);
  // Whoever agrees to a plan may have another file open by now, or none.
  const file = isAgreeing
    ? session.plannedFile
    : (seenFile ?? (modification && session.plannedFile));
  const wish: Wish = {
    text: withoutConsents(englishWish),
    ownWords: withoutConsents(wishText),
    file,
    session,
    context,
    words,
  };
  const look: Step[] = [
    { does: 'think', text: words.lookFirst },
    { does: 'list', folder, consent: wantedConsent(englishWish, 'running') },
  ];
  // Small talk is answered without looking into the folder. Agreeing and modifying are left out
  // below, since their wish may itself look like a question.
  const isSmallTalk = greeting.test(wish.text) || isBareReply(wish.text);
  if (!isAgreeing && !modification && (isSmallTalk || isQuestion.test(wish.text))) {
    return [...(isSmallTalk ? [] : look), { does: 'say', text: answerQuestion(wish) }];
  }

  const task = findTask(wish);
  // A refused task has nothing to agree to, so its answer is given at once, also in plan mode.
  if (mode === 'plan' && !task.isRefused) {
    // An id still finds the file when it is renamed before the user agrees.
    const fileId = file && files.find(file)?.id;
    const steps = task.parts.map(({ name }, place) => `${place + 1}. ${asWritten(name)}`);
    // Notes the revision of each file to be deleted; other steps, and deletions without a
    // revision, add nothing.
    const deletions = task.parts.flatMap((part) =>
      part.steps.flatMap((step) => (step.does === 'delete' && step.knownRev) || []),
    );
    const text = steps.join('\n');
    return [...look, { does: 'propose', wish: wishText, file: fileId, deletions, text }];
  }
  // Undefined unless a plan is executed. Then the comparison with `false` below never holds, and
  // deletions asked for directly keep their revision.
  const agreedTo = isExecuting ? session.plannedDeletions : undefined;
  const running = wantedConsent(englishWish, 'running');
  const changing = wantedConsent(englishWish, 'changing');
  // Files are moved by a command.
  const consents = {
    list: running,
    write: changing,
    delete: changing,
    move: changing ?? running,
  };
  const names = task.parts.map(({ name }) => name);
  // `done` is the place of the part, so the tick before the third part marks two as completed. The
  // tick for all of them follows at the end.
  const work = task.parts.flatMap(({ steps }, done): Step[] => [
    ...(isExecuting ? [{ does: 'tick', steps: names, done } as const] : []),
    ...steps.map((step) =>
      step.does === 'list' ||
      step.does === 'write' ||
      step.does === 'delete' ||
      step.does === 'move'
        ? {
            ...step,
            consent: consents[step.does],
            // One that has changed since the plan is left alone.
            ...(step.does === 'delete' &&
              agreedTo?.includes(step.knownRev ?? '') === false && { knownRev: undefined }),
          }
        : step,
    ),
  ]);
  const isDenied = work.some(({ does }) => does === 'search') && !mayCall(session, '/2/nzq/search');
  if (isDenied) {
    // The search itself stays, so that the user sees it fail. What was to come after it is
    // dropped, as it would build on documents that weren't found.
    const end = work.findIndex(({ does }) => does === 'search') + 1;
    return [...work.slice(0, end), { does: 'say', text: words.mayNotSearch }];
  }
  return [
    ...(isExecuting ? [] : look.slice(0, 1)),
    ...work,
    ...(isExecuting ? [{ does: 'tick', steps: names, done: names.length } as const] : []),
    { does: 'say', text: task.answer },
  ];
}

function findTask(wish: Wish): Task {
  for (const make of taskMakers) {
    const task = make(wish);
    if (task) return task;
  }
  // Takes whatever no maker has taken, so every wish gets a task.
  return writeFile(wish);
}

function answerQuestion(wish: Wish): string {
  const { text, ownWords, session, context, words } = wish;
  const folder = session.havlund_path;
  if (/\bwhat\b.*\b(?:folder|here)\W*$/i.test(text)) {
    return words.contents(
      (new CloudFiles(context.store).list(folder) ?? []).map(({ name }) => name),
    );
  }
  if (isBareReply(text)) return askAssistant('Hello', context, { ownWords }).text;
  const [named] = meantFiles(wish);
  if (named) {
    // “What is in a.md?” asks for the contents, so the assistant gets “Summarize” instead. Other
    // questions about a file are passed on as they are.
    const asked = /\bwhat(?:[’']s| is) in\b/i.test(text) ? 'Summarize' : text;
    return askAssistant(asked, context, { folder: named.path_display, ownWords }).text;
  }
  return askAssistant(ownWords, context, { topic: topicOf(session) }).text;
}

/** Clients put the file that the user is looking at above the prompt. */
function readPrompt(prompt: string): { file?: string; text: string } {
  // From “[Context]”, “File: /a.md”, “[End]” and “Delete this file” come the file `/a.md` and the
  // text “Delete this file”. Without such a header the whole prompt is the text.
  const [header = '', file] =
    /^\[[^\]\n]+\]\nFile: (\/.*)\n(?:Lines: .*\n)?\[[^\]\n]+\]\n+/.exec(prompt) ?? [];
  return { ...(file && { file }), text: prompt.slice(header.length).trim() };
}

const consent =
  "(?:yes|ok(?:ay)?|sure|execute|exécutez|oui|d[’']accord|vas-y|allez-y|go ahead|start(?: executing)?|do (?:it|that))";
/**
 * May follow a consent without changing it: “Yes, go ahead with the plan” is made up of nothing
 * but these two lists.
 */
const politeness =
  "(?:please|merci|svp|s[’']il (?:te|vous) pla[iî]t|now|then|with|it|(?:(?:the|this|that|your|le) )?plan)";
/**
 * Consent to a plan, also as clients write it for the user in their languages, and nothing else: "Go ahead, but
 * keep the notes" and "Start with the hotel" want what the plan doesn't say.
 */
const asksToExecute = new RegExp(
  String.raw`^\W*(?:please\W+)?${consent}(?:\W+(?:${consent}|${politeness}))*[^\p{L}\p{N}]*$|^(?:(?:はい|計画を実行(?:して)?(?:ください)?|実行して(?:ください)?|お願いします)\P{L}*)+$`,
  'iu',
);
/**
 * The colon may be the full-width one too, and what follows it may run over several lines.
 */
const asksToModify =
  /^(?:I[’']d like to modify the plan|J[’']aimerais modifier le plan|計画を次のように変更してください)\s*[:：]\s*(.+)$/is;

const greeting = /^\W*(?:hello|hi|thanks|thank you)\b/i;
/** Nothing that could be done, and nothing that could be looked up. */
const bareReply =
  /^(?:[^\p{L}\p{N}]*(?:yes|no|ok(?:ay)?|got it|stop|cancel|good|great|perfect|please|wait|continue|go on|(?:try )?again)(?![\p{L}\p{N}]))*[^\p{L}\p{N}]*$/iu;
/**
 * Consents belong here because they mean nothing when there is no plan. An empty prompt also
 * counts as a bare reply.
 */
const isBareReply = (text: string) => bareReply.test(text) || asksToExecute.test(text);
/**
 * One of these words at the start or a question mark at the end is enough, so “List the receipts”
 * is answered and makes no file.
 */
const isQuestion =
  /^\W*(?:who|what|when|where|why|how|which|is|are|does|do|did|has|have|find|show|list|tell|explain)\b|\?\s*$/i;
