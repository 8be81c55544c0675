import type { Stack, StackListItem } from '#api/records/stack.ts';
import { stackWebAddress } from '#ui/features/stack-sharing/entry.ts';

/** A row of the cloud's list as a stack. It knows less than one that was opened. */
export function adaptStackListItem(row: StackListItem): Stack {
  const { stack_id: id, title: name = '', emoji, logo_url, header_appearance } = row;
  if (!id) throw new Error('StackListItem missing stack_id — cannot adapt');
  const { sharing_type, permission, user_data, item_count, link_access_level } = row;
  const banner = header_appearance?.background_url;
  const modifiedMs = row.last_modified_time_utc_ms ?? 0;
  return {
    sharing_id: id,
    ...(sharing_type?.['.tag'] === 'tamsel' && { namespace_id: id }),
    ...(sharing_type && { sharing_type }),
    ...(permission && { permission }),
    ...(user_data && { user_data }),
    sharing_data: {
      shared_link: {
        url: stackWebAddress({ sharing_id: id }),
        ...(link_access_level && { access_level: link_access_level }),
      },
    },
    stack_data: {
      name,
      ...(emoji && { emoji }),
      ...(logo_url && { logo: { active_since_ms: 1, url: logo_url } }),
      ...(banner && { banner: { active_since_ms: 1, url: banner } }),
    },
    ...(header_appearance && { header_appearance }),
    ...(item_count !== undefined && { item_count: { count: item_count } }),
    last_modified_time_utc_sec: Math.floor(modifiedMs / 1000),
    max_hlc_micros: modifiedMs * 1000,
  };
}

/**
 * Adds what only this device knows of the user's own stack: where it is stored, its colour, its state.
 * What the list says is newer.
 */
export function withOwnRecord(row: Stack, own: Stack | undefined): Stack {
  if (!own) return row;
  return {
    ...own,
    ...row,
    stack_data: { ...own.stack_data, ...row.stack_data },
    user_data: { ...own.user_data, ...row.user_data },
    sharing_data: {
      ...own.sharing_data,
      shared_link: { ...row.sharing_data?.shared_link, ...own.sharing_data?.shared_link },
    },
  };
}
