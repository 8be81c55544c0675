import { createContext, useContext } from 'react';
import type { CoworkAgentStatus } from '#chat-model/cowork/agent-status.ts';
import type { CoworkActivity, CoworkSession } from '#services/cowork-agent/contract.ts';

/** Something in the user's cloud. */
export interface CoworkFileTarget {
  /** Empty for the root, else with "/" first. */
  filePath: string;
  fileName: string;
  isDirectory: boolean;
}

/** The session on the page, and what can be done with it. */
export interface OpenSession {
  session: CoworkSession;
  agentStatus: CoworkAgentStatus;
  /** Another program holds the page: room is short. */
  isEmbedded: boolean;
  /** What users call its folder. */
  folderName: string;
  /** Shows the folder in the user's browser. */
  openFolder: () => void;
  /** This action and the next are there once the session is open. */
  showPermissions?: (() => void) | undefined;
  showSchedules?: (() => void) | undefined;
  /** Shows the earlier versions, or puts them away again. */
  toggleVersionHistory: () => void;
  /** Shows a file beside the chat. */
  openFile: (file: CoworkFileTarget) => void;
  openActivity: (activity: CoworkActivity) => void;
}

/** Undefined at the start of the page, where no session is open. */
export const OpenSessionContext = createContext<OpenSession | undefined>(undefined);

export function useOpenSession(): OpenSession | undefined {
  return useContext(OpenSessionContext);
}
