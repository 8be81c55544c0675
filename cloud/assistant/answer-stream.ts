/*
 * Runs one turn of a chat and streams it as snapshots, each of which holds the whole state so far
 * and not just what is new. beginTurn joins the stored history with the client's and makes the
 * question; questionOf turns both into what answerQuestion takes. The answer is complete before
 * its first word is sent, and is then cut into growing pieces. The turn is saved twice: with the
 * question before the first snapshot, and with the answer at the end or when the caller leaves.
 * The second save depends on the first, because it writes only to a conversation that still
 * exists.
 */
import { randomUUID } from 'node:crypto';
import { setTimeout } from 'node:timers/promises';
import { create, type MessageInitShape } from '@bufbuild/protobuf';
import { timestampNow } from '@bufbuild/protobuf/wkt';
import type { ConversationMessageRecord, UserConversation } from '#api/records/conversation.ts';
import {
  AssistantMessageProto_Format,
  ConversationClientContextSchema,
  type ConversationMessageProto,
  ConversationMessageProtoSchema,
  type ConversationStreamResponse,
  type ConversationStreamResponseSchema,
  type ConversationsUserRequest,
  type DocumentInfo,
  ProgressUpdateSchema,
  ProgressUpdateStep,
  UserMessageProtoSchema,
} from '#schemas/conversation.ts';
import { hideSecretAnswersInProto } from '#schemas/secret-answers.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import type { RequestContext } from '../request-context.ts';
import type { Answer, Question } from './answer.ts';
import { answerQuestion } from './answer-question.ts';
import { joinHistory, placeAnswer } from './conversation-join.ts';
import { ConversationStore, type StoredConversation } from './conversation-store.ts';
import { titleOf } from './conversation-title.ts';
import { languageOf } from './languages/language.ts';
import { fromEnglish } from './languages/translate.ts';
import { leaveOutRepeatedTexts } from './repeated-documents.ts';

/** Milliseconds between two pieces of an answer, so that it is seen to grow. */
const writingPaceMs = 15;

/**
 * Leaves only the plain object form, which can be spread and extended, as the last snapshot is
 * with its suggested queries.
 */
type Snapshot = Exclude<
  MessageInitShape<typeof ConversationStreamResponseSchema>,
  ConversationStreamResponse
>;

/**
 * One turn of a chat. What is written by the time that the caller hangs up is kept.
 *
 * @param findAnswer for those who answer in another way than the assistant.
 */
export async function* streamAnswer(
  request: ConversationsUserRequest,
  context: RequestContext,
  findAnswer?: Parameters<typeof answerQuestion>[2],
): AsyncIterable<Snapshot> {
  const turn = beginTurn(request, context);
  const { history, question, conversation } = turn;
  // One id for all pieces, so that they are versions of one message.
  const messageId = randomUUID();
  // Read by snapshot when it is called, like steps below, so drafts sent after the answer is found
  // carry its tone.
  let toneId: string | undefined;
  const language = languageOf(request.userMessage?.text ?? '', context.user.locale);
  const step: TellStep = (number, message, documents) =>
    tellStep(number, language ? fromEnglish(message, language) : message, documents);
  // Later steps make a new array instead of pushing to this one, so snapshots already handed out
  // keep their own list.
  let steps = [step(ProgressUpdateStep.STEP_SEARCH, 'Looking through your documents')];
  const snapshot = (answer?: ConversationMessageProto, draft?: string): Snapshot => ({
    conversationId: conversation.id,
    requestId: context.requestId,
    spanId: turn.spanId,
    title: conversation.title,
    progressUpdates: steps,
    messages: leaveOutRepeatedTexts([...history, question, ...(answer ? [answer] : [])]),
    ...(draft !== undefined && {
      draft: { content: draft, writeAgentPayload: draftPayloadOf(request, toneId) },
    }),
  });
  // Must come before the first snapshot, which tells the caller the id. Without it, a new chat
  // wouldn't be found when the answer is saved, and the answer would be dropped as if the chat had
  // been deleted.
  turn.save(undefined);
  yield snapshot();

  const answer = answerQuestion(questionOf(turn, request), context, findAnswer);
  toneId = answer.voiceId;
  // Builds the answer anew for each piece under the same id. Until isWhole is set, it leaves out
  // what can't be shown in part.
  const message = (text: string, isWhole = false) =>
    create(ConversationMessageProtoSchema, {
      id: messageId,
      timestamp: timestampNow(),
      messageType: {
        case: 'assistantMessage',
        value: {
          // Half of it couldn't be read.
          text: isWhole && answer.json ? JSON.stringify(answer.json) : text,
          ...(isWhole && answer.json && { format: AssistantMessageProto_Format.JSON }),
          agentId: answer.agentId,
          cited: answer.cited,
          // A half-known tool call or card is of no use.
          ...(isWhole && { toolCalls: answer.toolCalls, flair: answer.cards }),
        },
      },
    });
  steps = [...steps, ...workSteps(answer, step)];
  yield snapshot();

  // Gives the finally block a message to save even if the caller leaves while the draft is still
  // being written.
  let written = message('');
  // An abort makes setTimeout throw, and a consumer that stops early ends the generator at a
  // yield. Both pass through finally, which keeps the text as far as it was written, but the draft
  // as a whole.
  try {
    const { draft = '' } = answer;
    for (const text of growing(draft)) {
      yield snapshot(written, text);
      await setTimeout(writingPaceMs, undefined, { signal: context.signal });
    }
    for (const text of growing(answer.text)) {
      written = message(text);
      yield snapshot(written, answer.draft);
      await setTimeout(writingPaceMs, undefined, { signal: context.signal });
    }
    // growing stops short of the end, so the full text first goes out with the last snapshot
    // below.
    written = message(answer.text, true);
  } finally {
    turn.save(written, answer.draft, toneId);
  }
  steps = [...steps, step(ProgressUpdateStep.STEP_SUGGESTED_QUERIES_GENERATION, 'Done')];
  const suggestedQueries = (answer.followUps ?? []).map((text) => ({ text }));
  yield { ...snapshot(written, answer.draft), suggestedQueries };
}

interface Turn {
  conversation: UserConversation;
  history: readonly ConversationMessageProto[];
  question: ConversationMessageProto;
  spanId: string;
  /** Unless the caller wants nothing to be kept. */
  save(answer: ConversationMessageProto | undefined, draft?: string, toneId?: string): void;
}

/**
 * Prepares the turn without writing anything; the caller decides when to save.
 */
function beginTurn(request: ConversationsUserRequest, context: RequestContext): Turn {
  const store = new ConversationStore(context);
  const stored = findStored(request, store);
  // With excludeHistory the stored messages alone count, so a client can go on with a chat by its
  // id.
  const history = joinHistory(
    fromRecords(stored?.messages),
    request.excludeHistory ? [] : request.history,
    request.userMessage?.text ?? '',
  );
  const question = create(ConversationMessageProtoSchema, {
    id: request.clientMessageId || randomUUID(),
    timestamp: timestampNow(),
    messageType: { case: 'userMessage', value: request.userMessage ?? {} },
  });
  const now = new Date().toISOString();
  const { clientContext, userMessage } = request;
  // A search goes on as a chat: where it was last asked from counts, if it says so.
  const isPlaced = clientContext?.clientScenario || !stored?.conversation.client_context;
  const place = clientContext &&
    isPlaced && { client_context: toTaggedJson(ConversationClientContextSchema, clientContext) };
  // The order of the spreads decides: stored values replace the defaults above them, so created_ts
  // stays that of the first turn. A copy of a shared chat comes without an id and gets a new one
  // here.
  const conversation: UserConversation = {
    created_ts: now,
    client_id: request.clientConversationId,
    stack_id: userMessage?.stackIdScope ?? '',
    initial_agent: userMessage?.agentIds[0] ?? '',
    ...stored?.conversation,
    ...place,
    id: stored?.conversation.id ?? randomUUID(),
    title: stored?.conversation.title || titleOf([...history, question]),
    updated_ts: now,
  };
  return {
    conversation,
    history,
    question,
    spanId: randomUUID(),
    save(answer, draft, toneId) {
      if (request.skipPersistence) return;
      const { id = '' } = conversation;
      // The user may have renamed or pinned it meanwhile, or gone on with it on another device.
      const current = store.find(id);
      // Deleted during its answer, it stays away.
      if (answer && !current) return;
      // The answer is placed among the messages stored by now, not those from the start of the
      // turn, so that turns running side by side don't drop each other's messages.
      const messages = answer
        ? placeAnswer(fromRecords(current?.messages), question, answer)
        : [...history, question];
      const text = answer?.messageType.case === 'assistantMessage' && answer.messageType.value.text;
      // What is stored by now wins over the state from the start of the turn, and only place,
      // time, preview and draft are set on top. An answer without text leaves the preview alone,
      // and one without a draft leaves the draft alone.
      store.save({
        conversation: {
          ...conversation,
          ...current?.conversation,
          ...place,
          updated_ts: new Date().toISOString(),
          ...(text && { preview: text.slice(0, 200) }),
          ...(draft !== undefined && {
            draft: { content: draft, write_agent_payload: draftPayloadOf(request, toneId) },
          }),
        },
        messages: hideSecretAnswersInProto(leaveOutRepeatedTexts(messages)).map((message) =>
          toTaggedJson(ConversationMessageProtoSchema, message),
        ),
      });
    },
  };
}

/** Who answers in a shared conversation gets a private copy of it. */
function findStored(
  { conversationId, sharingToken }: ConversationsUserRequest,
  store: ConversationStore,
): StoredConversation | undefined {
  // The sharing token counts only when the user has no chat under the given id, so going on with
  // one's own copy doesn't copy it again.
  const own = conversationId ? store.find(conversationId) : undefined;
  if (own || !sharingToken) return own;
  const { conversation, messages } = store.openShared(sharingToken);
  // Without its id the copy is saved as a new conversation, and without owner and share settings
  // it doesn't pass for the shared one.
  const { id: _, client_id: __, owner: ___, share_settings: ____, ...copied } = conversation;
  return { conversation: copied, messages };
}

function questionOf(
  { history, conversation }: Turn,
  {
    userMessage,
    flairCapabilities,
    modelChoice,
    clientContext,
    searchParams,
    source,
  }: ConversationsUserRequest,
): Question {
  const message = userMessage ?? create(UserMessageProtoSchema);
  // The rephrased text is what gets answered, while message keeps the user's own words, from which
  // the language is told.
  return {
    text: message.rephrased || message.text,
    message,
    history,
    draft: conversation.draft?.content ?? '',
    draftedWith: readDraftPayload(conversation.draft?.write_agent_payload),
    model: modelChoice,
    timeZone: clientContext?.timezone,
    cardTypes: flairCapabilities,
    searchesIn: placesOfSearch[searchParams?.searchTarget.case ?? 'veskSearch'],
    source,
  };
}

/**
 * A request that names no target is read as veskSearch, and so looks everywhere.
 */
const placesOfSearch = { veskSearch: 'everything', noSearch: 'given', webSearch: 'web' } as const;

function fromRecords(records: readonly ConversationMessageRecord[] = []) {
  return records.map((record) => fromTaggedJson(ConversationMessageProtoSchema, record));
}

/**
 * Tells what is done between the search and the end. Tool calls stand alone, since the client does
 * the work then; otherwise reading is told only if something is cited.
 */
function workSteps({ toolCalls, cited, draft }: Answer, step: TellStep) {
  if (toolCalls?.length) return [step(ProgressUpdateStep.STEP_TOOL_SELECTED, 'Choosing a tool')];
  const writing = draft === undefined ? 'Writing' : 'Writing the draft';
  return [
    ...(cited?.length
      ? [step(ProgressUpdateStep.STEP_CONTEXT_SELECTION, `Reading ${cited[0]?.title}`, cited)]
      : []),
    step(ProgressUpdateStep.STEP_RESPONSE_GENERATION_FROM_LLM, writing, cited),
  ];
}

type TellStep = typeof tellStep;

function tellStep(number: ProgressUpdateStep, message: string, documents: DocumentInfo[] = []) {
  // Marks the last step of a turn, by which a client can tell that nothing more is coming.
  const terminal = number === ProgressUpdateStep.STEP_SUGGESTED_QUERIES_GENERATION;
  // Their names are shown, and each snapshot brings them again.
  const named = documents.map((document) => ({
    ...document,
    body: '',
    documentContent: undefined,
  }));
  const context = { documents: named };
  return create(ProgressUpdateSchema, { step: number, message, context, terminal });
}

/** The text up to every fourth word, without its end. */
function* growing(text: string): Iterable<string> {
  // Each end is where a run of white space begins. "One two three four five" has ends at 3, 7, 13
  // and 18, so the loop yields "One two three four" and stops. A text of four words or fewer
  // without white space after it yields nothing.
  const ends = [...text.matchAll(/\s+/g)].map(({ index }) => index);
  for (let word = 3; word < ends.length; word += 4) yield text.slice(0, ends[word]);
}

/** Which template and tone the draft has, as clients read it back. */
function draftPayloadOf({ userMessage }: ConversationsUserRequest, toneId?: string): string {
  // The request names its fields in camel case, the stored payload in snake case. A tone asked for
  // in words wins over the one in the request. Text that isn't JSON gives an empty payload instead
  // of ending the turn.
  try {
    const { templateId = '', voiceId = '' } = JSON.parse(userMessage?.agentPayload || '{}');
    return JSON.stringify({ template_id: templateId, voice_id: toneId ?? voiceId });
  } catch {
    return '{}';
  }
}

/**
 * The way back from draftPayloadOf. A conversation without a draft gives two empty ids; any other
 * text has to be JSON.
 */
function readDraftPayload(text = '{}'): NonNullable<Question['draftedWith']> {
  const { template_id: templateId = '', voice_id: voiceId = '' } = JSON.parse(text);
  return { templateId, voiceId };
}
