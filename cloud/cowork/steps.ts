import type { UserInputQuestion } from '#api/cowork-protocol/agent-requests.ts';
import type { AgentItem } from '#api/cowork-protocol/items.ts';

/**
 * Whether the user has to allow something first. "hidden" requests have characters that nobody sees;
 * "blank" ones don't tell what it is about.
 */
export type Consent = 'asked' | 'hidden' | 'blank';

export interface KnownFile {
  /** Revision of the file as the agent knows it. Absent when there was none. */
  knownRev?: string | undefined;
}

/** One thing that an agent does. Kept as it is, so that a turn goes on after a restart of the cloud. */
export type Step =
  | { does: 'think'; text: string }
  /** Shows what is in the folder. */
  | { does: 'list'; folder: string; consent?: Consent }
  | { does: 'read'; path: string }
  | { does: 'run'; command: string; output: string; exitCode: number }
  | ({ does: 'write'; path: string; contents: string; consent?: Consent } & KnownFile)
  | { does: 'move'; from: string; to: string; consent?: Consent | undefined }
  | ({ does: 'delete'; path: string; consent?: Consent | undefined } & KnownFile)
  /** Fails when the user doesn't let the agent search. */
  | { does: 'search'; query: string }
  /** Ends the turn with a plan that waits for the user's consent. */
  | {
      does: 'propose';
      wish: string;
      file?: string | undefined;
      /** Revisions of the files that are to be deleted. */
      deletions?: string[];
      text: string;
    }
  /** The first `done` steps are ticked off, and the agent is at the next one. */
  | { does: 'tick'; steps: string[]; done: number; explanation?: string }
  | { does: 'say'; text: string }
  /** "{answers}" in later steps stands for what the user says. */
  | { does: 'ask'; questions: UserInputQuestion[] }
  | { does: 'askForAccess'; folder: string; consent: Consent }
  | { does: 'show'; items: ItemFields[] }
  | { does: 'showMany'; count: number }
  | { does: 'fail'; message: string }
  /** The session stops without a word of the agent. */
  | { does: 'break'; event: 'over_quota' | 'shutdown' }
  | { does: 'restore'; timeUs: number };

type WithoutId<Item> = Item extends unknown ? Omit<Item, 'id'> : never;
export type ItemFields = WithoutId<AgentItem>;

/** What an agent has to do, and how far it is. A session has one at most. */
export interface Job {
  sessionId: string;
  accountId: string;
  /** The address of the cloud when the job was given, for links in what it writes. */
  origin: string;
  /** Absent while the folder is restored, which is no turn. */
  turnId?: string;
  steps: Step[];
  position: number;
  /** Without pauses, as if it had been done some time ago. */
  hurries?: boolean;
  /** The question to the user that the agent waits for, and their answer once it is there. */
  request?: { id: number; result?: unknown };
  answers?: string;
  /** Names of what was to be moved or deleted and had gone meanwhile. */
  missing?: string[];
}
