/*
 * Lists who an app is shared with and changes that sharing through the cloud's API. Entries from
 * the cloud become members with a permission of use or edit, and the same two permissions go back
 * as viewer and editor roles. Both directions leave out optional fields that have no value.
 */
import type { AgentShareEntry } from '#api/records/agent.ts';
import { getp } from '#mesh/services.ts';
import { AgenticAppRoleSchema } from '#schemas/agentic-apps.ts';
import { enumFromTaggedJson } from '#schemas/tagged-json.ts';
import { toAgenticApp, toPermission } from './app-records.ts';
import type { AgenticApp, AgentMember, AppShareMember, SharingChanges } from './contract.ts';

const roles = { use: { '.tag': 'viewer' }, edit: { '.tag': 'editor' } } as const;

export async function listAppShareMembers(appId: string): Promise<AppShareMember[]> {
  const { members = [] } = await getp('hvk-api').callApiV2(
    'contextEngineAgenticAppsListAppShareMembers',
    { app_id: appId },
  );
  // An entry that gives undefined becomes an empty list, which flatMap drops.
  return members.flatMap((entry) => toAppShareMember(entry) ?? []);
}

/** Undefined for groups, and for whom the agent can't be used by. */
export function toAppShareMember({ role, subject }: AgentShareEntry): AppShareMember | undefined {
  const permission = toPermission(enumFromTaggedJson(AgenticAppRoleSchema, role));
  const who = subject?.subject;
  if (!permission || !who) return undefined;
  // Such an invitation has only an address, which serves as the name too.
  if (who['.tag'] === 'unclaimed_email') {
    const { unclaimed_email: email } = who;
    return email ? { email, displayName: email, permission, isSameTeamAsOwner: true } : undefined;
  }
  // An entry without an address is dropped, whatever its name or id.
  if (who['.tag'] !== 'user' || !who.email) return undefined;
  const { email, display_name, user_id: userId, profile_photo_url: profilePhotoUrl } = who;
  // A user id of 0 is left out, as only positive ones count.
  return {
    email,
    displayName: display_name || email,
    ...(userId && userId > 0 && { userId }),
    ...(profilePhotoUrl && { profilePhotoUrl }),
    permission,
    isSameTeamAsOwner: true,
  };
}

export async function shareApp(appId: string, changes: SharingChanges): Promise<AgenticApp> {
  const { accessLevel, permission, membersToAdd, membersToRemove } = changes;
  // Empty member lists aren't sent at all. The last two fields are compared with undefined
  // instead, so that a false for notifications and an empty message still go out.
  const { app } = await getp('hvk-api').callApiV2('contextEngineAgenticAppsShareApp', {
    app_id: appId,
    access_level: { '.tag': accessLevel },
    ...(permission && { access_role: roles[permission] }),
    ...(membersToAdd?.length && {
      members_to_add: membersToAdd.map((member) => ({
        ...toMemberKey(member.memberKey),
        role: roles[member.permission],
      })),
    }),
    ...(membersToRemove?.length && { members_to_remove: membersToRemove }),
    ...(changes.sendNotifications !== undefined && {
      send_notifications: changes.sendNotifications,
    }),
    ...(changes.message !== undefined && { message: changes.message }),
  });
  if (!app) throw new Error('ShareApp response missing app');
  return toAgenticApp(app);
}

/**
 * The key that is present decides: a userId wins over an account id.
 */
function toMemberKey(member: AgentMember) {
  return 'userId' in member ? { user_id: member.userId } : { hvk_account_id: member.hvkAccountId };
}
