import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';

/** Milliseconds. People hardly ever change their photo. */
const freshMs = 20 * 60_000;

/** The photo of somebody who is known by their address alone. */
export function useOwnerPhoto(email: string | undefined): string | undefined {
  const { data } = useQuery({
    queryKey: ['sharedConversationOwnerAvatar', email],
    queryFn: async () => {
      const people = await getp('people').performPeopleSearch(email ?? '');
      const address = email?.toLowerCase();
      const owner = people.find(
        (person) => person.email?.toLowerCase() === address && person.profilePhotoUrl,
      );
      return owner?.profilePhotoUrl ?? null;
    },
    enabled: Boolean(email),
    retry: false,
    staleTime: freshMs,
  });
  return data ?? undefined;
}
