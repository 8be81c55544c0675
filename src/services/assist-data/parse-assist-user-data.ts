/*
 * Turns the JSON strings kept in the cloud into typed sessions, voices, templates and actions.
 * Each parser has `read` merge the stored fields with the cloud's key and revision, adds sharing
 * details where the kind has them, and then lets a type guard decide. A record that fails its
 * guard goes to `refuse`, which reports it and makes the parser give undefined. Text that isn't
 * JSON throws instead, and `listAssistUserData` catches that for each item.
 */
import { isRecord } from '#mesh/is-record.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AssistUserDataEntry, ParseAssistUserData } from './list-assist-user-data.ts';
import type {
  AssistAction,
  AssistActionCondition,
  AssistCustomTemplate,
  ComposeSession,
  ComposeVoice,
} from './records.ts';

const log = tagged('compose-service/apiDataParsers');

/** What is stored, before anybody has looked at it. */
type Stored = Record<string, unknown>;

export const parseComposeSession: ParseAssistUserData<ComposeSession> = (entry) => {
  const session = read(entry);
  if (isSession(session)) return session;
  // These tags give the shape of the checked fields, so a report shows which check failed without
  // the content of the conversation.
  const { id, messagesHistory, sources, artifacts, lastUpdated } = session;
  return refuse('session', '[Assistant] Invalid session data validation', session, {
    sessionId: String(id),
    hasMessagesHistory: Array.isArray(messagesHistory),
    hasSources: Array.isArray(sources),
    hasArtifacts: Array.isArray(artifacts),
    lastUpdatedType: typeof lastUpdated,
  });
};

export const parseComposeVoice: ParseAssistUserData<ComposeVoice> = (entry) => {
  const voice = withSharing(read(entry), entry);
  if (isNamed<ComposeVoice>(voice)) return voice;
  const tags = { voiceId: String(voice.id) };
  return refuse('voice', '[Assistant] Invalid voice data structure', voice, tags);
};

export const parseAssistCustomTemplate: ParseAssistUserData<AssistCustomTemplate> = (entry) => {
  const template = withSharing(read(entry), entry);
  if (isTemplate(template)) return template;
  const tags = { templateId: String(template.id) };
  return refuse('template', '[Assistant] Invalid template data structure', template, tags);
};

export const parseAssistAction: ParseAssistUserData<AssistAction> = (entry, access) => {
  const stored = read(entry);
  // A missing `type` becomes 'custom', but `accessConfig` follows the access that was asked for
  // and replaces whatever was stored.
  const action: Stored = {
    ...stored,
    type: stored.type ?? 'custom',
    accessConfig:
      access === 'team' ? { type: 'team', isOwned: entry.is_owned ?? false } : { type: 'user' },
  };
  // Unlike the other guards, this one needs a numeric `rev`, so an entry whose revision is absent
  // or unreadable is refused.
  if (isAction(action)) return action;
  const tags = { actionId: String(action.id) };
  return refuse('action', '[Assistant] Invalid action data structure', action, tags);
};

function read({ key, data, rev }: AssistUserDataEntry): Stored {
  // JSON that holds no record, such as a bare number, adds no fields: the result then lacks an
  // `id` and fails every guard.
  const record: unknown = JSON.parse(data);
  const number = Number(rev);
  // The cloud's key and revision come last, so they win over any that the JSON carries. A `rev` of
  // '12' becomes 12, while 'abc' gives NaN and ends as undefined.
  return {
    ...(isRecord(record) && record),
    dataId: key,
    rev: rev === undefined || Number.isNaN(number) ? undefined : number,
  };
}

function withSharing(record: Stored, { is_owned: isOwned = false }: AssistUserDataEntry): Stored {
  // A stored `accessType` is kept, while ownership comes from the entry and is false when the
  // cloud doesn't tell.
  return { ...record, accessType: record.accessType ?? 'individual', isOwned };
}

// These look at what others rely on, and trust the rest.

function isSession(record: Stored): record is Stored & ComposeSession {
  // `lastUpdated` may be absent, but null fails, since its typeof is 'object'.
  const { id, messagesHistory, sources, artifacts, lastUpdated } = record;
  return (
    typeof id === 'string' &&
    [messagesHistory, sources, artifacts].every(Array.isArray) &&
    ['undefined', 'number'].includes(typeof lastUpdated)
  );
}

function isNamed<Named extends ComposeVoice | AssistCustomTemplate>(
  record: Stored,
): record is Stored & Named {
  const { id, name, description, sources } = record;
  const isText = (value: unknown) => typeof value === 'string';
  return [id, name, description].every(isText) && Array.isArray(sources);
}

function isTemplate(record: Stored): record is Stored & AssistCustomTemplate {
  const { messagesHistory, templateContent } = record;
  return (
    isNamed<AssistCustomTemplate>(record) &&
    typeof templateContent === 'string' &&
    (messagesHistory === undefined || Array.isArray(messagesHistory))
  );
}

function isAction(record: Stored): record is Stored & AssistAction {
  const { id, title, rev, condition, instruction } = record;
  return (
    typeof id === 'string' &&
    typeof title === 'string' &&
    typeof rev === 'number' &&
    isCondition(condition) &&
    isRecord(instruction) &&
    instruction.type === 'single_message' &&
    typeof instruction.message === 'string'
  );
}

export function isCondition(value: unknown): value is AssistActionCondition {
  if (!isRecord(value)) return false;
  switch (value.type) {
    case 'web_url':
      return typeof value.url_pattern === 'string';
    case 'doc_type':
      return typeof value.doc_type_prefix === 'string';
    case 'any':
      // An empty list passes, while a single unknown condition at any depth refuses the whole
      // action.
      return Array.isArray(value.conditions) && value.conditions.every(isCondition);
    default:
      return false;
  }
}

/** The item itself, which is the user's, stays on this machine. */
function refuse(
  kind: string,
  message: string,
  record: Stored,
  tags: Record<string, string | boolean>,
): undefined {
  reportLogOnlyError(new Error(message), message, { ...tags, dataId: String(record.dataId) });
  log.errorLocal(`Invalid ${kind} data:`, record);
}
