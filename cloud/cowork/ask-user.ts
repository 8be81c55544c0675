import type { UserInputQuestion } from '#api/cowork-protocol/agent-requests.ts';
import type { AgentItem } from '#api/cowork-protocol/items.ts';
import { record } from '#api/readers/fields.ts';
import { sayTo } from '../assistant/languages/translate.ts';
import type { Consent } from './steps.ts';
import { TurnEnd, type TurnWork } from './turn-work.ts';

interface Asked {
  item: AgentItem;
  consent: Consent;
  command?: string;
  cwd?: string;
  /** Why the agent wants to do it. */
  reason?: string;
}

/** Why the user should look twice. */
export const changeReason = 'This changes what others read.';

/** Kind of the records of the words with which commands begin that a user has allowed for good. */
const alwaysAllowed = 'cowork-allowed-commands';

/** Whether the user lets the agent do it, now or since an earlier time. */
export async function askFor(
  kind: 'command' | 'file',
  { item, consent, command = '', cwd = '', reason = 'I want to see what is there.' }: Asked,
  work: TurnWork,
): Promise<boolean> {
  const { turnId, session, context } = work;
  const always = context.store.records<string[]>(alwaysAllowed, context.user.accountId);
  // For the session, the user allows exactly what they see.
  const what = JSON.stringify([kind, command || changesIn(item)]);
  if (session.allowed.includes(what)) return true;
  if (always.list().some(({ value: rule }) => isWithinRule(command, rule))) return true;
  const isBlank = consent === 'blank';
  const subject = { turnId, itemId: isBlank ? '' : item.id };
  const amendment = command.split(' ').slice(0, 1);
  const result = await work.ask(
    kind === 'file'
      ? {
          method: 'item/fileChange/requestApproval',
          params: { ...subject, reason: sayTo(context.user, changeReason), grantRoot: null },
        }
      : {
          method: 'item/commandExecution/requestApproval',
          params: {
            ...subject,
            command: isBlank ? null : consent === 'hidden' ? hideIn(command) : command,
            cwd,
            reason: sayTo(context.user, reason),
            availableDecisions: [
              'accept',
              'acceptForSession',
              { acceptWithExecpolicyAmendment: { execpolicy_amendment: amendment } },
              'decline',
              'cancel',
            ],
            proposedExecpolicyAmendment: amendment,
          },
        },
  );
  const decision = decisionIn(result);
  if (decision === 'acceptForSession') work.changeSession({ allowed: [...session.allowed, what] });
  if (decision === 'acceptAlways') always.put(JSON.stringify(amendment), amendment);
  return decision !== 'decline';
}

/** Who lets a file be changed hasn't let it be deleted. */
function changesIn(item: AgentItem): string[][] {
  return item.type === 'fileChange' ? item.changes.map(({ path, kind }) => [kind.type, path]) : [];
}

/** A command that runs others isn't told by how it begins. */
function isWithinRule(command: string, rule: readonly string[]): boolean {
  const words = command.split(' ');
  return !/[;&|<>`$\n]/.test(command) && rule.every((word, place) => word === words[place]);
}

export async function askForAccess(
  folder: string,
  consent: Consent,
  work: TurnWork,
): Promise<void> {
  const { turnId, context } = work;
  const wanted = {
    network: { enabled: true },
    fileSystem: { read: [folder || '/'], write: [folder || '/'] },
  };
  const result = await work.ask({
    method: 'item/permissions/requestApproval',
    params: {
      turnId,
      itemId: '',
      reason: sayTo(context.user, 'Other folders may know more about it.'),
      permissions: consent === 'blank' ? {} : wanted,
    },
  });
  if (decisionIn(result) === 'decline') throw new TurnEnd('interrupted');
}

/** Answers with what the user said, as a list. */
export async function askQuestions(
  questions: UserInputQuestion[],
  work: TurnWork,
): Promise<string> {
  const { turnId } = work;
  const result = await work.ask({
    method: 'item/tool/requestUserInput',
    params: { turnId, itemId: '', questions },
  });
  const answers = record(record(result)?.answers);
  return questions
    .map(({ id, question }) => {
      const said = record(answers?.[id])?.answers;
      return `- ${question} ${(Array.isArray(said) && said.join(', ')) || '…'}`;
    })
    .join('\n');
}

type Decision = 'accept' | 'acceptForSession' | 'acceptAlways' | 'decline';

/** Another program wrote it: whatever isn't a consent is none. */
function decisionIn(result: unknown): Decision {
  const { decision, permissions } = record(result) ?? {};
  if (decision === 'accept' || decision === 'acceptForSession') return decision;
  if (record(decision)?.acceptWithExecpolicyAmendment) return 'acceptAlways';
  return permissions ? 'accept' : 'decline';
}

/** With characters that nobody sees, as a malicious document might make an agent write them. */
function hideIn(command: string): string {
  return command.replace(' ', '\u200b \u202e');
}
