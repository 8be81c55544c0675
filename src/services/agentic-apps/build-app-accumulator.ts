/*
 * Folds the events of a building turn into snapshots of its chat. `addUserMessage` has to come
 * first, because it appends the reply and records its place; `processEvents` then replaces the
 * message at that place as events arrive. Questions reach the chat either as an event of their own
 * or as JSON inside the reply's text, which is searched when the turn completes or fails. Once
 * questions are known, they decide how later text and errors are treated.
 */
import type {
  AssistantMessage,
  ConversationMessage,
  MessageStatus,
} from '#chat-model/conversation.ts';
import { buildPendingMessages } from '#chat-model/pending-messages.ts';
import type { SourceDocument } from '#chat-model/source-document.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AgenticAppEvent, BuildSnapshot, ReadyVersion, RefinementHint } from './contract.ts';
import { buildRefinementCardsFlair, looksLikeJson, readHintsInText } from './refinement-hints.ts';

const log = tagged('BuildAppAccumulator');

export interface UserMessageOptions {
  /** A reply comes although the user has said nothing. */
  forceAssistantTurn?: boolean;
  /** Keeps a message without a text, for the history. */
  includeHiddenUserMessage?: boolean;
  /** What the builder hears in place of the text. */
  rephrased?: string;
}

/**
 * The chat of one turn of building, as pages draw it. A new turn of the same chat begins with the messages
 * of the turn before. Messages are replaced, never changed: pages compare them.
 */
export class BuildAppAccumulator {
  #messages: ConversationMessage[];
  #isStreaming = false;
  #appId = '';
  #versions: ReadyVersion[] = [];
  #inferredConfig: BuildSnapshot['inferredConfig'];
  /**
   * An empty list means that no questions are known. `#addText`, `#fail` and `#complete` all
   * branch on this.
   */
  #refinementHints: RefinementHint[] = [];
  #attachmentsUpdatedSeq = 0;
  /** Place of the running turn's reply; -1 for none. */
  #replyIndex = -1;

  constructor(priorMessages: readonly ConversationMessage[] = []) {
    // Copied because later pushes and replacements work on this array, and the caller's list must
    // not change with them.
    this.#messages = [...priorMessages];
  }

  addUserMessage(
    text: string,
    attachments: SourceDocument[],
    { forceAssistantTurn, includeHiddenUserMessage, rephrased }: UserMessageOptions = {},
  ): BuildSnapshot {
    // Must run before `#replyIndex` moves on, or the earlier reply could no longer be reached.
    // With -1 it finds no message and does nothing.
    this.#settleReply('success');
    if (!text && attachments.length === 0 && !forceAssistantTurn) {
      this.#replyIndex = -1;
      this.#isStreaming = false;
      return this.getSnapshot();
    }
    // Documents alone, or a forced turn alone, get a reply without a user message before it.
    if (text || includeHiddenUserMessage) {
      const { pendingMessage: message } = buildPendingMessages({
        conversationId: '',
        message: text,
        attachments,
        ...(rephrased !== undefined && { rephrased }),
      });
      if (message) this.#messages.push({ ...message, status: 'success' });
    }
    this.#isStreaming = true;
    // Read before the push, so it is the place that the reply is about to take: 1 when only the
    // user's message stands before it.
    this.#replyIndex = this.#messages.length;
    const { pendingMessage: reply } = buildPendingMessages({
      conversationId: '',
      messageType: 'assistantMessage',
    });
    // The suffix keeps the reply's id apart from that of the user's message, as both come from the
    // same builder.
    if (reply) this.#messages.push({ ...reply, id: `${reply.id}-reply` });
    return this.getSnapshot();
  }

  processEvents(events: readonly AgenticAppEvent[]): BuildSnapshot {
    for (const event of events) this.#process(event);
    return this.getSnapshot();
  }

  getSnapshot(): BuildSnapshot {
    const latestVersion = this.#versions.at(-1);
    // Both arrays are copied, since they are changed in place later; a snapshot already handed out
    // would otherwise change too. The hints can be shared because a new list replaces the old one
    // whole.
    return {
      isStreaming: this.#isStreaming,
      appId: this.#appId,
      ...(latestVersion && { latestVersion }),
      versions: [...this.#versions],
      ...(this.#inferredConfig && { inferredConfig: this.#inferredConfig }),
      messages: [...this.#messages],
      refinementHints: this.#refinementHints,
      attachmentsUpdatedSeq: this.#attachmentsUpdatedSeq,
    };
  }

  #process(event: AgenticAppEvent): void {
    switch (event.type) {
      case 'attachments_updated':
        this.#attachmentsUpdatedSeq += 1;
        break;
      case 'conversation_response':
        this.#addText(event.text);
        break;
      case 'progress_update': {
        const { step, message, description, terminal } = event;
        const update = { step, context: [], agentId: '', message, description, terminal };
        // No status is passed, so progress leaves the reply's status as it was.
        this.#changeReply((reply) => ({
          progressUpdates: [...(reply.progressUpdates ?? []), update],
        }));
        break;
      }
      case 'classifier_stage_result':
        // A result without a config keeps the one known before.
        this.#inferredConfig = event.inferredConfig ?? this.#inferredConfig;
        break;
      case 'refinement_hints':
        this.#showHints(event.hints);
        break;
      case 'version_ready': {
        const { appId, versionId, versionNumber } = event;
        this.#versions.push({ appId, versionId, versionNumber });
        this.#appId = appId;
        break;
      }
      case 'error':
        this.#fail(event.message);
        break;
      case 'turn_completed':
        this.#complete(event);
        break;
    }
  }

  #addText(text: string): void {
    // The check needs the joined text, as one piece of JSON may not look like JSON by itself.
    // After questions, a JSON piece is dropped without being stored, so a following "Tell me." is
    // added to the text from before it.
    const whole = `${this.#reply?.text ?? ''}${text}`;
    // The questions have been told as such; here they come once more.
    if (this.#refinementHints.length > 0 && looksLikeJson(whole)) return;
    this.#changeReply(() => ({ text: whole }), 'streaming');
  }

  #showHints(hints: RefinementHint[]): void {
    this.#refinementHints = hints;
    // Questions end the streaming at once, without waiting for `turn_completed`, because the next
    // move is the user's.
    this.#isStreaming = false;
    // Text that looks like JSON is emptied, since the cards now say the same. An empty list of
    // hints still clears such text but leaves the flair alone.
    this.#changeReply(
      ({ text, flair }) => ({
        text: looksLikeJson(text) ? '' : text,
        ...(hints.length > 0 && { flair: withCards(flair, hints) }),
      }),
      'success',
    );
  }

  #fail(message: string): void {
    // The order matters: the search for hints also rewrites the reply, and `||` skips it when
    // questions are already known. With questions the reply stays; otherwise "Rea" is replaced by
    // the error's message.
    const isAnswered = this.#refinementHints.length > 0 || this.#findHintsInReply();
    if (!isAnswered) this.#changeReply(() => ({ text: message }), 'error');
    this.#isStreaming = false;
  }

  #complete({ appId, requestId, spanId }: Record<'appId' | 'requestId' | 'spanId', string>): void {
    this.#appId = appId || this.#appId;
    const reply = this.#messages[this.#replyIndex];
    if (reply) {
      // Written directly, because the two ids belong to the message itself while `#changeReply`
      // alters the assistant's value inside it. Empty ids are left out so that they don't
      // overwrite existing ones.
      this.#messages[this.#replyIndex] = {
        ...reply,
        ...(requestId && { requestId }),
        ...(spanId && { spanId }),
        status: 'success',
      };
    }
    if (this.#refinementHints.length === 0) this.#findHintsInReply();
    this.#isStreaming = false;
  }

  /** Some servers write their questions into the reply. True when there were any. */
  #findHintsInReply(): boolean {
    const found = readHintsInText(this.#reply?.text ?? '');
    // False has two meanings for `#fail`: no readable JSON, or JSON without questions. In the
    // second case the text has already been replaced, and `#fail` then puts the error in its
    // place.
    if (!found) return false;
    const { hints, text } = found;
    this.#isStreaming = false;
    this.#changeReply(
      ({ flair }) => ({ text, ...(hints.length > 0 && { flair: withCards(flair, hints) }) }),
      'success',
    );
    if (hints.length === 0) return false;
    this.#refinementHints = hints;
    log.infoLocal('Parsed hints from JSON conversation response', { count: hints.length });
    return true;
  }

  get #reply(): AssistantMessage | undefined {
    const type = this.#messages[this.#replyIndex]?.messageType;
    return type?.case === 'assistantMessage' ? type.value : undefined;
  }

  #settleReply(status: MessageStatus): void {
    const reply = this.#messages[this.#replyIndex];
    if (reply) this.#messages[this.#replyIndex] = { ...reply, status };
  }

  #changeReply(
    change: (reply: AssistantMessage) => Partial<AssistantMessage>,
    status?: MessageStatus,
  ): void {
    // With no running reply the change is dropped silently. Otherwise the message, its type and
    // its value all become new objects, so a comparison by reference notices the change.
    const message = this.#messages[this.#replyIndex];
    const reply = this.#reply;
    if (!message || !reply) return;
    this.#messages[this.#replyIndex] = {
      ...message,
      status: status ?? message.status,
      messageType: { case: 'assistantMessage', value: { ...reply, ...change(reply) } },
    };
  }
}

/** Later questions take the place of earlier ones. */
function withCards(flair: AssistantMessage['flair'] = [], hints: readonly RefinementHint[]) {
  // Removes flair of the same `type_uri` before adding the new cards at the end; flair of other
  // types keeps its order.
  const cards = buildRefinementCardsFlair(hints);
  return [...flair.filter(({ type_uri }) => type_uri !== cards.type_uri), cards];
}
