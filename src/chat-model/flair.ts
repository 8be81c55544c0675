import { create } from '@bufbuild/protobuf';
import {
  type FlairAction as FlairActionMessage,
  type FlairEnvelope as FlairEnvelopeMessage,
  FlairEnvelopeSchema,
  type FlairPayload,
  FlairPayloadSchema,
} from '#schemas/flair.ts';
import { fromTaggedJson, toTaggedJson } from '#schemas/tagged-json.ts';
import type { TaggedJson } from '#schemas/tagged-json-type.ts';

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
