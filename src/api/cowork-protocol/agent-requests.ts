import { flag, record, something, text } from '../readers/fields.ts';
import type { RequestId } from './messages.ts';
import { type FieldReader, list, or, wholeRecord } from './whole-record.ts';

export type ApprovalDecision =
  | 'accept'
  | 'acceptForSession'
  | 'decline'
  | 'cancel'
  /** Allows such commands for good. */
  | { acceptWithExecpolicyAmendment: { execpolicy_amendment: unknown[] } };

export interface CommandApprovalParams {
  turnId: string;
  itemId: string;
  /** Null when the agent doesn't tell it: then it can't be allowed either. */
  command: string | null;
  cwd: string | null;
  reason: string | null;
  /** Decisions that the agent would take, or records with one as their only key; empty: all of them. */
  availableDecisions: unknown[];
  proposedExecpolicyAmendment: unknown[];
}

export interface FileChangeApprovalParams {
  turnId: string;
  /** The item that says what would change. */
  itemId: string;
  reason: string | null;
  /** Folder in which the agent wants to write from now on. */
  grantRoot: string | null;
}

export interface RequestedPermissions {
  network?: { enabled: boolean };
  fileSystem?: { read: string[]; write: string[] };
}

export interface PermissionsApprovalParams {
  turnId: string;
  itemId: string;
  reason: string | null;
  permissions: RequestedPermissions;
}

export interface UserInputQuestion {
  id: string;
  question: string;
  /** Empty: the user answers in own words. */
  options: { label: string; description: string | null }[];
  /** Whether own words are welcome beside the options. */
  isOther: boolean;
}

export interface UserInputParams {
  turnId: string;
  itemId: string;
  questions: UserInputQuestion[];
}

/** What an agent waits for. Its answer has the same id, and the result that `AgentRequestResults` says. */
export type AgentRequest = { id: RequestId } & (
  | { method: 'item/commandExecution/requestApproval'; params: CommandApprovalParams }
  | { method: 'item/fileChange/requestApproval'; params: FileChangeApprovalParams }
  | { method: 'item/permissions/requestApproval'; params: PermissionsApprovalParams }
  | { method: 'item/tool/requestUserInput'; params: UserInputParams }
);

export interface AgentRequestResults {
  'item/commandExecution/requestApproval': { decision: ApprovalDecision };
  'item/fileChange/requestApproval': { decision: ApprovalDecision };
  'item/permissions/requestApproval':
    | { permissions: RequestedPermissions; scope: 'session' }
    | { decision: 'decline' };
  /** By the id of the question: the label of the option, or the user's words. */
  'item/tool/requestUserInput': { answers: Record<string, { answers: string[] }> };
}

export type AgentRequestResult = AgentRequestResults[keyof AgentRequestResults];

/** Undefined for requests that this build can't answer. */
export function readAgentRequest(
  id: RequestId,
  method: string,
  params: Record<string, unknown>,
): AgentRequest | undefined {
  switch (method) {
    case 'item/commandExecution/requestApproval':
      return { id, method, params: commandApproval(params) };
    case 'item/fileChange/requestApproval':
      return { id, method, params: fileChangeApproval(params) };
    case 'item/permissions/requestApproval':
      return { id, method, params: permissionsApproval(params) };
    case 'item/tool/requestUserInput':
      return { id, method, params: userInput(params) };
    default:
      return undefined;
  }
}

const string = or(text, '');
const stringOrNull = or(text, null);
const subject = { turnId: string, itemId: string };

const commandApproval = wholeRecord<CommandApprovalParams>({
  ...subject,
  command: stringOrNull,
  cwd: stringOrNull,
  reason: stringOrNull,
  availableDecisions: list(something),
  proposedExecpolicyAmendment: list(something),
});

const fileChangeApproval = wholeRecord<FileChangeApprovalParams>({
  ...subject,
  reason: stringOrNull,
  grantRoot: stringOrNull,
});

const permissions: FieldReader<RequestedPermissions> = (value) => {
  const { network, fileSystem } = record(value) ?? {};
  const files = record(fileSystem);
  return {
    ...(record(network) && { network: { enabled: record(network)?.enabled === true } }),
    ...(files && { fileSystem: { read: list(text)(files.read), write: list(text)(files.write) } }),
  };
};

const permissionsApproval = wholeRecord<PermissionsApprovalParams>({
  ...subject,
  reason: stringOrNull,
  permissions,
});

const userInput = wholeRecord<UserInputParams>({
  ...subject,
  questions: list(
    wholeRecord<UserInputQuestion>({
      id: string,
      question: string,
      options: list(wholeRecord({ label: string, description: stringOrNull })),
      isOther: or(flag, false),
    }),
  ),
});
