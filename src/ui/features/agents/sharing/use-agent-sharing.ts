/*
 * Loads an agent's members and access settings into one query and offers the ways to change them.
 * Every change that is sent runs through one wrapper, which turns a thrown error into undefined
 * and afterwards marks the cached data as out of date. The cache entry is the shared state: the
 * list is read from it, and newer settings are written to it as soon as they are known. The owner
 * is worked out separately and put before the other members.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type {
  AgenticApp,
  AgentSharing,
  AppShareMember,
  SharingChanges,
} from '#services/agentic-apps/contract.ts';
import { isSameShareMember } from '#ui/features/stack-sharing/entry.ts';
import type { ShareMember } from '#ui/features/stacks/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { invalidateAgenticAppQueries } from '../model/agent-queries.ts';
import { addAgentShareMembers } from './add-agent-share-members.ts';

const log = tagged('agent-sharing');

/** Nothing tells of what colleagues change. */
const lookAgainMs = 10_000;

/**
 * Both parts come from one load. If either request fails, the load fails as a whole, so members
 * never stand beside settings that are missing.
 */
interface Loaded {
  members: readonly AppShareMember[];
  sharing: AgentSharing;
}

/** Who may run or change an agent, and how to change that. Changes tell whether the cloud has taken them. */
export function useAgentSharing(app: AgenticApp) {
  const { appId } = app;
  const client = useQueryClient();
  const membersKey = ['agenticAppMembers', appId];
  const loaded = useQuery({
    queryKey: membersKey,
    async queryFn(): Promise<Loaded> {
      const agents = getp('agentic-apps');
      const [members, { sharing }] = await Promise.all([
        agents.listAppShareMembers(appId),
        agents.getApp(appId),
      ]);
      return { members, sharing };
    },
    refetchOnMount: 'always',
    refetchInterval: lookAgainMs,
  });
  // Without loaded data the updater returns undefined, and the cache stays empty instead of
  // getting settings without members.
  const setSharing = (sharing: AgentSharing) =>
    client.setQueryData<Loaded>(membersKey, (last) => last && { ...last, sharing });
  const owner = useOwner(app);
  const isOwner = ({ email }: AppShareMember) => email === owner?.email;
  // Should the list name the owner after all, the entry is dropped here, as the owner is added in
  // front below.
  const others = (loaded.data?.members ?? []).filter((member) => !isOwner(member));

  // Undefined stands for failure, so what is sent must resolve to something else when it succeeds.
  const change = async <Result>(send: () => Promise<Result>): Promise<Result | undefined> => {
    try {
      // The await matters: without it a rejected promise would leave the function past the catch.
      return await send();
    } catch (error) {
      log.errorLocal('The sharing of an agent could not be changed', error);
      return undefined;
    } finally {
      // Runs after failures too, since what the cloud holds is then uncertain. Nothing waits for
      // it, so the caller gets the result without delay.
      void client.invalidateQueries({ queryKey: membersKey });
      void invalidateAgenticAppQueries(client, [appId]);
    }
  };
  /** Each change names the access level: a colleague may have changed it since the dialog was opened. */
  const readAccessLevel = async () => {
    // The fresh settings also go into the cache, so the dialog shows a colleague's change at once.
    // Both callers run this inside the wrapper, so an error here counts as a failed change.
    const { sharing: current } = await getp('agentic-apps').getApp(appId);
    setSharing(current);
    return current.accessLevel;
  };
  const share = async (changes: Partial<SharingChanges>) => {
    const shared = await change(async () => {
      // A level that the caller names wins, and then nothing is read first. Removing somebody
      // names none: if the agent is at team now, the request carries the removal together with
      // team.
      const accessLevel = changes.accessLevel ?? (await readAccessLevel());
      return getp('agentic-apps').shareApp(appId, { ...changes, accessLevel });
    });
    return shared !== undefined;
  };
  return {
    members: owner ? [owner, ...others] : others,
    isLoading: loaded.isLoading,
    isError: loaded.isError,
    retry: () => void loaded.refetch(),
    sharing: loaded.data?.sharing ?? app.sharing,
    /** Tells who was added; undefined after a failure. Lists of addresses also name those who have it already. */
    invite: (invitees: readonly ShareMember[], permission: AgentSharing['permission']) =>
      change(async () => {
        const editors = others.filter((member) => member.permission === 'edit');
        // An invitation to use leaves an editor with edit; everybody else gets the permission that
        // was chosen.
        const isEditor = (invitee: ShareMember) =>
          editors.some(({ email }) => isSameShareMember(invitee, { '.tag': 'user', email }));
        return addAgentShareMembers(appId, invitees, {
          accessLevel: await readAccessLevel(),
          permissionOf: (invitee) => (isEditor(invitee) ? 'edit' : permission),
        });
      }),
    async changePermission(member: AppShareMember, permission: AgentSharing['permission']) {
      const { email, userId } = member;
      // The list may be seconds old, so it is loaded again before anything is sent.
      const { data } = await loaded.refetch();
      // The cloud adds whom it doesn't have, also somebody whom a colleague has just taken out.
      const isThere = data?.members.some((one) => one.email === email);
      // The request names the person by user id, so a member without one can't be changed. False
      // is returned with nothing sent.
      if (userId === undefined || !isThere) return false;
      return share({ membersToAdd: [{ memberKey: { userId }, permission }] });
    },
    remove: ({ email }: AppShareMember) => share({ membersToRemove: [email] }),
    async changeAccess(next: AgentSharing) {
      const isChanged = await share(next);
      // Stored only after success, so the dialog doesn't show an access that was refused.
      if (isChanged) setSharing(next);
      return isChanged;
    },
  };
}

/** The cloud's list leaves the owner out. Undefined while nobody is known. */
function useOwner({ createdBy }: AgenticApp): AppShareMember | undefined {
  const account = useAccount();
  // An empty address counts as missing too, and the signed-in account then stands in as the owner.
  const email = createdBy?.email || account?.email;
  if (!email) return undefined;
  // Decides whose details may fill the gaps. If the creator is somebody else and has no display
  // name, the address itself becomes the name, not the name of the account.
  const isSelf = email === account?.email;
  const photo = isSelf ? account?.profile_photo_url : createdBy?.profilePhotoUrl;
  return {
    email,
    displayName: createdBy?.displayName || (isSelf && account?.name?.display_name) || email,
    ...(photo && { profilePhotoUrl: photo }),
    permission: 'owner',
    isSameTeamAsOwner: true,
  };
}
