import type { UserConversation } from '#api/records/conversation.ts';
import type { ShareSettings } from './conversation.ts';

const audiences = ['public', 'team_only', 'acl_only', 'none'] as const;

/** Undefined when the cloud says nothing about a link. */
export function toShareSettings(
  record: UserConversation['share_settings'],
): ShareSettings | undefined {
  if (!record) return undefined;
  const { audience, sharing_token: token } = record;
  const tag = typeof audience === 'object' && audience && '.tag' in audience && audience['.tag'];
  return {
    // One that isn't known here may be anybody, and users must find such a link to end it.
    audience: audience == null ? undefined : (audiences.find((known) => known === tag) ?? 'public'),
    sharingToken: typeof token === 'string' ? token : undefined,
  };
}
