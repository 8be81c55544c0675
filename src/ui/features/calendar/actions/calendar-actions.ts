import type { CalendarEvent } from '#meeting-model/calendar-event.ts';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { TaskQueue } from '#runtime/task-queue.ts';
import { callAssistantForJson } from '#ui/page/assistant/call-assistant-for-json.ts';
import { createResilientKeyValueStore } from '#ui/page/key-value-store/resilient-key-value-store.ts';
import { buildCalendarActionsPrompt } from './calendar-actions-prompt.ts';

const log = tagged('CalendarActions');

/** Something that a chat can do for an event. */
export interface CalendarSmartAction {
  type: 'open_chat';
  /** The text of the button, a few words. */
  label: string;
  params: { prompt: string; attachmentUrls: string[] };
}

const most = 3;
const lifetimeSeconds = 24 * 60 * 60;

const cache = createResilientKeyValueStore({
  onError: ({ operation, error }) =>
    log.warnLocal(`[CalendarActions] Cache ${operation} failed, using in-memory fallback`, error),
});
/** The assistant isn't asked about a whole day at once. */
const questions = new TaskQueue(3);
const inFlight = new Map<string, Promise<CalendarSmartAction[]>>();

/** Another one as soon as the event changes. */
export function calendarActionsKey(
  { uuid, providerUpdatedAtMs = 0 }: CalendarEvent,
  accountId = 'anon',
): string {
  return `cal-actions:${accountId}:${uuid}:${providerUpdatedAtMs}`;
}

/** The assistant is asked once a day for each event, however many rows want to know. Fails when it does. */
export async function loadCalendarActions(
  key: string,
  event: CalendarEvent,
  userEmail: string | undefined,
): Promise<CalendarSmartAction[]> {
  const known = readStored(await cache.get(key));
  if (known) return known;
  const pending = inFlight.get(key) ?? askForActions(key, event, userEmail);
  inFlight.set(key, pending);
  return pending.finally(() => inFlight.delete(key));
}

async function askForActions(
  key: string,
  event: CalendarEvent,
  userEmail: string | undefined,
): Promise<CalendarSmartAction[]> {
  const answer = await questions.add(() =>
    callAssistantForJson({
      promptId: 'calendar_dynamic_actions',
      source: 'calendar_dynamic_actions',
      prompt: buildCalendarActionsPrompt(event, userEmail),
      modelChoice: 'bedrock:claude-sonnet-4.6',
      searchParams: { searchTarget: { case: 'noSearch', value: {} } },
    }).catch((error: unknown) => {
      if (!(error instanceof SyntaxError)) throw error;
      log.warnRemoteNoPii('Failed to parse actions JSON from LLM response');
      return undefined;
    }),
  );
  const actions = parseCalendarActions(answer);
  // What can't be read isn't kept: the next answer may be better.
  if (actions) await cache.set(key, JSON.stringify({ actions }), lifetimeSeconds);
  return actions ?? [];
}

function readStored(text: string): CalendarSmartAction[] | undefined {
  try {
    return text ? parseCalendarActions(JSON.parse(text)) : undefined;
  } catch {
    return undefined;
  }
}

/** As many as are shown, without those that couldn't be used. Undefined when there is no list. */
export function parseCalendarActions(answer: unknown): CalendarSmartAction[] | undefined {
  const actions = isRecord(answer) ? answer.actions : undefined;
  if (Array.isArray(actions)) return actions.flatMap(readAction).slice(0, most);
  if (answer !== undefined) log.warnRemoteNoPii('Response `actions` is not an array');
  return undefined;
}

function readAction(action: unknown): CalendarSmartAction[] {
  if (!isRecord(action) || !isRecord(action.params)) return [];
  const { label, params } = action;
  const { prompt, attachmentUrls } = params;
  if (typeof label !== 'string' || typeof prompt !== 'string' || !label.trim() || !prompt.trim()) {
    return [];
  }
  const urls = Array.isArray(attachmentUrls) ? attachmentUrls : [];
  return [
    {
      type: 'open_chat',
      label,
      params: { prompt, attachmentUrls: urls.filter((url) => typeof url === 'string') },
    },
  ];
}
