/*
 * Asks the assistant in the cloud to change a template or a tone, and turns its reply into plain
 * fields. Both requests go the same way: loaded sources and conversation are put into the form of
 * the route, the reply is parsed from the text of a message, and its fields are checked one by
 * one. Without the main field, the content or the samples, the request fails; other missing fields
 * become empty. An unusable reply is logged with its reason, while the caller gets a general
 * error.
 */
import type { ChatGenerations } from '#api/records/conversation.ts';
import type {
  ModifiedTemplate,
  ModifiedVoice,
  PromptMessage,
  PromptSource,
} from '#api/routes/assistant.ts';
import {
  getChatSourceRequestType,
  getChatSourceTitle,
  getChatSourceUrl,
} from '#chat-model/chat-source.ts';
import type { ChatMessage } from '#chat-model/compose-message.ts';
import { getDefaultVoiceSamples, type VoiceSample } from '#chat-model/draft-catalogue.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { SourceContents } from './source-contents.ts';

/** What the assistant has to say about each change. */
interface Modification {
  /**
   * Empty when the reply has none, as is the description.
   */
  name: string;
  description: string;
  /** What has changed, for the user. */
  draftModifications: string;
  /**
   * Entries that aren't text are dropped, and without a list this is empty.
   */
  followUpSuggestions: string[];
}

export interface TemplateModification extends Modification {
  templateContent: string;
}

export interface VoiceModification extends Modification {
  redraftedSamples: VoiceSample[];
}

interface ModifyRequest {
  id: string;
  contents: SourceContents;
  /** The conversation, with what the user has just said. */
  history: readonly ChatMessage[];
}

const log = tagged('library/modify-requests');

/** @param templateContent empty for a new one, undefined for one that is taken from its source as it is. */
export async function modifyTemplate({
  id,
  contents,
  history,
  templateContent,
}: ModifyRequest & { templateContent: string | undefined }): Promise<TemplateModification> {
  const sources = toPromptSources(contents);
  // False when content was given, even an empty one; otherwise the first source that was loaded,
  // or undefined if there is none.
  const existing = templateContent === undefined && sources[0];
  // Thrown before the cloud is asked, since there would be nothing to take over.
  if (templateContent === undefined && !existing) throw new Error('The template can’t be read');
  const response = await getp('hvk-api').callApiV2('contextEngineAssistApiModifyTemplate', {
    template_id: id,
    template_sources: sources,
    template_modification_history: history.flatMap(toPromptMessage),
    template_content: existing ? existing.content : templateContent,
    ...(existing && { use_existing_template: true }),
  });
  const answer: Partial<ModifiedTemplate> = readAnswer(response, 'template');
  // Only a missing or wrongly typed content is refused; an empty text passes.
  if (typeof answer.template_content !== 'string') {
    throw refuse('template', 'Missing template_content in response');
  }
  return {
    templateContent: answer.template_content,
    name: textOf(answer.template_name),
    description: textOf(answer.template_description),
    ...readRemarks(answer),
  };
}

export async function modifyVoice({
  id,
  contents,
  history,
  samples,
}: ModifyRequest & { samples: readonly VoiceSample[] }): Promise<VoiceModification> {
  // May be empty, if nothing was attached or nothing could be loaded; then the samples serve as
  // sources.
  const sources = toPromptSources(contents);
  const response = await getp('hvk-api').callApiV2('contextEngineAssistApiModifyVoice', {
    voice_id: id,
    voice_samples: getDefaultVoiceSamples(),
    voice_modification_history: history.flatMap(toPromptMessage),
    // The texts that a shared tone was made from are only on the machine where that was done.
    voice_sources: sources.length > 0 ? sources : samples.map(({ text }) => ({ content: text })),
  });
  const answer: Partial<ModifiedVoice> = readAnswer(response, 'voice');
  // An empty list is accepted and gives no samples.
  if (!Array.isArray(answer.redrafted_samples)) {
    throw refuse('voice', 'Missing redrafted_samples in response');
  }
  return {
    redraftedSamples: answer.redrafted_samples.map(({ content_type, text }) => ({
      contentType: textOf(content_type),
      text: textOf(text),
    })),
    name: textOf(answer.voice_name),
    description: textOf(answer.voice_description),
    ...readRemarks(answer),
  };
}

/** The answer is JSON in the text of a message. */
function readAnswer({ results }: Partial<ChatGenerations>, kind: 'template' | 'voice'): object {
  // Only the first generation of the first result is looked at; a gap anywhere on the way gives
  // undefined, which is refused next.
  const message = results?.[0]?.generations?.[0]?.chat_message;
  if (message?.['.tag'] !== 'assistant_message') {
    throw refuse(kind, 'Unexpected response message type', message?.['.tag']);
  }
  const text = message.content?.text;
  if (!text) throw refuse(kind, 'Empty response text');
  try {
    const answer: unknown = JSON.parse(text);
    // JSON that isn't a record becomes an empty one, so the caller's check for its main field
    // refuses it.
    return isRecord(answer) ? answer : {};
  } catch {
    // What the assistant wrote belongs to the user.
    throw refuse(kind, 'Failed to parse response JSON', text.length);
  }
}

/**
 * Returns the error instead of throwing it, so that the throw stands at the caller and TypeScript
 * knows that nothing runs after it. The details go only to the log.
 */
function refuse(kind: 'template' | 'voice', reason: string, ...details: unknown[]): Error {
  log.errorRemoteNoPii(reason, ...details);
  return new Error(`Invalid modify ${kind} response`);
}

function readRemarks(answer: Partial<ModifiedTemplate | ModifiedVoice>) {
  const { draft_modifications, follow_up_suggestions: suggestions } = answer;
  return {
    draftModifications: textOf(draft_modifications),
    followUpSuggestions: Array.isArray(suggestions)
      ? suggestions.filter((suggestion) => typeof suggestion === 'string')
      : [],
  };
}

/**
 * The reply is unchecked JSON, so a number or null may stand where text is expected.
 */
function textOf(value: unknown): string {
  return typeof value === 'string' ? value : '';
}

/** What could not be read is left out. */
function toPromptSources(contents: SourceContents): PromptSource[] {
  // Keeps the order of the contents, on which the choice of the first source for an existing
  // template depends.
  return [...contents].flatMap(([uuid, loaded]) => {
    if (loaded.state !== 'loaded') {
      log.warnRemoteNoPii('unable to load source content', uuid);
      return [];
    }
    const { source, content } = loaded;
    const url = getChatSourceUrl(source);
    return {
      title: getChatSourceTitle(source),
      ...(url && { url }),
      content,
      type: { '.tag': getChatSourceRequestType(source) },
    };
  });
}

/** None for what only the user is to see. */
function toPromptMessage(message: ChatMessage): PromptMessage[] {
  // An empty list disappears in the callers' flatMap, so the message leaves no gap.
  if (message.ignoreMessageForPrompt) return [];
  // Whatever isn't from the assistant counts as said by the user.
  const tag = message.role === 'assistant' ? 'assistant_message' : 'user_message';
  // An empty raw text falls back to the shown one as well, not just a missing one.
  return [{ '.tag': tag, content: { text: message.rawPromptText || message.text } }];
}
