import type {
  FlairAction as FlairActionMessage,
  FlairEnvelope as FlairEnvelopeMessage,
  FlairPayload,
} from '#schemas/flair.ts';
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
