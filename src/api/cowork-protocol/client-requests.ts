import type { TextInput } from './items.ts';
import type { AgentTurn } from './notifications.ts';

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
