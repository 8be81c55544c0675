import { isRecord } from '#mesh/is-record.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

/** Whether the user looks after their team. */
export function isTeamAdmin(account: Account | undefined): boolean {
  const permissions = account?.team?.team_user_permissions;
  return isRecord(permissions) && permissions.is_admin === true;
}
