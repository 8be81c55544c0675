import { number, type Reader, record, text } from '../readers/fields.ts';
import type { TextInput } from './items.ts';
import { type AgentTurn, readTurn } from './notifications.ts';
import { list, or, wholeRecord } from './whole-record.ts';

/** "plan" lets the agent propose what it would do; with "default" it does it. */
export type CoworkMode = 'plan' | 'default';

/** How the agent is to work from this turn on. */
export interface CollaborationMode {
  mode: CoworkMode;
  /** Without a model, the cloud chooses. */
  settings: { model: string | null };
}

/** What a client asks of the agent, and what it gets. `threadId` is always empty: a session has one. */
export interface ClientRequests {
  'turn/start': {
    params: {
      threadId: '';
      input: TextInput[];
      collaborationMode: CollaborationMode | null;
      approvalPolicy: string | null;
      /** The folder that the agent works in. */
      cwd: string | null;
      model: string | null;
      sandboxPolicy: unknown;
      effort: null;
      outputSchema: null;
      personality: null;
      summary: null;
    };
    result: { turn: AgentTurn };
  };
  'turn/interrupt': { params: { threadId: ''; turnId: string }; result: Record<string, never> };
  'skills/list': {
    params: { cwds: string[]; forceReload: boolean };
    result: { data: FolderSkills[] };
  };
  fuzzyFileSearch: {
    params: { query: string; roots: string[]; cancellationToken: null };
    result: { files: FoundFile[] };
  };
}

/** What the agent knows how to do in a folder. */
export interface FolderSkills {
  cwd: string;
  skills: { name: string; description: string; path: string }[];
}

export interface FoundFile {
  root: string;
  /** Below the root. */
  path: string;
  file_name: string;
  score: number;
}

/** Undefined for answers that make no sense. */
export const resultReaders: {
  readonly [Method in keyof ClientRequests]: Reader<ClientRequests[Method]['result']>;
} = {
  'turn/start': (result) => {
    const turn = readTurn(record(result)?.turn);
    return turn && { turn };
  },
  'turn/interrupt': () => ({}),
  'skills/list': wholeRecord({
    data: list(
      wholeRecord<FolderSkills>({
        cwd: or(text, ''),
        skills: list(
          wholeRecord({ name: or(text, ''), description: or(text, ''), path: or(text, '') }),
        ),
      }),
    ),
  }),
  fuzzyFileSearch: wholeRecord({
    files: list(
      wholeRecord<FoundFile>({
        root: or(text, ''),
        path: or(text, ''),
        file_name: or(text, ''),
        score: or(number, 0),
      }),
    ),
  }),
};
