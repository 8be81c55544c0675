/*
 * Runs one turn of the chat in which a user builds or changes an agent, and streams what happens
 * as response events. The generator first applies attachment changes, then answers test prompts,
 * asks for more when the input is too thin, or lets a planning function decide what should change.
 * That function only returns its findings; the generator stores them in a fixed order: the looks,
 * then the new version, then the schedule. The agent is opened again after each store, because the
 * record read at the start is outdated by then. What is said goes both to the stream and to the
 * stored chat.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { capitalize } from '#runtime/text/capitalize.ts';
import {
  AgenticAppAttachmentSchema,
  BuildAppCardState,
  BuildAppInputType,
  type BuildAppRequest,
  type BuildAppResponseEventSchema,
  type BuildAppResponseSchema,
} from '#schemas/agentic-apps.ts';
import { ProgressUpdateStep } from '#schemas/conversation.ts';
import { toTaggedJson } from '#schemas/tagged-json.ts';
import { intoEnglish } from '../assistant/into-english.ts';
import { languageOf } from '../assistant/languages/language.ts';
import { ownTextInEnglish } from '../assistant/languages/own-texts.ts';
import { fromEnglish, offeredInEnglish } from '../assistant/languages/translate.ts';
import { knownTimeZone } from '../calendar/known-time-zone.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { AgentDesk } from './agent-desk.ts';
import type { StoredAgent } from './agent-record.ts';
import { changeAttachments } from './agent-routes.ts';
import { BuildChat } from './build-chat.ts';
import { readInstructions, sayInstructions } from './instruction-language.ts';
import { changeInstructions, splitFirstWish, wishesIn, writeInstructions } from './instructions.ts';
import { nameAgent, type OwnWords } from './name-agent.ts';
import { askingText, hintsAsJson, refinementHintsIn } from './refinement.ts';
import type { Scheduler } from './schedules/scheduler.ts';
import { asksForEarlier, isAboutAgent, isAboutRuns } from './wishes/is-about-runs.ts';
import { isUnderstood } from './wishes/perform-task.ts';
import { planRuns } from './wishes/plan-runs.ts';
import { type Plan, readHour, readPlan } from './wishes/read-plan.ts';
import { toOrder } from './wishes/read-task.ts';
import { ruleInEnglish } from './wishes/rule-in-english.ts';
import { taskInEnglish } from './wishes/task-in-english.ts';

type Response = MessageInitShape<typeof BuildAppResponseSchema>;
type Event = NonNullable<MessageInitShape<typeof BuildAppResponseEventSchema>['event']>;

/** Milliseconds between two pieces of a reply, and between two steps of the work. */
const writingPaceMs = 25;
const stepPaceMs = 250;

/** One turn of building. What it has said is stored while it goes on. */
export async function* buildAgent(
  request: BuildAppRequest,
  scheduler: Scheduler,
  context: RequestContext,
): AsyncIterable<Response> {
  const desk = new AgentDesk(context);
  const chat = new BuildChat(desk, request);
  const { signal } = context;
  // The request's signal cancels the timer, and the rejected promise then ends the generator here.
  // Whatever was stored before that moment stays stored.
  const pause = (milliseconds: number) => setTimeout(milliseconds, undefined, { signal });
  const language = languageOf(request.input, context.user.locale);
  // Without a language the text goes out as it stands, in English.
  const translate = (text: string) => (language ? fromEnglish(text, language) : text);
  const step = (number: ProgressUpdateStep, message: string) =>
    tellStep(number, translate(message));
  // Translates each sentence by itself, joins them, and cuts the result into words with the blanks
  // after them: "Done. From now" becomes "Done. ", "From " and "now". A text without blanks, as in
  // Japanese, goes out as one piece. Each piece is added to the chat before it is yielded, so a
  // reader who leaves early still finds it stored.
  async function* say(...sentences: readonly string[]): AsyncIterable<Response> {
    const text = sentences.map(translate).join(' ');
    for (const piece of text.match(/\S+\s*/g) ?? []) {
      chat.add(piece);
      yield tell({ case: 'conversationResponse', value: { text: piece } });
      await pause(writingPaceMs);
    }
  }

  // Must come before the agent is opened below. The looks are saved by spreading that agent, so
  // one opened earlier would write the old attachments back.
  yield* changeKnowledge(desk, request);
  yield step(ProgressUpdateStep.STEP_INTENT_DETECTION, 'Understanding what you need');
  await pause(stepPaceMs);

  const special = findSpecial(request.input);
  if (special === 'oldServer') {
    yield { output: 'I am an old builder, and only talk.' };
    chat.add('I am an old builder, and only talk.');
    return;
  }
  // Here the failure is an event within a stream that ends normally, whereas "break" throws after
  // some words have gone out. Neither reaches `turnCompleted`.
  if (special === 'fail') {
    yield* say('This will not');
    chat.add(' end well.');
    yield tell({ case: 'error', value: { message: 'The model is overloaded.', retryable: true } });
    return;
  }
  if (special === 'break') {
    yield* say('And then the line');
    throw new CloudError('builder_unavailable', 503);
  }

  const agent = desk.open(request.appId, 'editor');
  // The stream gets the questions as JSON within the text, while the chat keeps the plain sentence
  // and the cards.
  if (special === 'askInJson') {
    yield tell({ case: 'conversationResponse', value: { text: hintsAsJson() } });
    chat.add(askingText);
    chat.showCards(refinementHintsIn(translate));
  } else if (!request.input.trim() && agent.latestVersion) {
    yield* say('I know these documents now.');
  } else if (saysTooLittle(request, agent)) {
    yield* say(askingText);
    const hints = refinementHintsIn(translate);
    chat.showCards(hints);
    yield tell({ case: 'refinementHints', value: { hints } });
  } else {
    yield* answerCards(request);
    const {
      instructions,
      wish,
      ownWords,
      told,
      plan,
      remarks = [],
    } = workOut(request, { desk, agent }, context);
    // Only an agent without a version gets its looks. Those it has already win over the derived
    // ones; a `colorIndex` of 0 counts as unset, and a name of 11 characters then gives 11 % 8 =
    // 3.
    if (!agent.latestVersion) {
      const { name, description, emoji } = nameAgent(wish, ownWords);
      const looks = {
        title: agent.title || name,
        summary: agent.summary || description,
        icon: agent.icon || emoji,
        colorIndex: agent.colorIndex || name.length % 8,
      };
      desk.save({ ...agent, ...looks });
      const inferredConfig = { name, description, emoji, saveAsWidget: false };
      yield tell({ case: 'classifierStageResult', value: { inferredConfig } });
      await pause(stepPaceMs);
    }
    if (instructions !== undefined) {
      yield step(ProgressUpdateStep.STEP_RESPONSE_GENERATION_FROM_LLM, 'Writing the instructions');
      await pause(stepPaceMs);
      // The agent is opened anew because the looks may just have been saved; `agent` still holds
      // the record from before.
      const version = desk.addVersion(desk.open(agent.id, 'editor'), { instructions, wish });
      const ready = { appId: agent.id, versionId: version.id, versionNumber: version.number };
      yield tell({ case: 'versionReady', value: ready });
    }
    const planned = plan && planRuns(plan, desk.open(agent.id, 'editor'), scheduler, context);
    // `planned` is undefined both when no plan was asked for and when `planRuns` could make
    // nothing of one. Only the second case is unclear, hence the test of `plan` itself.
    const isUnclear = plan !== undefined && planned === undefined;
    yield* isUnclear
      ? say(unchanged, whereToPlan)
      : say(told, ...(planned ? [planned] : []), ...remarks);
  }
  const { requestId } = context;
  // Sent after questions as well as after finished work, as all branches that did not return or
  // throw above end here.
  yield tell({
    case: 'turnCompleted',
    value: { appId: agent.id, requestId, spanId: randomUUID() },
  });
}

/**
 * What `workOut` has decided and `buildAgent` then carries out. Without `instructions` no version
 * is added, and without `plan` the schedule is left alone.
 */
interface Work {
  /** Undefined when they stay as they are. */
  instructions: string | undefined;
  /**
   * The task of the first build, in English. Later changes pass it on as it was, and touch only
   * the instructions.
   */
  wish: string;
  /** The same as the user says it, unless that is English. */
  ownWords?: OwnWords | undefined;
  /** What the builder says. */
  told: string;
  plan?: Plan | undefined;
  /** What else the builder says of the times. */
  remarks?: readonly string[] | undefined;
}

/**
 * Decides what the input means, in three ways: instructions edited by hand, a first build or fresh
 * start, or a change to what exists. It stores nothing itself.
 */
function workOut(
  request: BuildAppRequest,
  { desk, agent }: { desk: AgentDesk; agent: StoredAgent },
  context: RequestContext,
): Work {
  const timeZone = knownTimeZone(context);
  const { input, inputType, baseVersionId, cardActions } = request;
  const sayOffered = (said: string) => offeredInEnglish(said) ?? ownTextInEnglish(said);
  // Splits the times from the task. A sentence known from the offered or own texts is read in its
  // English form; any other is read in the language the user wrote it in.
  const readTimes = (said: string) => {
    const offered = sayOffered(said);
    return offered
      ? readPlan(offered, timeZone)
      : readPlan(said, timeZone, languageOf(said, context.user.locale));
  };
  const base = baseVersionId ? desk.openVersion(baseVersionId, 'editor') : desk.versions(agent)[0];
  // A base version of another agent is ignored, and the input is then treated as a first build.
  const current = base?.agentId === agent.id ? base : undefined;
  // Instructions edited by hand are taken word for word, without looking for rules or times in
  // them.
  if (current && inputType === BuildAppInputType.EDIT_INSTRUCTIONS) {
    return { instructions: input, wish: current.wish, told: 'I work by your instructions now.' };
  }
  if (!current || inputType === BuildAppInputType.BUILD_APP_INPUT_TYPE_START_OVER) {
    const isReply = inputType === BuildAppInputType.BUILD_APP_INPUT_TYPE_CARD_INTERACTION;
    // When cards were answered, the input is not the wish itself; that was said in the first
    // message of the chat. The input serves only if no such message is found. The language below
    // is therefore taken from `said`, too.
    const said = isReply || cardActions.length > 0 ? firstWishOf(desk, agent) || input : input;
    const { task: whole, plan, remarks } = readTimes(said);
    const language = languageOf(said, context.user.locale);
    const isForeignRule = (sentence: string) => ruleInEnglish(sentence) !== undefined;
    const { task, rules } = splitFirstWish(whole, language && isForeignRule);
    const wish = toOrder(taskInEnglish(task));
    const ownWords = language && { text: task, language };
    // Each answer becomes a short phrase: the question in English if it is a known one, else as
    // asked, else the dimension, followed by the chosen value. A dimension "Tone" with the value
    // "Formal" gives "Tone Formal".
    const answers = cardActions.map(({ question, dimension, selectedValue }) =>
      `${offeredInEnglish(question) ?? (question || dimension)} ${selectedValue}`.trim(),
    );
    // Rules found in the first message are applied as changes to the freshly written text, the way
    // later ones are. Only the finished whole is put into the user's language.
    const written = writeInstructions(ownWords ? capitalize(task) : wish, answers);
    const instructions = sayInstructions(
      changeInstructions(written, rules, ruleMeaning).text,
      language,
    );
    // Made from the same wish and words as in `buildAgent`, and an existing title wins there as
    // well, so the name spoken is the one saved.
    const { name } = nameAgent(wish, ownWords);
    const told = `**${agent.title || name}** is ready to try. Run it beside this chat, and tell me what it should do differently.`;
    return { instructions, wish, ownWords, told, plan, remarks };
  }
  const { wish } = current;
  // "Shorter" is offered in each language.
  const { task, plan, remarks } = readTimes(input);
  // Remarks without a plan count as well: times were mentioned, but there is nothing to schedule.
  const isAboutTimes = plan !== undefined || remarks !== undefined;
  // `task` is what remains once the times are taken out. If "Run it every Friday instead" leaves
  // "Run it instead", only filler words remain and just the schedule changes. A question such as
  // "Does it run on Mondays?" must not change it.
  if (isAboutTimes && saysOnlyWhen.test(task) && !asksWhen.test(task)) {
    const told = plan ? 'Done.' : unchanged;
    const isFurther = saysAlso.test(task);
    return {
      instructions: undefined,
      wish,
      told,
      plan: plan && { ...plan, isFurther },
      remarks,
    };
  }
  // "Name the tasks of every week" is no wish for another schedule.
  const isForSchedule =
    isAboutTimes &&
    /^(?:please |now |also )*(?:run|start|send|schedule|(?:lance|exécute|envoie|planifie)[rz]?)(?!\p{L})|(?:送って|送信して)(?:ください)?。?$/iu.test(
      sayOffered(input) ?? input,
    );
  // Changes are made to the English form of the instructions, and `restore` brings the result back
  // to the form they are kept in.
  const { english, restore } = readInstructions(current.instructions);
  // Else its times are the user's own words, too.
  const further = isForSchedule ? task : (sayOffered(input) ?? input);
  const wishes = wishesIn(further);
  // Catches an hour that was not read as a plan above. It is tried only when the input holds a
  // single wish and that wish is about runs, so that an hour inside a rule does not move the
  // schedule.
  const hour =
    wishes.length === 1 && isAboutRuns(further)
      ? readHour(further, timeZone, languageOf(further, context.user.locale))
      : undefined;
  if (hour) {
    const isFurther = saysAlso.test(further);
    return { instructions: undefined, wish, told: 'Done.', plan: { ...hour, isFurther } };
  }
  // As a rule among its instructions it would change nothing, and the user would rely on it.
  const rulesWished = wishes.filter(
    (one) => !isAboutRuns(one) && !asksForEarlier(one) && !isAboutAgent(one),
  );
  // Wishes that were filtered out are answered with a hint where to go instead, each hint once,
  // however many wishes call for it.
  const ownRemarks = [
    ...(wishes.some(isAboutRuns) ? [whereToPlan] : []),
    ...(wishes.some(asksForEarlier) ? [whereToGoBack] : []),
    ...(wishes.some(isAboutAgent) ? [whereToDoMore] : []),
  ];
  if (rulesWished.length === 0) {
    return { instructions: undefined, wish, told: unchanged, remarks: ownRemarks };
  }
  const { text, told } = changeInstructions(english, rulesWished, ruleMeaning);
  // One alone is translated with the sentence around it.
  const rules = (told.includes('\n') ? restore(told) : told).replaceAll('\n', ' ');
  // Rules of up to 400 characters are repeated to the user; from 401 on, a general sentence takes
  // their place.
  const work = {
    instructions: restore(text),
    wish,
    told:
      rules.length > longestTold
        ? 'I work by your instructions now.'
        : `Done. From now on: ${rules}`,
  };
  // The plan counts only if the sentence was meant for the schedule. Otherwise its times stayed in
  // `further` as part of the rule, and scheduling them as well would act on them twice.
  return isForSchedule
    ? { ...work, plan, remarks: [...(remarks ?? []), ...ownRemarks] }
    : { ...work, remarks: ownRemarks };
}

/**
 * Used for the first build and for later changes, so a rule is understood alike in both. Sentences
 * that are no known rule go through the general translation.
 */
const ruleMeaning = (rule: string) => ruleInEnglish(rule) ?? intoEnglish(rule);

const unchanged = 'I changed nothing.';
const whereToDoMore =
  'I only change how it works. You can run, rename and publish it on this page, and share or delete it where your agents are.';
const whereToGoBack = 'Its earlier versions are in the list beside its name.';
const whereToPlan = 'You can choose under “Schedule” when it runs.';

/** In signs: nobody wants to hear again all that they have pasted. */
const longestTold = 400;

/** What is left of "Run it every Friday instead". */
const saysOnlyWhen =
  /^(?:(?:please|now|just|only|run|start|do|does|i(?:[’']d like)?|want|need|have|get|me|for|us|we|can|could|you|it|that|this|not \d+|are|is|would|fine|good|ok|better|enough|works?|but|instead of \p{Lu}\p{L}+days?|deliver|the agent|agent|should|must|make|let|change|set|move|the schedule|schedule|to|send|instead|rather|be|also|too|as well|(?:exécute|lance|démarre|change|mets|mettez|fais|faites|planifie|programme|déplace|décale|reporte)[rz]?(?:-l[ea])?|tourner|aussi|également|plutôt|finalement|désormais|maintenant|pour|l[’']agent|ça)(?!\p{L})[\s,.!?]*|(?:やっぱり|やはり|代わりに|今後は|これを|エージェントを|スケジュールを|実行|変更|開始|に|も|で|する|よう|して|変えて|動かして|お願いします|ください|下さい|ほしい|[、。]))*$/iu;

/** "Does it run on Mondays?" */
const asksWhen = /^(?:do|does|did|is|was|will|has)\b.*\?$/i;

/** Beside the hours at which it starts already. */
const saysAlso = /\b(?:also|too|as well|aussi)\b|également|^に?も/iu;

/** What the user had said before they were asked. */
function firstWishOf(desk: AgentDesk, agent: StoredAgent): string | undefined {
  // Undefined for an empty chat, or one that does not open with a user message; the caller then
  // falls back on the input.
  const [first] = desk.buildMessages(agent);
  const type = first?.message_type;
  return type?.['.tag'] === 'user_message' ? type.text : undefined;
}

function saysTooLittle({ input, cardActions, inputType }: BuildAppRequest, agent: StoredAgent) {
  // Questions are asked only before the first version exists, and not again once cards are
  // answered.
  if (agent.latestVersion || cardActions.length > 0) return false;
  // Who skips the questions wants it as it is.
  if (inputType === BuildAppInputType.BUILD_APP_INPUT_TYPE_CARD_INTERACTION) return false;
  if (inputType === BuildAppInputType.EDIT_INSTRUCTIONS) return false;
  // Only the task is used and the plan is dropped, so a fixed time zone will do here.
  const { task } = readPlan(input, 'UTC', languageOf(input, 'en'));
  const wish = taskInEnglish(task);
  // Japanese puts no blanks between words, of which most have two or three signs.
  const words = input.split(/[\s、。]+|(?<=[ぁ-ん])(?=[ァ-ヶ一-龯])/).filter(Boolean);
  // Short input still passes if the task is understood. "Help me" has two words and depends on
  // that; "Summarize my unread mail" has four and passes in any case. Japanese is cut where
  // hiragana meets katakana or kanji, so 毎朝メールを要約して counts as two.
  return words.length < 4 && !isUnderstood(wish);
}

function* answerCards({ cardActions }: BuildAppRequest): Iterable<Response> {
  if (cardActions.length === 0) return;
  const updates = cardActions.map(({ dimension, selectedValue }) => ({
    dimension,
    newState: BuildAppCardState.CONFIRMED,
    newValue: selectedValue,
  }));
  yield tell({ case: 'cardUpdates', value: { updates } });
}

/**
 * Opens the agent itself, since it runs before `buildAgent` does so. Without a change in the
 * request it neither opens nor sends anything; if only additions or only removals are given, the
 * other list is empty.
 */
function* changeKnowledge(desk: AgentDesk, request: BuildAppRequest): Iterable<Response> {
  const change = request.attachmentsChange;
  if (!change) return;
  const agent = desk.open(request.appId, 'editor');
  const { attachments } = changeAttachments(agent, {
    toAdd: (change.attachmentsToAdd?.attachments ?? []).map(({ document, role }) =>
      toTaggedJson(
        AgenticAppAttachmentSchema,
        create(AgenticAppAttachmentSchema, { document, role }),
      ),
    ),
    toRemove: change.attachmentsToRemove?.attachmentIds ?? [],
  });
  desk.save({ ...agent, attachments });
  // The count is that of all attachments after the change, not of those added.
  yield tell({ case: 'attachmentsUpdated', value: { totalCount: attachments.length } });
}

/** What tests and developers want to see, by words of the prompt. */
function findSpecial(prompt: string) {
  // The phrases may stand anywhere in the prompt, in upper or lower case. The first match in this
  // order wins.
  if (/\bfail on purpose\b/i.test(prompt)) return 'fail';
  if (/\bbreak off on purpose\b/i.test(prompt)) return 'break';
  if (/\bask in JSON\b/i.test(prompt)) return 'askInJson';
  return /\btalk like an old server\b/i.test(prompt) ? 'oldServer' : undefined;
}

function tell(event: Event): Response {
  return { events: [{ event }] };
}

function tellStep(number: ProgressUpdateStep, message: string): Response {
  // The message must be translated already. The time is in milliseconds, as a `BigInt` for the
  // 64-bit field.
  return tell({
    case: 'progressUpdate',
    value: { step: number, message, timestamp: BigInt(Date.now()) },
  });
}
