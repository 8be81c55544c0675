import type { RequestContext } from '../request-context.ts';
import type { Store } from '../store/store.ts';

export interface GivenTask {
  title: string;
  text: string;
  /** Path of the folder to work in. Without one, the agent gets a folder of its own. */
  folder?: string;
}

/** What other parts of a cloud may want of its agents. They work in the name of the context's user. */
export interface TaskDesk {
  /** Begins at once, in a new session. */
  begin(task: GivenTask, context: RequestContext): StartedTask;
  /** As soon as the session has nothing else to do. Nothing happens when it is gone. */
  prompt(sessionId: string, text: string, context: RequestContext): void;
}

export interface StartedTask {
  sessionId: string;
  turnId: string;
  folder: string;
}

const desks = new WeakMap<Store, TaskDesk>();

/** Agents ask the assistant, and it hands work to them: neither module can import the other. */
export function openTaskDesk(store: Store, desk: TaskDesk): void {
  desks.set(store, desk);
}

export function taskDeskOf({ store }: RequestContext): TaskDesk {
  const desk = desks.get(store);
  if (!desk) throw new Error('This cloud has no agents');
  return desk;
}
