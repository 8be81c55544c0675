/*
 * Applies one change to the data of a stack and returns the result as a new object, leaving the
 * given one untouched; nothing here saves it. The tag of the update decides the way: some tags
 * change nothing, many just replace one field through a table, and the rest have a case of their
 * own. Two cases reach beyond the data: a share configuration can start a job, and a logo or
 * banner is put into the store, from where readStackImage serves it by its id.
 */
import type {
  StackAgentSchedule,
  StackData,
  StackDataUpdate,
  StackSection,
  StackSuperShare,
} from '#api/records/stack.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { startAutoStackJob } from './auto-stack-jobs.ts';
import { withDefaultSection } from './stack-record.ts';

/** Bytes of an image. */
const largestImage = 8 * 1024 * 1024;

/**
 * Checked on upload only. readStackImage sends the stored type back as it is, so this list also
 * bounds what it can serve.
 */
const imageTypes = ['image/png', 'image/jpeg', 'image/gif', 'image/tiff'];

/** The value of these stands under the tag's name and replaces the field's. */
const plainFields: Readonly<Record<string, keyof StackData>> = {
  name_update: 'name',
  description_update: 'description',
  emoji_update: 'emoji',
  color_index_update: 'color_index',
  custom_color_update: 'custom_color',
  lifecycle_update: 'lifecycle',
  version_update: 'version',
  insights_update: 'insights',
  meta_description_update: 'meta_description',
  generated_description_update: 'generated_description',
  last_agent_run_time_utc_sec_update: 'last_agent_run_time_utc_sec',
  display_section_layout: 'display_section_layout',
};

/** Changes that say nothing that this cloud keeps. */
const withoutEffect = [
  'header_layout_update',
  'last_auto_organized_time_utc_sec_update',
  'access_3p_docs_update',
  'other',
];

/**
 * An update carries one tag and so changes one thing. An unknown tag is refused with status 400,
 * which is why tags to be ignored have to be listed in withoutEffect.
 */
export function applyStackUpdate(
  data: StackData,
  { field: update }: StackDataUpdate,
  context: RequestContext,
): StackData {
  const tag = update?.['.tag'];
  // Returns the very same object, so a caller can get back what it passed in.
  if (!tag || withoutEffect.includes(tag)) return data;
  const field = plainFields[tag];
  if (field) {
    // Only undefined counts as missing; null passes and is stored as the new value.
    checkArgument(update[tag] !== undefined, `${tag} is missing`);
    return { ...data, [field]: tag === 'name_update' ? nameFrom(update[tag]) : update[tag] };
  }
  switch (tag) {
    case 'archive_update':
      // Anything but true, a missing value included, takes the stack out of the archive. Other
      // archive data stays.
      return {
        ...data,
        archive_data: { ...data.archive_data, is_archived: update.is_archived === true },
      };
    case 'section_data_update': {
      checkArgument(Array.isArray(update.sections), 'sections must be a list');
      const sections: StackSection[] = update.sections;
      // The list replaces all earlier sections, so an update has to send those that should remain.
      return { ...data, section_data: { sections: withDefaultSection(sections) } };
    }
    case 'agent_schedule_update': {
      // Picked one by one so that the tag and unknown values of the update do not end up in the
      // schedule.
      const { cron_expression, heartbeat_interval_sec, enabled } = update;
      const schedule = { cron_expression, heartbeat_interval_sec, enabled } as StackAgentSchedule;
      return { ...data, agent_schedule: { ...data.agent_schedule, ...schedule } };
    }
    case 'pending_recipients_update':
      checkArgument(Array.isArray(update.pending_recipients), 'pending_recipients must be a list');
      return { ...data, pending_recipients: update.pending_recipients };
    case 'super_share_config_update': {
      const { job_gid, pending_recipients, sharing_message } = update;
      // Sending the same configuration again does no harm: a job that has already started keeps
      // its start time.
      if (typeof job_gid === 'string') startAutoStackJob(context, job_gid);
      const config = { job_gid, pending_recipients, sharing_message } as StackSuperShare;
      return { ...data, super_share_config: config };
    }
    case 'logo_update':
    case 'banner_update':
      return { ...data, [tag === 'logo_update' ? 'logo' : 'banner']: storeImage(update, context) };
    default:
      throw new CloudError('bad_request', 400, { reason: `A stack has no field for "${tag}"` });
  }
}

/**
 * "  Atlas " becomes "Atlas". A name of nothing but blanks is refused, as is a value that is not a
 * string.
 */
function nameFrom(value: unknown): string {
  checkArgument(typeof value === 'string' && value.trim(), 'A stack needs a name');
  return value.trim();
}

/** Undefined when the update takes the image away. */
function storeImage(
  { update_type, content_base64, content_type }: Record<string, unknown>,
  { store, origin }: RequestContext,
): StackData['logo'] {
  // Any update_type that is not empty means removal, and the content is then not looked at.
  if (update_type) return undefined;
  checkArgument(typeof content_base64 === 'string', 'content_base64 is missing');
  if (!imageTypes.includes(String(content_type))) throw new CloudError('invalid_argument');
  // Reckons the decoded size from the length of the text without decoding it. The limit of
  // 8,388,608 bytes is itself allowed and takes 11,184,812 characters of base64.
  if (Buffer.byteLength(content_base64, 'base64') > largestImage) {
    throw new CloudError('too_large', 429);
  }
  // Every upload gets a new id and thereby a new address. That is what lets readStackImage have
  // browsers keep an image for 31,536,000 seconds, or 365 days: what an address shows does not
  // change.
  const id = crypto.randomUUID();
  store.records('stack-image').put(id, { type: content_type, base64: content_base64 });
  return { active_since_ms: Date.now(), url: `${origin}/stack-images/${id}` };
}

/** The image whose address ends with the id. */
export function readStackImage({ store }: RequestContext, id: string): Response {
  const image = store.records<{ type: string; base64: string }>('stack-image').get(id)?.value;
  if (!image) throw new CloudError('not_found', 404);
  return new Response(Buffer.from(image.base64, 'base64'), {
    headers: { 'content-type': image.type, 'cache-control': 'private, max-age=31536000' },
  });
}
