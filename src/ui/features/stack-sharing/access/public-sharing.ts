import { useAtomValue } from 'jotai';
import { useEffect } from 'react';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { followed } from '#ui/page/followed.ts';

const log = tagged('public-sharing');

const isAllowedAtom = followed(() => get('stack-admin-settings').isPublicSharingAllowed());

/**
 * Whether the user's team lets stacks have public links.
 *
 * @param refresh asks the cloud anew whenever it becomes true, such as with a dialog that opens.
 */
export function usePublicSharingAllowed(refresh = false): boolean {
  useEffect(() => {
    if (!refresh) return;
    getp('stack-admin-settings')
      .refreshPublicSharingStatus()
      .catch((error: unknown) => log.warnLocal('What the team allows is as old as it was', error));
  }, [refresh]);
  return useAtomValue(isAllowedAtom) ?? true;
}
