/*
 * Turns the method and parameters of a notification into a typed value, through a table with one
 * reader for each known method. Missing plain fields get a neutral value such as an empty text, 0
 * or null, so that users of the result needn't check for them. Only a turn or an item that can't
 * be identified makes the whole notification undefined. `readTurn` also serves the answer to a
 * started turn, so both follow the same rule.
 */
import { number, record, text } from '../readers/fields.ts';
import { type AgentItem, readItem } from './items.ts';
import { list, oneOf, or, wholeRecord } from './whole-record.ts';

/** From a prompt to the end of what the agent does about it. */
export interface AgentTurn {
  id: string;
  status: 'inProgress' | 'completed' | 'interrupted' | 'failed';
  error: { message: string } | null;
  /** Microseconds since the epoch; null until it has ended. Names the state of the folder then. */
  completedAtUs: number | null;
}

export interface PlanStep {
  step: string;
  status: 'pending' | 'inProgress' | 'completed';
}

export interface TokenCounts {
  totalTokens: number;
  inputTokens: number;
  cachedInputTokens: number;
  outputTokens: number;
  reasoningOutputTokens: number;
}

/** What an agent tells without waiting for an answer. */
export type AgentNotification =
  | { method: 'turn/started' | 'turn/completed'; params: { turn: AgentTurn } }
  | {
      method: 'turn/plan/updated';
      params: { turnId: string; explanation: string | null; plan: PlanStep[] };
    }
  | { method: 'item/started' | 'item/completed'; params: { turnId: string; item: AgentItem } }
  | { method: TextDeltaMethod; params: TextDelta }
  /** The index names the part of the reasoning that gets longer. */
  | { method: 'item/reasoning/textDelta'; params: TextDelta & { contentIndex: number } }
  | { method: 'item/reasoning/summaryTextDelta'; params: TextDelta & { summaryIndex: number } }
  | {
      method: 'item/reasoning/summaryPartAdded';
      params: { turnId: string; itemId: string; summaryIndex: number };
    }
  | {
      method: 'thread/tokenUsage/updated';
      params: {
        turnId: string;
        tokenUsage: { total: TokenCounts; last: TokenCounts; modelContextWindow: number | null };
      };
    }
  /** Something went wrong; unless the turn ends, the agent goes on. */
  | { method: 'error'; params: { turnId: string; error: { message: string } } };

/**
 * Derived from the list below, so a method added there joins the union and gets a reader in the
 * table at once.
 */
type TextDeltaMethod = (typeof textDeltaMethods)[number];

/** Text that an item gets at its end. */
interface TextDelta {
  turnId: string;
  itemId: string;
  delta: string;
}

/**
 * `as const` keeps the literal names; as plain strings, they would make TextDeltaMethod any
 * string.
 */
const textDeltaMethods = [
  'item/agentMessage/delta',
  'item/plan/delta',
  'item/commandExecution/outputDelta',
  'item/fileChange/outputDelta',
] as const;

/** Undefined for what this build doesn't know, and for what makes no sense without a missing field. */
export function readNotification(
  method: string,
  params: Record<string, unknown>,
): AgentNotification | undefined {
  // The method comes from outside. Without the check for an own key, a name like "toString" would
  // find a function that every object inherits, and call it.
  return Object.hasOwn(readers, method) ? readers[method]?.(params) : undefined;
}

export function readTurn(value: unknown): AgentTurn | undefined {
  const turn = wholeTurn(value);
  // `wholeTurn` fills an absent id with an empty text, so this one check covers a missing id as
  // well as an empty one.
  return turn.id ? turn : undefined;
}

const string = or(text, '');
/**
 * Serves positions and token counts alike: an absent contentIndex means the first part, an absent
 * count means 0.
 */
const index = or(number, 0);
const readError = wholeRecord<{ message: string }>({ message: string });

const wholeTurn = wholeRecord<AgentTurn>({
  id: string,
  status: oneOf('inProgress', 'completed', 'interrupted', 'failed'),
  // Null unless the field holds a record, so that a turn without an error isn't given one with an
  // empty message.
  error: (value) => (record(value) ? readError(value) : null),
  completedAtUs: or(number, null),
});

const counts = wholeRecord<TokenCounts>({
  totalTokens: index,
  inputTokens: index,
  cachedInputTokens: index,
  outputTokens: index,
  reasoningOutputTokens: index,
});

/**
 * The type is taken out of the union above, so a field added there fails to compile here until it
 * has a reader.
 */
const usage = wholeRecord<
  Extract<AgentNotification, { method: 'thread/tokenUsage/updated' }>['params']['tokenUsage']
>({ total: counts, last: counts, modelContextWindow: or(number, null) });

const planSteps = list(
  wholeRecord<PlanStep>({ step: string, status: oneOf('pending', 'inProgress', 'completed') }),
);

type Params = Record<string, unknown>;
type NotificationReader = (params: Params) => AgentNotification | undefined;

/**
 * Built while the module loads. `textDeltaMethods` must therefore stand above it, while
 * `turnReader` and `itemReader` may follow, being hoisted. The key decides which reader runs, but
 * the `method` in the result is written separately: the two must agree, and the wide key type
 * doesn't check that.
 */
const readers: Readonly<Record<string, NotificationReader>> = {
  'turn/started': turnReader('turn/started'),
  'turn/completed': turnReader('turn/completed'),
  'turn/plan/updated': ({ turnId, explanation, plan }) => ({
    method: 'turn/plan/updated',
    params: {
      turnId: string(turnId),
      explanation: text(explanation) ?? null,
      plan: planSteps(plan),
    },
  }),
  'item/started': itemReader('item/started'),
  'item/completed': itemReader('item/completed'),
  ...Object.fromEntries(
    textDeltaMethods.map((method): [string, NotificationReader] => [
      method,
      (params) => ({ method, params: readDelta(params) }),
    ]),
  ),
  'item/reasoning/textDelta': (params) => ({
    method: 'item/reasoning/textDelta',
    params: { ...readDelta(params), contentIndex: index(params.contentIndex) },
  }),
  'item/reasoning/summaryTextDelta': (params) => ({
    method: 'item/reasoning/summaryTextDelta',
    params: { ...readDelta(params), summaryIndex: index(params.summaryIndex) },
  }),
  'item/reasoning/summaryPartAdded': ({ turnId, itemId, summaryIndex }) => ({
    method: 'item/reasoning/summaryPartAdded',
    params: { turnId: string(turnId), itemId: string(itemId), summaryIndex: index(summaryIndex) },
  }),
  'thread/tokenUsage/updated': ({ turnId, tokenUsage }) => ({
    method: 'thread/tokenUsage/updated',
    params: { turnId: string(turnId), tokenUsage: usage(tokenUsage) },
  }),
  // Always gives a notification, even when the error holds no message: the text is then empty.
  error: ({ turnId, error }) => ({
    method: 'error',
    params: { turnId: string(turnId), error: readError(error) },
  }),
};

/**
 * Takes the method as an argument because started and completed turns are read alike. Without a
 * usable turn, `turn &&` passes on undefined and the notification is dropped.
 */
function turnReader(method: 'turn/started' | 'turn/completed'): NotificationReader {
  return (params) => {
    const turn = readTurn(params.turn);
    return turn && { method, params: { turn } };
  };
}

/**
 * Drops the notification when `readItem` finds no id or doesn't know the kind. A missing turnId
 * alone doesn't drop it; it becomes an empty text.
 */
function itemReader(method: 'item/started' | 'item/completed'): NotificationReader {
  return (params) => {
    const item = readItem(params.item);
    return item && { method, params: { turnId: string(params.turnId), item } };
  };
}

/**
 * Picks three fields and leaves the rest, so the reasoning readers add their index themselves. For
 * example, { itemId: "a", delta: "x" } becomes { turnId: "", itemId: "a", delta: "x" }.
 */
function readDelta({ turnId, itemId, delta }: Params): TextDelta {
  return { turnId: string(turnId), itemId: string(itemId), delta: string(delta) };
}
