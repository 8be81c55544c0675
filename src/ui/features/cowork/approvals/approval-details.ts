/*
 * Gathers what the user sees of a request before answering it: a title, labelled rows and whether
 * these really tell what the agent would do. Each kind of request builds its rows in its own way,
 * with paths passing through the same display helper. The flag for being shown matters beyond the
 * display, since approvalOptions leaves only refusals when it gets false.
 */
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import type { PlainMessageKey, Translate } from '#i18n/i18n.ts';
import { changeLabels } from '../items/change-labels.ts';
import { shownPath, withoutHiddenCharacters } from '../items/shown-text.ts';
import { allowedRule } from './approval-options.ts';
import type { ApprovalRequest } from './approval-request.ts';

export interface ApprovalDetails {
  titleKey: PlainMessageKey;
  /** What exactly the agent would do. */
  rows: readonly { labelKey: PlainMessageKey; value: string; isCode?: boolean }[];
  /** False when the agent doesn't tell what it is about. */
  isShown: boolean;
  /**
   * Set for commands alone; other requests leave it undefined.
   */
  hasHiddenCharacters?: boolean;
}

/** What the user has to know before they allow something. */
export function approvalDetails(
  request: ApprovalRequest,
  items: ReadonlyMap<string, CoworkItem>,
  t: Translate,
): ApprovalDetails {
  switch (request.status) {
    case 'command_approval_requested': {
      const { command, cwd } = request.params;
      // Hidden characters go first, so a command made up of nothing else counts as not shown. The
      // comparison for the flag below uses this text from before the folding, so folded empty
      // lines don't count as hidden characters.
      const shown = withoutHiddenCharacters(command ?? '');
      const isShown = shown.trim() !== '';
      const value = isShown ? `$ ${foldEmptyLines(shown)}` : t('cowork_unknown_command');
      // The rule gets a row exactly when allowedRule returns one, the same condition under which
      // approvalOptions adds "Always allow".
      const rule = allowedRule(request.params);
      return {
        titleKey: 'cowork_approval_command_title',
        rows: [
          { labelKey: 'cowork_approval_detail_command', value, isCode: true },
          ...(cwd
            ? [{ labelKey: 'cowork_approval_detail_cwd', value: shownPath(cwd, t) } as const]
            : []),
          ...(rule
            ? [
                {
                  labelKey: 'cowork_always_allow',
                  value: t('cowork_always_allow_rule', { rule }),
                } as const,
              ]
            : []),
        ],
        isShown,
        hasHiddenCharacters: shown !== (command ?? ''),
      };
    }
    case 'file_change_approval_requested': {
      const { itemId, grantRoot } = request.params;
      // The request carries only an id; the changes are in the session's item. If that is absent
      // or of another type, a placeholder row appears and the request counts as not shown, even
      // when a grant root is listed.
      const item = items.get(itemId);
      const changes = item?.type === 'fileChange' ? item.changes : [];
      const value = t('cowork_unknown_file_changes');
      return {
        titleKey: 'cowork_approval_file_changes_title',
        rows: [
          ...changes.map(({ kind, path }) => ({
            labelKey: changeLabels[kind.type],
            value: shownPath(path, t),
          })),
          ...(changes.length === 0
            ? [{ labelKey: 'cowork_approval_detail_modify', value } as const]
            : []),
          ...pathRows(
            'cowork_approval_detail_grant_root',
            grantRoot === null ? [] : [grantRoot],
            t,
          ),
        ],
        isShown: changes.length > 0,
      };
    }
    case 'permissions_approval_requested': {
      const { network, fileSystem } = request.params.permissions;
      const enabled = t('cowork_permission_enabled');
      // Network access that is present but not enabled adds no row. A request that leaves no rows
      // at all counts as not shown.
      const rows = [
        ...(network?.enabled
          ? [{ labelKey: 'cowork_approval_detail_network', value: enabled } as const]
          : []),
        ...pathRows('cowork_approval_detail_fs_read', fileSystem?.read, t),
        ...pathRows('cowork_approval_detail_fs_write', fileSystem?.write, t),
      ];
      return { titleKey: 'cowork_approval_permissions_title', rows, isShown: rows.length > 0 };
    }
  }
}

/** Many of them would push what follows out of sight. */
function foldEmptyLines(text: string): string {
  // Two or more empty lines in a row, also those with only blanks, become one: "a\n\n\n\nb" turns
  // into "a\n\nb". A single empty line stays, and so does the indentation of the line that
  // follows.
  return text.replace(/\n(?:[^\S\n]*\n){2,}/g, '\n\n');
}

/**
 * The default covers undefined only, which is why a grant root of null is made an empty list
 * before the call.
 */
function pathRows(labelKey: PlainMessageKey, paths: readonly string[] = [], t: Translate) {
  return paths.map((path) => ({ labelKey, value: shownPath(path, t) }));
}
