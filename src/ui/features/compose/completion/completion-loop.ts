/*
 * Asks the assistant pass by pass and hands what comes of it to the handleResponse callback. A
 * pass reports its searches first, then either the final message or the results of the tools. Only
 * read_source makes another pass necessary: the assistant's message and the replies to its calls
 * are then added to tool_messages, so each request carries the whole exchange so far. All passes
 * share one params object. Errors, including those that the callback throws, end the loop and
 * reach the caller, which can stop it that way.
 */
import type {
  ComposeCompletion,
  ComposeSearch,
  PromptMessage,
  ReadSourceArguments,
  WriteDocumentArguments,
} from '#api/routes/assistant.ts';
import { type ChatSource, getChatSourceTitle, getChatSourceUrl } from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { LoadedSourceContent } from '#ui/features/sources/entry.ts';
import { textOf, toPromptMessage, toPromptSource } from './prompt-messages.ts';

/** What an answer does, in the order in which it does it. */
export type ComposeResponse =
  | {
      type: 'write_doc';
      /** The whole new draft, in markdown. */
      content: string;
      /**
       * What the assistant said beside the draft; it may be empty.
       */
      responseText: string;
      /** What has changed, for the user. */
      draftModifications: string;
      followUpSuggestions: string[];
    }
  | { type: 'update_progress'; progressString: string }
  | { type: 'analyzed_search_results'; sources: ChatSource[] }
  | { type: 'vesk_searched'; queries: string[] }
  | { type: 'message'; responseText: string }
  | { type: 'read_source'; source: LoadedSourceContent };

export interface ComposeCompletionRequest {
  /** What was said before the new message. */
  messagesHistory: readonly ChatMessage[];
  newMessage: ChatMessage;
  sourcesContents: readonly LoadedSourceContent[];
  /** Otherwise the assistant asks for those that it wants to read. */
  mustIncludeSourceContents: boolean;
  customMode?: unknown;
  /** Only for sessions that have a draft. */
  composeParams?: ComposeCompletion['compose_params'];
}

export type HandleResponse = (response: ComposeResponse) => void;

type ToolCall = NonNullable<
  Extract<PromptMessage, { '.tag': 'assistant_message' }>['tool_calls']
>[number];

const log = tagged('compose/completion');

/** An assistant that reads on for ever would cost without end. */
const mostPasses = 50;

/**
 * Asks the assistant, runs the tools that it calls, and asks again with what came of them, until it is
 * done. Fails with the first error; what was handled before stays.
 */
export async function runComposeCompletionLoop(
  request: ComposeCompletionRequest,
  handleResponse: HandleResponse,
): Promise<void> {
  const { sourcesContents, mustIncludeSourceContents, customMode, composeParams } = request;
  // A message that is empty or hidden from the prompt converts to undefined, but the request still
  // needs a new message. Since this comes before the first call, a wrong role fails with nothing
  // handled.
  const newMessage = toPromptMessage(request.newMessage) ?? emptyMessage(request.newMessage);
  // Messages that convert to undefined become empty arrays, which flatMap drops from the history.
  // Sources are never dropped: read_source names one by its position, so this list must keep the
  // order and length of sourcesContents, even for sources without text.
  const params: ComposeCompletion = {
    history: request.messagesHistory.flatMap((message) => toPromptMessage(message) ?? []),
    new_message: newMessage,
    include_source_content: mustIncludeSourceContents,
    sources: sourcesContents.map((source) => toPromptSource(source, !mustIncludeSourceContents)),
    tool_messages: [],
    vesk_search_enabled: true,
    ...(customMode !== undefined && { custom_mode_params: { custom_mode: customMode } }),
    ...(composeParams && { compose_params: composeParams }),
  };
  for (let pass = 0; pass < mostPasses; pass += 1) {
    const added = await runPass(params, sourcesContents, handleResponse);
    if (added.length === 0) return;
    params.tool_messages = [...params.tool_messages, ...added];
  }
  // Reached only when the last allowed pass still wanted a further one. Drafts and messages
  // handled until then have already gone to the callback.
  throw new Error(`The assistant has not finished after ${mostPasses} passes`);
}

/** Gives the messages that the next pass needs; none when the answer is complete. */
async function runPass(
  params: ComposeCompletion,
  sources: readonly LoadedSourceContent[],
  handleResponse: HandleResponse,
): Promise<PromptMessage[]> {
  const { responseMessage, responseText, toolCalls, searches } =
    await requestChatCompletion(params);
  // Comes before the answer, so that the searches are shown ahead of the text that follows from
  // them.
  reportSearches(searches, handleResponse);
  if (toolCalls.length === 0) {
    handleResponse({ type: 'message', responseText });
    return [];
  }
  // The calls run in order, and each may reach the callback at once; if a later one throws, a
  // draft from an earlier one has already been delivered.
  const results = toolCalls.map((toolCall) =>
    handleComposeToolCall(toolCall, { responseText, sources, handleResponse }),
  );
  // A pass that only calls write_doc ends the loop, and its text went out with the draft. With
  // write_doc and read_source together, both replies go back, because one of them is awaited.
  if (!results.some(({ isAwaited }) => isAwaited)) return [];
  if (responseText) handleResponse({ type: 'update_progress', progressString: responseText });
  // The assistant's message precedes the replies, since each reply points by tool_call_id to a
  // call in it.
  return [responseMessage, ...results.map(({ reply }) => reply)];
}

async function requestChatCompletion(params: ComposeCompletion) {
  const { results, searches = [] } = await getp('hvk-api').callApiV2(
    'contextEngineAssistApiChatCompletion',
    { params },
  );
  const responseMessage = results?.[0]?.generations?.[0]?.chat_message;
  // An empty result at any level of the path also ends here, with "undefined" as the type in the
  // error.
  if (responseMessage?.['.tag'] !== 'assistant_message') {
    throw new Error(`Unexpected response message type: ${responseMessage?.['.tag']}`);
  }
  return {
    responseMessage,
    responseText: responseMessage.content?.text ?? '',
    toolCalls: responseMessage.tool_calls ?? [],
    searches,
  };
}

function reportSearches(searches: readonly ComposeSearch[], handleResponse: HandleResponse): void {
  if (searches.length === 0) return;
  handleResponse({ type: 'vesk_searched', queries: searches.map(({ query }) => query) });
  const sources = searches.flatMap(({ results }) =>
    results.map((searchResult): ChatSource => ({ type: 'vesk_search_result', searchResult })),
  );
  // Searches that found nothing still report their queries, but no analyzed sources.
  if (sources.length > 0) handleResponse({ type: 'analyzed_search_results', sources });
}

interface PassResult {
  responseText: string;
  sources: readonly LoadedSourceContent[];
  handleResponse: HandleResponse;
}

interface ToolResult {
  reply: PromptMessage;
  /** The assistant needs the result to go on. */
  isAwaited: boolean;
}

function handleComposeToolCall(toolCall: ToolCall, pass: PassResult): ToolResult {
  const { id = '', function: call } = toolCall;
  if (!call) {
    throw new Error(`Missing function for Chat completion response: ${JSON.stringify(toolCall)}`);
  }
  if (!call.arguments) {
    throw new Error(`Missing arguments for Chat completion response: ${JSON.stringify(toolCall)}`);
  }
  const toReply = (text: string): PromptMessage => ({
    '.tag': 'tool_message',
    tool_call_id: id,
    content: { text },
  });
  switch (call.name) {
    case 'write_doc':
      pass.handleResponse(readDraft(call.arguments, pass.responseText));
      // This reply is sent only if another call of the same pass is awaited.
      return { reply: toReply('The draft was written.'), isAwaited: false };
    case 'read_source':
      return { reply: toReply(readSource(call.arguments, pass)), isAwaited: true };
    default:
      log.errorRemoteNoPii('unexpected tool call', call.name);
      // An unknown tool fails the whole answer: there is no result to reply with.
      throw new Error(`Unexpected tool call: ${call.name}`);
  }
}

function readDraft(json: string, responseText: string): ComposeResponse {
  const written: Partial<WriteDocumentArguments> = parseArguments(json);
  const { content, draft_modifications: changes, follow_up_suggestions: suggestions } = written;
  // A draft that isn't one must not take the place of what the user has.
  if (typeof content !== 'string') throw new Error('The assistant has written no draft');
  // Only the content is required. The other fields fall back to empty values, and suggestions are
  // filtered one by one: ['Shorter', 3] becomes ['Shorter'].
  return {
    type: 'write_doc',
    content,
    responseText,
    draftModifications: typeof changes === 'string' ? changes : '',
    followUpSuggestions: Array.isArray(suggestions)
      ? suggestions.filter((suggestion) => typeof suggestion === 'string')
      : [],
  };
}

function readSource(json: string, { sources, handleResponse }: PassResult): string {
  const { source_index: index }: Partial<ReadSourceArguments> = parseArguments(json);
  // The index counts from 0 in the list that the request was built from. With two sources, 0 and 1
  // are valid, while 2, -1, 0.5 and the string "1" find nothing and fail below.
  const loaded = typeof index === 'number' ? sources[index] : undefined;
  if (!loaded) throw new Error(`Invalid source index: ${index}`);
  handleResponse({ type: 'read_source', source: loaded });
  // A source whose text isn't loaded still gets a reply, with nothing after 'Content:'.
  return [
    'Response to read_source call:',
    `Title: ${getChatSourceTitle(loaded.source)}:`,
    `URL: ${getChatSourceUrl(loaded.source)}`,
    'Content:',
    textOf(loaded),
  ].join('\n');
}

function parseArguments(json: string): object {
  const parsed: unknown = JSON.parse(json);
  // Valid JSON that isn't a record becomes an empty object, so the callers' own field checks
  // decide what to do. Malformed JSON throws from the line above.
  return isRecord(parsed) ? parsed : {};
}

/** Asks the assistant to go on with what it has. */
function emptyMessage({ role }: ChatMessage): PromptMessage {
  if (role !== 'user') throw new Error('Failed to convert new message to prompt message');
  return { '.tag': 'user_message', content: { text: '' } };
}
