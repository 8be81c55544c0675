/*
 * Works out a stack's data after a list of updates, for showing it without waiting for the cloud.
 * Each update is turned into a partial record that is laid over a copy, in list order, so a later
 * update of the same field wins. Whether a change may be shown at once is decided separately, by
 * its tag alone.
 */
import type { Stack, StackData, StackDataUpdate } from '#api/records/stack.ts';
import { requireValue } from '#runtime/present-values.ts';

/**
 * What a stack's own data becomes with these changes, as far as one can tell without the cloud: it
 * alone makes images and applies what it added since.
 */
export function withStackDataUpdates(
  data: StackData,
  updates: readonly StackDataUpdate[],
): StackData {
  const result = { ...data };
  // `changeOf` gets the result so far, not the original data, because archive and schedule changes
  // build on what earlier updates in the list left.
  for (const { field } of updates) Object.assign(result, field && changeOf(field, result));
  return result;
}

/** Whether a list or a header can show the change before the cloud has answered. */
export function isShownAtOnce({ field }: StackDataUpdate): boolean {
  return shownAtOnce.has(field?.['.tag']);
}

/**
 * Narrower than what `changeOf` applies: "section_data_update", for one, is applied but not
 * listed, so it isn't shown at once.
 */
const shownAtOnce = new Set([
  'name_update',
  'description_update',
  'emoji_update',
  'color_index_update',
  'custom_color_update',
  'archive_update',
  'lifecycle_update',
]);

function changeOf(field: StackDataUpdate['field'], data: StackData): Partial<StackData> {
  switch (field['.tag']) {
    case 'name_update':
      return { name: String(requireValue(field.name_update, 'name_update')).trim() };
    case 'description_update':
    case 'emoji_update':
    case 'color_index_update':
    case 'version_update':
    case 'insights_update':
    case 'custom_color_update':
    case 'lifecycle_update':
    case 'meta_description_update':
    case 'generated_description_update':
    case 'last_agent_run_time_utc_sec_update':
      // A tag fits here only if its value lies under the tag's own name and the data's field is
      // that name without "_update": "color_index_update" sets `color_index`.
      return { [field['.tag'].replace(/_update$/, '')]: field[field['.tag']] };
    case 'pending_recipients_update':
      return pick(field, 'pending_recipients');
    case 'display_section_layout':
      return pick(field, 'display_section_layout');
    case 'section_data_update':
      // Replaces the whole list: a section that the update doesn't carry is gone afterwards.
      return { section_data: pick(field, 'sections') };
    case 'archive_update':
      return { archive_data: { ...data.archive_data, ...pick(field, 'is_archived') } };
    case 'agent_schedule_update': {
      const schedule = pick(field, 'cron_expression', 'heartbeat_interval_sec', 'enabled');
      return { agent_schedule: { ...data.agent_schedule, ...schedule } };
    }
    case 'super_share_config_update':
      return {
        super_share_config: pick(field, 'job_gid', 'pending_recipients', 'sharing_message'),
      };
    default:
      // A tag without a case leaves the data as it was.
      return {};
  }
}

function pick<Name extends string>(
  field: StackDataUpdate['field'],
  ...names: Name[]
): Record<Name, never> {
  // `never` fits a field of any type, so callers can put the picked values into `StackData`
  // without casts of their own.
  return Object.fromEntries(names.map((name) => [name, field[name]])) as Record<Name, never>;
}

/** A stack with changed data. */
export function withStackData(stack: Stack, updates: readonly StackDataUpdate[]): Stack {
  return { ...stack, stack_data: withStackDataUpdates(stack.stack_data ?? {}, updates) };
}
