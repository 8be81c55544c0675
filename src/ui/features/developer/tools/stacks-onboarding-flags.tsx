import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import type { StacksOnboardingState } from '#services/onboarding/contract.ts';
import { CheckboxRow } from '#ui/features/settings/entry.ts';

const queryKey = ['stacks-onboarding-state'];
const rows = [
  ['seenNuxModal', 'Seen NUX Modal'],
  ['seenStackSharingInfoModal', 'Seen Stack Sharing Info Modal'],
] as const;

/** What the user has seen of stacks, to see it once more. */
export function StacksOnboardingFlags() {
  const client = useQueryClient();
  const read = async () => (await getp('onboarding').getStacksOnboardingState()) ?? {};
  const { data: state } = useQuery({ queryKey, queryFn: read, staleTime: 0 });
  const { mutate } = useMutation({
    mutationFn: async (change: Partial<StacksOnboardingState>) =>
      // The others as they are now: something else may have changed them.
      getp('onboarding').setStacksOnboardingState({
        ...(await read()),
        ...change,
      } as StacksOnboardingState),
    onSettled: () => client.invalidateQueries({ queryKey }),
  });
  return rows.map(([key, label]) => (
    <CheckboxRow
      key={key}
      label={label}
      checked={state?.[key] ?? false}
      onChange={(hasSeen) => mutate({ [key]: hasSeen })}
    />
  ));
}
