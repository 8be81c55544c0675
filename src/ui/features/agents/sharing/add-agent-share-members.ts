import { getp } from '#mesh/services.ts';
import type { AgentMember, AgentSharing } from '#services/agentic-apps/contract.ts';
import type { ShareMember } from '#ui/features/stacks/entry.ts';
import { searchSharingTargets } from '#ui/features/stacks/entry.ts';

export interface AddedMembers {
  added: ShareMember[];
  /** Without an account at the company: nobody was asked to add them. */
  denied: ShareMember[];
}

interface Invitation extends Pick<AgentSharing, 'accessLevel'> {
  permissionOf: (invitee: ShareMember) => AgentSharing['permission'];
}

/** Lets people use or change an agent, and writes to them. Fails when the cloud refuses. */
export async function addAgentShareMembers(
  appId: string,
  invitees: readonly ShareMember[],
  { accessLevel, permissionOf }: Invitation,
): Promise<AddedMembers> {
  const found = await Promise.all(
    invitees.map(async (invitee) => ({ invitee, memberKey: await findAccount(invitee) })),
  );
  const membersToAdd = found.flatMap(({ invitee, memberKey }) =>
    memberKey ? [{ memberKey, permission: permissionOf(invitee) }] : [],
  );
  if (membersToAdd.length > 0) {
    await getp('agentic-apps').shareApp(appId, {
      accessLevel,
      membersToAdd,
      sendNotifications: true,
      message: '',
    });
  }
  return {
    added: found.filter(({ memberKey }) => memberKey).map(({ invitee }) => invitee),
    denied: found.filter(({ memberKey }) => !memberKey).map(({ invitee }) => invitee),
  };
}

/** Agents are shared with single people; of addresses that were typed, the cloud knows whose they are. */
async function findAccount(invitee: ShareMember): Promise<AgentMember | undefined> {
  if (invitee['.tag'] === 'group') return undefined;
  const known = accountOf(invitee);
  if (known) return known;
  const email = invitee.email.toLowerCase();
  const targets = await searchSharingTargets(email, 10, false);
  return accountOf(
    targets.find((target) => target['.tag'] === 'user' && target.email.toLowerCase() === email),
  );
}

function accountOf(person: ShareMember | undefined): AgentMember | undefined {
  if (person?.['.tag'] !== 'user') return undefined;
  const { userId, hvkAccountId } = person;
  if (userId !== undefined) return { userId };
  return hvkAccountId ? { hvkAccountId } : undefined;
}
