import type { RequestContext } from '../../request-context.ts';
import type { AgentWords } from '../agent-words.ts';
import type { CoworkSession } from '../sessions.ts';
import type { Step } from '../steps.ts';

/** Something that changes the folder. */
export interface Task {
  /** Named as the steps of a plan. */
  parts: { name: string; steps: Step[] }[];
  /** What the agent says when all of it is done. */
  answer: string;
  /** There is nothing that a plan could propose. */
  isRefused?: boolean;
}

export interface Wish {
  /** The wish in English, as far as we understand it. */
  text: string;
  ownWords: string;
  /** The file that the user was looking at. */
  file?: string | undefined;
  session: CoworkSession;
  context: RequestContext;
  words: AgentWords;
}

/** Undefined when the wish is for something else. */
export type TaskMaker = (wish: Wish) => Task | undefined;
