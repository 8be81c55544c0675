/*
 * Shows with whom an agent is shared, and changes that. Both calls open the agent through the
 * desk, as "viewer" to look and as "editor" to change. An agent keeps its members by e-mail
 * address, while those to add arrive as ids of accounts, so `emailOf` translates them first. Mails
 * go out after the agent has been saved.
 */
import type { AgentMemberKey } from '#api/records/agent.ts';
import type { Accounts } from '../accounts.ts';
import { CloudError, checkArgument } from '../cloud-error.ts';
import type { RouteHandlers } from '../cloud-part.ts';
import { sendMail } from '../routes/mailbox.ts';
import { fullNameOf } from '../sample-team.ts';
import { findPersonById, people } from '../workspace/people.ts';
import { AgentDesk } from './agent-desk.ts';

/** Who may run or change an agent besides its owner. */
export const agentSharingRoutes: RouteHandlers = {
  contextEngineAgenticAppsListAppShareMembers({ app_id }, context) {
    const { members } = new AgentDesk(context).open(app_id, 'viewer');
    return {
      members: members.map(({ email, role }) => {
        // An address that belongs to nobody in the workspace is listed as unclaimed. A known
        // person gets a `user_id` only if there is an account for the address.
        const person = people.find((candidate) => candidate.email === email);
        const user = context.accounts.findByEmail(email);
        return {
          role: { '.tag': role },
          subject: {
            subject: person
              ? {
                  '.tag': 'user',
                  email,
                  display_name: person.name,
                  ...(user && { user_id: Number(user.uid) }),
                }
              : { '.tag': 'unclaimed_email', unclaimed_email: email },
          },
        };
      }),
    };
  },

  contextEngineAgenticAppsShareApp(argument, context) {
    const { app_id, access_level, access_role, members_to_add = [], message } = argument;
    const access = access_level?.['.tag'];
    checkArgument(access === 'team' || access === 'invited', 'access_level must be known');
    const desk = new AgentDesk(context);
    const agent = desk.open(app_id, 'editor');
    // An agent without a published version can't be shared, not even by its editors.
    if (!agent.publishedVersion) throw new CloudError('app_not_published');
    const removed = new Set(argument.members_to_remove);
    // Keyed by address, so adding a member again replaces the role instead of listing the person
    // twice. Removing comes before adding: whoever is in both lists stays, with the new role.
    const members = new Map(
      agent.members.filter(({ email }) => !removed.has(email)).map((it) => [it.email, it]),
    );
    for (const { role, ...key } of members_to_add) {
      // An unknown id throws here, before anything is saved, so one wrong key leaves the whole
      // agent as it was.
      const email = emailOf(key, context.accounts);
      members.set(email, { email, role: role['.tag'] === 'editor' ? 'editor' : 'viewer' });
    }
    // `access` is replaced with every call, but `accessRole` keeps its value when none is sent.
    const changed = desk.save({
      ...agent,
      access,
      members: [...members.values()],
      ...(access_role && { accessRole: access_role['.tag'] === 'editor' ? 'editor' : 'viewer' }),
    });
    if (argument.send_notifications && members_to_add.length > 0) {
      const invitation = { agent: app_id, members: members_to_add, message };
      context.store.records('agent-invitation', context.user.accountId).append([invitation]);
      // Goes through those named in this call, so a member whose role is merely set anew gets a
      // mail too.
      for (const key of members_to_add) {
        sendMail(context, {
          to: emailOf(key, context.accounts),
          subject: `${fullNameOf(context.user)} shares the agent “${agent.title}” with you`,
          text: message || 'It is among your agents now.',
          link: { address: `${context.origin}/agents/${app_id}/run`, label: 'Open the agent' },
        });
      }
    }
    return { app: desk.describe(changed) };
  },
};

function emailOf(key: AgentMemberKey, accounts: Accounts): string {
  // Accounts hold their `uid` in another form than the key does, so it is made a number to
  // compare, as in the list of members above.
  const person =
    'user_id' in key
      ? accounts.users.find(({ uid }) => Number(uid) === key.user_id)
      : findPersonById(key.hvk_account_id);
  if (!person) throw new CloudError('unknown_account');
  return person.email;
}
