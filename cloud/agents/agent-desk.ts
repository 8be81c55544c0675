/*
 * Decides what one user may do with agents, and keeps agents, versions, building conversations and
 * runs in the store. The role is worked out from the agent's owner, members and access at each
 * call, so changed sharing counts at once. Runs are kept under the user's account, the other
 * records for all users together. The methods that write check no role, so callers open the agent
 * or version first with the role they need.
 */
import { randomUUID } from 'node:crypto';
import type { AgenticAppRecord } from '#api/records/agent.ts';
import { CloudError } from '../cloud-error.ts';
import type { RequestContext } from '../request-context.ts';
import { findPersonById } from '../workspace/people.ts';
import {
  type AgentRoleName,
  type BuildMessages,
  type StoredAgent,
  type StoredRun,
  type StoredVersion,
  toAgentRecord,
} from './agent-record.ts';

/** The agents that the user may run or change. */
export class AgentDesk {
  readonly #context: Pick<RequestContext, 'store' | 'user'>;

  constructor(context: Pick<RequestContext, 'store' | 'user'>) {
    this.#context = context;
  }

  /** The agents that changed last come first. */
  list(scope: 'own' | 'shared' | 'company'): StoredAgent[] {
    // Nothing sorts by updatedMs here: the reversal relies on the store listing the records
    // changed last at the end.
    return this.#agents
      .list()
      .map(({ value }) => value)
      .filter((agent) => this.#scopeOf(agent) === scope)
      .reverse();
  }

  create(looks: Pick<StoredAgent, 'title' | 'summary' | 'icon' | 'colorIndex'>): StoredAgent {
    const nowMs = Date.now();
    return this.save({
      ...looks,
      id: randomUUID(),
      owner: this.#context.user.accountId,
      createdMs: nowMs,
      updatedMs: nowMs,
      attachments: [],
      access: 'invited',
      accessRole: 'viewer',
      members: [],
    });
  }

  save(agent: StoredAgent): StoredAgent {
    return this.#agents.put(agent.id, agent).value;
  }

  find(id: string): StoredAgent | undefined {
    const agent = this.#agents.get(id)?.value;
    // An agent in which the user has no role looks like a missing one, so open answers 404 and
    // doesn't reveal that it exists.
    return agent && this.roleIn(agent) ? agent : undefined;
  }

  /** Also for others than the user. */
  exists(id: string): boolean {
    return this.#agents.get(id) !== undefined;
  }

  open(id: string, needed: AgentRoleName): StoredAgent {
    const agent = this.find(id);
    if (!agent) throw new CloudError('app_not_found', 404);
    // The position is the rank: an editor (1) passes when a viewer (0) is needed, but gets 403
    // when an owner (2) is.
    const roles: AgentRoleName[] = ['viewer', 'editor', 'owner'];
    const role = this.roleIn(agent) ?? 'viewer';
    if (roles.indexOf(role) < roles.indexOf(needed)) throw new CloudError('no_permission', 403);
    return agent;
  }

  /** What the user may do with the agent. A draft is run only by those who may change it. */
  roleIn(agent: StoredAgent): AgentRoleName | undefined {
    const { accountId, email } = this.#context.user;
    if (agent.owner === accountId) return 'owner';
    // The strongest role wins: a member invited as viewer is an editor if the whole team has
    // access as editors. With viewer roles alone, an agent without a published version gives
    // undefined, so it can't even be found.
    const roles = agent.members.filter((member) => member.email === email).map(({ role }) => role);
    if (agent.access === 'team') roles.push(agent.accessRole);
    if (roles.includes('editor')) return 'editor';
    return roles.length > 0 && agent.publishedVersion ? 'viewer' : undefined;
  }

  describe(agent: StoredAgent): AgenticAppRecord {
    const owner = findPersonById(agent.owner);
    const creator = owner && { display_name: owner.name, email: owner.email };
    return toAgentRecord(agent, this.roleIn(agent) ?? 'viewer', creator);
  }

  /** The published versions of an agent, the newest first. */
  versions({ id }: StoredAgent): StoredVersion[] {
    return this.#versions
      .list()
      .map(({ value }) => value)
      .filter(({ agentId }) => agentId === id)
      .sort((one, other) => other.number - one.number);
  }

  openVersion(id: string, needed: AgentRoleName): StoredVersion {
    const version = this.#versions.get(id)?.value;
    const agent = version && this.find(version.agentId);
    if (!agent) throw new CloudError('version_not_found', 404);
    // The published version asks for the needed role, any other for an editor. A viewer may thus
    // open version 2 while it is published, and gets 403 for it once version 3 is.
    this.open(agent.id, agent.publishedVersion === id ? needed : 'editor');
    return version;
  }

  addVersion(
    agent: StoredAgent,
    { instructions, wish }: Pick<StoredVersion, 'instructions' | 'wish'>,
  ): StoredVersion {
    // The versions come newest first, so the first has the highest number: after 3 comes 4, and
    // without any the count starts at 1.
    const number = (this.versions(agent)[0]?.number ?? 0) + 1;
    const nowMs = Date.now();
    const version = {
      id: randomUUID(),
      agentId: agent.id,
      number,
      createdMs: nowMs,
      instructions,
      wish,
    };
    this.#versions.put(version.id, version);
    // The whole agent is written as it was passed, so it must be freshly read, or changes saved
    // meanwhile are lost.
    this.save({ ...agent, latestVersion: version.id, updatedMs: nowMs });
    return version;
  }

  buildMessages({ id }: StoredAgent): BuildMessages {
    return this.#buildChats.get(id)?.value ?? [];
  }

  saveBuildMessages({ id }: StoredAgent, messages: BuildMessages): void {
    this.#buildChats.put(id, messages);
  }

  delete(agent: StoredAgent): void {
    // Runs aren't touched, since they belong to the accounts of those who started them.
    for (const { id } of this.versions(agent)) this.#versions.delete(id);
    this.#buildChats.delete(agent.id);
    this.#agents.delete(agent.id);
  }

  /** The user's own, the newest one first. */
  runs(): StoredRun[] {
    return this.#runs
      .list()
      .map(({ value }) => value)
      .sort((one, other) => other.startedMs - one.startedMs);
  }

  findRun(id: string): StoredRun | undefined {
    return this.#runs.get(id)?.value;
  }

  saveRun(run: StoredRun): StoredRun {
    return this.#runs.put(run.id, run).value;
  }

  deleteRun(id: string): void {
    this.#runs.delete(id);
  }

  #scopeOf(agent: StoredAgent): 'own' | 'shared' | 'company' | undefined {
    const role = this.roleIn(agent);
    if (role === 'owner') return 'own';
    // Somebody invited by email counts the agent as shared even if the whole team has access too.
    const isInvited = agent.members.some(({ email }) => email === this.#context.user.email);
    return role && (isInvited ? 'shared' : 'company');
  }

  get #agents() {
    return this.#context.store.records<StoredAgent>('built-agent');
  }

  get #versions() {
    return this.#context.store.records<StoredVersion>('agent-version');
  }

  get #buildChats() {
    return this.#context.store.records<BuildMessages>('agent-build-chat');
  }

  /**
   * An id of somebody else's run finds nothing, because only the user's own records are searched.
   */
  get #runs() {
    const { store, user } = this.#context;
    return store.records<StoredRun>('agent-run', user.accountId);
  }
}
