import type { TextInput } from '#api/cowork-protocol/items.ts';
import type { RequestId } from '#api/cowork-protocol/messages.ts';
import type { AgentTurn } from '#api/cowork-protocol/notifications.ts';
import { CloudFiles } from '../files/cloud-files.ts';
import { authorOf } from '../files/file-history.ts';
import type { RequestContext } from '../request-context.ts';
import type { Agents } from './agents.ts';
import { planTurn } from './plan-turn.ts';
import { type CoworkSession, Sessions } from './sessions.ts';
import type { TaskDesk } from './task-desk.ts';

export interface Prompt {
  text: string;
  /** With "plan", the agent only says what it would do. */
  mode?: string;
  /** Id of the client's request, when one asks for it. */
  requestId?: RequestId;
  /** Works without pauses, as if it had been done some time ago. */
  hurries?: boolean;
}

/** Begins a turn. The agent must not be at work. */
export function promptSession(
  agents: Agents,
  session: CoworkSession,
  { text, mode = 'default', ...details }: Prompt,
  context: RequestContext,
): AgentTurn {
  const input: TextInput[] = [{ type: 'text', text, text_elements: [] }];
  const steps = planTurn(text, mode, session, context);
  return agents.start(session, { input, steps, ...details }, context);
}

export function createTaskDesk(agents: Agents): TaskDesk {
  return {
    begin({ title, text, folder }, context) {
      const { store, user } = context;
      const place = folder ?? createFolder(context);
      const session = new Sessions(store, user.accountId).create(place, { title });
      const { id: turnId } = promptSession(agents, session, { text }, context);
      return { sessionId: session.session_id, turnId, folder: place };
    },
    prompt(sessionId, text, context) {
      agents.whenIdle(sessionId, text, () => {
        const session = new Sessions(context.store, context.user.accountId).find(sessionId);
        if (session) promptSession(agents, session, { text }, context);
      });
    },
  };
}

/** Named as clients name those that they make for a session. */
function createFolder({ store, user }: RequestContext): string {
  const time = new Date().toISOString().slice(0, 19).replace(/[T:]/g, '-');
  const by = authorOf(user);
  return new CloudFiles(store).createFolder(`/Cowork/temp_${time}`, by, true).path_display;
}
