import type {
  AgentRequestResult,
  CommandApprovalParams,
} from '#api/cowork-protocol/agent-requests.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { isRecord } from '#mesh/is-record.ts';
import { withoutHiddenCharacters } from '../items/shown-text.ts';
import type { ApprovalRequest } from './approval-request.ts';

/** One answer to a request. */
export interface ApprovalOption {
  labelKey: PlainMessageKey;
  /** The text that takes the place of the buttons once the option was chosen. */
  decidedKey: PlainMessageKey;
  result: AgentRequestResult;
  /** The agent may not do it, and its turn ends. */
  isRefusal?: boolean;
}

const allowOnce: ApprovalOption = {
  labelKey: 'cowork_allow_once',
  decidedKey: 'cowork_allowed_once',
  result: { decision: 'accept' },
};
const allowForSession: ApprovalOption = {
  labelKey: 'cowork_allow_for_session',
  decidedKey: 'cowork_allowed_for_session',
  result: { decision: 'acceptForSession' },
};
const deny: ApprovalOption = {
  labelKey: 'cowork_deny',
  decidedKey: 'cowork_denied',
  result: { decision: 'decline' },
  isRefusal: true,
};
const cancelTurn: ApprovalOption = {
  labelKey: 'cowork_cancel_turn',
  decidedKey: 'cowork_turn_cancelled',
  result: { decision: 'cancel' },
  isRefusal: true,
};

/**
 * How a request can be answered.
 *
 * @param isShown whether the user sees what it is about. Nobody may allow what they can't see.
 */
export function approvalOptions(request: ApprovalRequest, isShown: boolean): ApprovalOption[] {
  const options = allOptions(request);
  return isShown ? options : options.filter(({ isRefusal }) => isRefusal);
}

/**
 * The words with which commands begin that "Always allow" would allow. The agent proposes them, and they may
 * have nothing to do with its command. Undefined when it isn't offered: the agent doesn't take that answer, or
 * users couldn't see what they would agree to.
 */
export function allowedRule({
  availableDecisions,
  proposedExecpolicyAmendment: words,
}: CommandApprovalParams): string | undefined {
  const isTaken =
    availableDecisions.length === 0 ||
    availableDecisions.map(nameOfDecision).includes('acceptWithExecpolicyAmendment');
  const isReadable = (word: unknown): word is string =>
    typeof word === 'string' && word.trim() !== '' && withoutHiddenCharacters(word) === word;
  if (!isTaken || words.length === 0 || !words.every(isReadable)) return undefined;
  return words.map((word) => (/\s/.test(word) ? JSON.stringify(word) : word)).join(' ');
}

function allOptions(request: ApprovalRequest): ApprovalOption[] {
  switch (request.status) {
    case 'command_approval_requested': {
      const { availableDecisions, proposedExecpolicyAmendment } = request.params;
      const alwaysAllow: ApprovalOption = {
        labelKey: 'cowork_always_allow',
        decidedKey: 'cowork_always_allowed',
        result: {
          decision: {
            acceptWithExecpolicyAmendment: { execpolicy_amendment: proposedExecpolicyAmendment },
          },
        },
      };
      const options = [
        allowOnce,
        allowForSession,
        ...(allowedRule(request.params) ? [alwaysAllow] : []),
        deny,
        cancelTurn,
      ];
      if (availableDecisions.length === 0) return options;
      const names = new Set(availableDecisions.map(nameOfDecision));
      return options.filter(
        ({ result }) => 'decision' in result && names.has(nameOfDecision(result.decision)),
      );
    }
    case 'file_change_approval_requested':
      return [allowOnce, allowForSession, deny, cancelTurn];
    case 'permissions_approval_requested': {
      const { network, fileSystem } = request.params.permissions;
      const permissions = { ...(network && { network }), ...(fileSystem && { fileSystem }) };
      return [
        {
          labelKey: 'cowork_approve',
          decidedKey: 'cowork_approved',
          result: { permissions, scope: 'session' },
        },
        deny,
      ];
    }
  }
}

/** Decisions are texts, or records with their name as the only key. */
function nameOfDecision(decision: unknown): unknown {
  return isRecord(decision) ? Object.keys(decision)[0] : decision;
}
