import { number, record, something, text, valuesOf } from '../readers/fields.ts';
import { type FieldReaders, list, oneOf, or, wholeRecord } from './whole-record.ts';

export type ItemStatus = 'inProgress' | 'completed' | 'failed' | 'declined';

export interface TextInput {
  type: 'text';
  text: string;
  text_elements: unknown[];
}

export interface FileChange {
  /** From the root of the user's cloud, such as "/Projects/Harbor/plan.md". */
  path: string;
  kind: { type: 'add' | 'delete' | 'update' };
  /** Empty when the agent doesn't tell. */
  diff: string;
}

/**
 * What an agent does and says, one after the other. Ids are unique within a session. Fields of an item
 * that hasn't ended yet may still be null or empty.
 */
export type AgentItem = { id: string } & (
  | { type: 'userMessage'; content: TextInput[] }
  /** Markdown. */
  | { type: 'agentMessage'; text: string; phase: string | null; memoryCitation: unknown }
  /** What the agent would do, as Markdown: it waits for the user's consent. */
  | { type: 'plan'; text: string }
  /** Parts, of which each may get longer. */
  | { type: 'reasoning'; summary: string[]; content: string[] }
  | {
      type: 'commandExecution';
      command: string;
      cwd: string;
      status: ItemStatus;
      aggregatedOutput: string;
      exitCode: number | null;
      durationMs: number | null;
    }
  /** `streamingDiff` grows while the agent writes. */
  | { type: 'fileChange'; changes: FileChange[]; status: ItemStatus; streamingDiff: string }
  | {
      type: 'mcpToolCall';
      server: string;
      tool: string;
      arguments: unknown;
      status: ItemStatus;
      error: { message: string } | null;
      durationMs: number | null;
    }
  | { type: 'dynamicToolCall'; tool: string }
  | {
      type: 'collabAgentToolCall';
      tool: 'spawnAgent' | 'sendInput' | 'resumeAgent' | 'wait' | 'closeAgent';
      status: ItemStatus;
      prompt: string | null;
      /** By the id of the other agent. */
      agentsStates: Record<string, { status: string; message: string | null }>;
    }
  | { type: 'webSearch'; query: string }
  | { type: 'imageView'; path: string }
  | { type: 'imageGeneration'; revisedPrompt: string | null; result: string }
  | { type: 'enteredReviewMode'; review: string }
  | { type: 'exitedReviewMode'; review: string }
  | { type: 'contextCompaction' }
);

/** Undefined for what has no id, and for kinds that only newer builds can show. */
export function readItem(value: unknown): AgentItem | undefined {
  const fields = record(value);
  const id = text(fields?.id);
  const type = text(fields?.type);
  if (!fields || !id || !type || !isKnown(type)) return undefined;
  const read: (value: unknown) => object = wholeRecord<object>(itemFields[type]);
  // The table says for each kind what its fields are.
  return { ...read(fields), type, id } as AgentItem;
}

type Fields<Type extends AgentItem['type']> = Omit<
  Extract<AgentItem, { type: Type }>,
  'id' | 'type'
>;

const string = or(text, '');
const stringOrNull = or(text, null);
const numberOrNull = or(number, null);
const status = oneOf<ItemStatus>('completed', 'inProgress', 'failed', 'declined');
const review = { review: string };

const itemFields: { [Type in AgentItem['type']]: FieldReaders<Fields<Type>> } = {
  userMessage: {
    content: list((part) => {
      const written = text(record(part)?.text);
      return written === undefined
        ? undefined
        : { type: 'text' as const, text: written, text_elements: [] };
    }),
  },
  agentMessage: { text: string, phase: stringOrNull, memoryCitation: or(something, null) },
  plan: { text: string },
  reasoning: { summary: list(text), content: list(text) },
  commandExecution: {
    command: string,
    cwd: string,
    status,
    aggregatedOutput: string,
    exitCode: numberOrNull,
    durationMs: numberOrNull,
  },
  fileChange: {
    changes: list(
      wholeRecord<FileChange>({
        path: string,
        kind: wholeRecord<FileChange['kind']>({ type: oneOf('update', 'add', 'delete') }),
        diff: string,
      }),
    ),
    status,
    streamingDiff: string,
  },
  mcpToolCall: {
    server: string,
    tool: string,
    arguments: or(something, null),
    status,
    error: (value) => (record(value) ? { message: string(record(value)?.message) } : null),
    durationMs: numberOrNull,
  },
  dynamicToolCall: { tool: string },
  collabAgentToolCall: {
    tool: oneOf('sendInput', 'spawnAgent', 'resumeAgent', 'wait', 'closeAgent'),
    status,
    prompt: stringOrNull,
    agentsStates: or(valuesOf(wholeRecord({ status: string, message: stringOrNull })), {}),
  },
  webSearch: { query: string },
  imageView: { path: string },
  imageGeneration: { revisedPrompt: stringOrNull, result: string },
  enteredReviewMode: review,
  exitedReviewMode: review,
  contextCompaction: {},
};

function isKnown(type: string): type is AgentItem['type'] {
  return Object.hasOwn(itemFields, type);
}
