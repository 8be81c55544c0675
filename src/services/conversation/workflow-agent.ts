import type { ChatSource } from '#chat-model/chat-source.ts';

/** An agent that the user has built from a few steps of a form. */
export interface WorkflowAgent {
  id: string;
  /** The agent's key in the cloud; absent until it has been saved there. */
  dataId?: string | undefined;
  icon: string;
  theme: string;
  name: string;
  description: string;
  /** Empty for the best model. */
  model: string;
  type: string;
  /** Ids, which `getChatSourcesByIds` resolves. Older agents have the sources themselves. */
  sources: (ChatSource | string)[];
  sourceContents: unknown[];
  allowCustomSources: boolean;
  /** The form as it was filled in. */
  workflow: WorkflowValues;
  createdBy: { display_name: string; profile_photo_url?: string | undefined; email: string };
  /** Milliseconds since the epoch. */
  createdAtMs: number;
  updatedAtMs: number;
  /** "private", or shared with the team. */
  accessType: string;
}

/** The steps of the form by their number, from 0. */
export type WorkflowValues = (Record<string, unknown> | null | undefined)[];
