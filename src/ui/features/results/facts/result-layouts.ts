/*
 * Decides which fields the row of a result shows, and in what order. A result is first sorted into
 * one kind, by where it lies, by its logical type or by what else marks it, and the kind then
 * picks a fixed layout from a table. The subtitle fields named there are what getMetadataField
 * takes, and fields that yield nothing are dropped later, so a layout may list more than a given
 * result has.
 */
import {
  isDesktopLocalFileResult,
  isEmailResult,
  isEventResult,
  type ShownResult,
} from '../shown-result.ts';

export type TitleField = 'referenceId' | 'title';
export type SubtitleField =
  | 'connector'
  | 'sourceApp'
  | 'updatedTimeAgo'
  | 'updatedBy'
  | 'assignedTo'
  | 'location'
  | 'path'
  | 'category'
  | 'startTime'
  | 'attendees'
  | 'duration'
  | 'channel'
  | 'timeAndDate';
export type BodyField = 'snippet' | 'message' | 'preview';

/** Which fields a row shows, in this order. */
export interface ResultLayout {
  title: readonly TitleField[];
  subtitle: readonly SubtitleField[];
  body: readonly BodyField[];
}

export type LayoutKind = keyof typeof resultLayouts;

/**
 * The person has to come first: ResultMetadataLine goes through the fields in order and shortens
 * the age once an updater has been named.
 */
const changes = ['updatedBy', 'updatedTimeAgo'] as const;
const title = ['title'] as const;
const body = ['snippet'] as const;

/**
 * LayoutKind is taken from the keys, so a new entry here is a new kind. The type check still holds
 * each entry to ResultLayout.
 */
export const resultLayouts = {
  task: {
    title: ['referenceId', 'title'],
    subtitle: ['assignedTo', 'updatedTimeAgo', 'location', 'category'],
    body,
  },
  'local-file': { title, subtitle: ['path', 'updatedTimeAgo'], body },
  drive: { title, subtitle: ['path', ...changes], body },
  knowledge: { title, subtitle: ['location', ...changes], body },
  project: { title, subtitle: ['location', ...changes], body },
  job: { title: ['referenceId', 'title'], subtitle: changes, body },
  sheet: { title, subtitle: changes, body: [] },
  'video-call': { title, subtitle: ['attendees', 'startTime'], body: ['preview', 'snippet'] },
  channel: { title, subtitle: changes, body },
  conversation: { title, subtitle: ['timeAndDate', 'channel'], body: ['message'] },
  email: { title, subtitle: ['updatedBy', 'timeAndDate'], body },
  event: { title, subtitle: ['startTime'], body },
  person: { title, subtitle: ['path', ...changes], body },
} as const satisfies Record<string, ResultLayout>;

/** By what the source app calls a thing. */
const kindsByLogicalType: ReadonlyMap<string, LayoutKind> = new Map(
  Object.entries({
    browser_tab: 'knowledge',
    cloud_app: 'knowledge',
    document: 'knowledge',
    label: 'knowledge',
    webpage: 'knowledge',
    workspace: 'knowledge',
    channel: 'channel',
    contact: 'person',
    email_address: 'person',
    user: 'person',
    event: 'event',
    file: 'drive',
    folder: 'drive',
    message: 'conversation',
    thread: 'conversation',
    task: 'task',
    transcript: 'video-call',
    video: 'video-call',
    project: 'project',
    job: 'job',
    sheet: 'sheet',
  } as const),
);

export function layoutOf(result: ShownResult): ResultLayout {
  return resultLayouts[layoutKindOf(result)];
}

export function layoutKindOf(result: ShownResult): LayoutKind {
  // Comes before the logical type, or a local file with the type "file" would get the layout of a
  // drive.
  if (isDesktopLocalFileResult(result)) return 'local-file';
  // A missing type is looked up as '', which isn't in the map, and so goes on to the checks below.
  const known = kindsByLogicalType.get(result.logicalType ?? '');
  if (known) return known;
  // Reached only by types that the map doesn't know. A result of type "message" is a conversation,
  // whatever these checks would say.
  if (isEventResult(result)) return 'event';
  // No logical type maps to "email", so this is the one way to that layout. Whatever is left
  // counts as knowledge, and every result gets a layout.
  return isEmailResult(result) ? 'email' : 'knowledge';
}
