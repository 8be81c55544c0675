import { useMemo } from 'react';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** How the user is called: direct messages name only the others. */
export function useCurrentUserNames(): readonly string[] {
  const name = useAccount()?.name;
  return useMemo(
    () => [name?.display_name, name?.given_name].filter((it) => it !== undefined),
    [name],
  );
}
