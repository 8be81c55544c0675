import { create } from '@bufbuild/protobuf';
import { isRecord } from '#mesh/is-record.ts';
import {
  type FlairAction as FlairActionMessage,
  type FlairEnvelope as FlairEnvelopeMessage,
  FlairEnvelopeSchema,
  type FlairPayload,
  FlairPayloadSchema,
} from '#schemas/flair.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import type { TaggedJson } from '#schemas/tagged-json-type.ts';
import type { ConversationMessage } from './conversation.ts';

/**
 * A card that an answer carries beside its text, in the form in which it is stored. Every key may be
 * missing, and a newer server may send a component of a kind that isn't listed.
 */
export type FlairEnvelope = TaggedJson<FlairEnvelopeMessage>;

/** What a card shows: the ".tag" names its kind. */
export type FlairComponent = NonNullable<TaggedJson<FlairPayload>['component']>;

/** What the user did with a card, sent with the next message. Only text parameters travel. */
export type FlairAction = TaggedJson<FlairActionMessage>;

export function flairEnvelopeToJson(envelope: FlairEnvelopeMessage): FlairEnvelope {
  return toTaggedJson(FlairEnvelopeSchema, envelope);
}

/** For the history of a question. The assistant doesn't take every card back: those go empty. */
export function flairEnvelopeFromJson(json: FlairEnvelope): FlairEnvelopeMessage {
  const envelope = fromTaggedJson(FlairEnvelopeSchema, json);
  const { payloadOrEmpty } = envelope;
  const kind = payloadOrEmpty.value?.component.case;
  if (kind === 'videoCard' || kind === 'refinementCards') {
    envelope.payloadOrEmpty = { case: 'payload', value: create(FlairPayloadSchema) };
  }
  return envelope;
}

/** Cards that went empty with the history come back empty with the next answer, and are what they were. */
export function restoreCards(
  known: readonly FlairEnvelope[] | undefined,
  cards: FlairEnvelope[] | undefined,
): FlairEnvelope[] | undefined {
  return cards?.map((card) => {
    if (hasComponent(card)) return card;
    const { envelope_id: id } = card;
    return known?.find((it) => id && it.envelope_id === id && hasComponent(it)) ?? card;
  });
}

function hasComponent({ payload_or_empty: content }: FlairEnvelope): boolean {
  const component = content?.['.tag'] === 'payload' ? content.component : undefined;
  return component !== undefined && component['.tag'] !== 'other';
}

/**
 * The cards of each message, in the order of the messages. One that later messages bring again stands
 * where it came first, with everything that has been said of it since.
 */
export function collectFlair(messages: readonly ConversationMessage[]): FlairEnvelope[][] {
  const places = new Map<string, { cards: FlairEnvelope[]; index: number }>();
  return messages.map(({ messageType }) => {
    const cards: FlairEnvelope[] = [];
    const brought = messageType.case === 'assistantMessage' ? messageType.value.flair : [];
    for (const envelope of brought ?? []) {
      const { envelope_id: id } = envelope;
      const place = id ? places.get(id) : undefined;
      if (place) {
        const current = place.cards[place.index];
        place.cards[place.index] = mergePartialUpdate(current, envelope) ?? envelope;
      } else {
        if (id) places.set(id, { cards, index: cards.length });
        cards.push(envelope);
      }
    }
    return cards;
  });
}

/** What the user has last done with each card, by its id, as far as the assistant has answered that. */
export function findAnsweredActions(
  messages: readonly ConversationMessage[],
): Readonly<Record<string, FlairAction>> {
  const answered = messages.flatMap(({ messageType }, index) => {
    const action = messageType.case === 'userMessage' ? messageType.value.flairAction : undefined;
    const next = messages[index + 1];
    const isHeard = next?.messageType.case === 'assistantMessage' && next.status !== 'error';
    return action?.envelope_id && isHeard ? [[action.envelope_id, action] as const] : [];
  });
  return Object.fromEntries(answered);
}

/**
 * What is known of a value after an update that may tell only a part: what it leaves out or empty stays,
 * null takes it away.
 */
export function mergePartialUpdate<Value>(
  current: Value | undefined,
  update: Value | null | undefined,
): Value | undefined {
  if (update === undefined) return current;
  if (update === null) return undefined;
  if (current == null) return update;
  if (isEmpty(update)) return current;
  if (!isRecord(current) || !isRecord(update) || Array.isArray(update)) return update;
  return mergeRecords(current, update) as Value;
}

function mergeRecords(current: Fields, update: Fields): Fields {
  const { '.tag': tag } = update;
  if (tag !== undefined && '.tag' in current && tag !== current['.tag']) return update;
  const merged: Record<string, unknown> = { ...current };
  for (const [key, value] of Object.entries(update)) {
    merged[key] = mergePartialUpdate(current[key], value);
  }
  return merged;
}

type Fields = Readonly<Record<string, unknown>>;

/** A piece of an answer: markdown, or the place of a card. */
export type AnswerPart =
  { type: 'text'; text: string } | { type: 'card'; typeUri: string; envelopeId: string };

/** Splits an answer at the marks that place its cards. Half a mark at the end of a growing one is left out. */
export function splitAnswerText(text: string): AnswerPart[] {
  const parts: AnswerPart[] = [];
  let end = 0;
  const addText = (until: number) => {
    if (until > end) parts.push({ type: 'text', text: text.slice(end, until) });
  };
  for (const mark of text.matchAll(/\[\[flair:([^|\]]*)\|([^\]]*)\]\]/g)) {
    const [whole, typeUri = '', envelopeId = ''] = mark;
    addText(mark.index);
    parts.push({ type: 'card', typeUri, envelopeId });
    end = mark.index + whole.length;
  }
  const half = /\[\[f(l(a(i(r(:[^\]]*\]?)?)?)?)?)?$/.exec(text.slice(end));
  addText(half ? end + half.index : text.length);
  return parts;
}

function isEmpty(value: unknown): boolean {
  if (typeof value === 'object' && value) return Object.keys(value).length === 0;
  return value === '';
}
