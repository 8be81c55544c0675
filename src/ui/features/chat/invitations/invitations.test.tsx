/*
 * Renders the invitation to connect apps once, under an answered chat, and then changes the world
 * around it: the user's connections, the team's connections and the length of the chat list. Each
 * step starts from what the step before has left, so their order matters. The last step dismisses
 * the invitation and looks at what was written to the onboarding store.
 */
import { QueryClientProvider } from '@tanstack/react-query';
import { MemoryRouter } from 'react-router';
import { of } from 'rxjs';
import { expect, test } from 'vitest';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { renderInTheme } from '#ui/design/testing/render-in-theme.tsx';
import {
  connection,
  provideConnectors,
} from '#ui/features/connectors/testing/provide-connectors.ts';
import { queryClient } from '#ui/page/queries/query-client.ts';
import { createAnswer, provideConversations } from '../testing/conversations.ts';
import { ChatInvitation } from './chat-invitation.tsx';

const { cloud, others } = provideConnectors({ settings: { get: async () => 1 as never } });
const { list } = provideConversations(others);
const stored: unknown[] = [];
const ofTeam = { metadata: { owner: { owner: { '.tag': 'team' } } } } as const;

others.provide('onboarding', {
  get: async () => false as never,
  getAll: async () => ({}) as never,
  onboardingValuesObservable: () => of({} as OnboardingValues),
  set: async (_key, value) => void stored.push(value),
  // Three days is less than the seven that useAddAppsUpsell asks for, so in that hook the first
  // login doesn't count and the number of chats has to decide.
  getFirstLoginTime: async () => Date.now() - 3 * 86_400_000,
});

test('people who know the chat are invited to connect apps, until they have one or say no', async () => {
  const answered = { messages: [createAnswer('Yes.')], suggestedQueries: [] };
  const screen = await renderInTheme(
    <QueryClientProvider client={queryClient}>
      <MemoryRouter>
        <ChatInvitation conversation={{ ...answered, serverConversationId: 'a' }} />
      </MemoryRouter>
    </QueryClientProvider>,
  );
  const invitation = screen.getByRole('region', { name: 'Want even better answers?' });
  // Five ids, just as many as enoughChats; tellChats(4) leaves out 'e' and so falls one short.
  const chats = ['a', 'b', 'c', 'd', 'e'].map((serverConversationId) => ({ serverConversationId }));
  const tellChats = (count: number) => list.next(chats.slice(0, count) as typeof list.value);
  // A connection without the team's metadata is the user's own, which rules out the invitation
  // even with five chats.
  cloud.connections = [connection('jira', 'a')];
  cloud.tell();
  tellChats(5);
  await expect.element(invitation).not.toBeInTheDocument();
  // What the team has connected is not theirs.
  cloud.connections = [connection('jira', 'a', ofTeam)];
  cloud.tell();
  await expect.element(invitation).toBeInTheDocument();
  tellChats(4);
  await expect.element(invitation).not.toBeInTheDocument();
  tellChats(5);
  await invitation.getByRole('button', { name: 'Dismiss icon' }).click();
  await expect.element(invitation).not.toBeInTheDocument();
  // The write may come after the click has returned, hence the poll. The array has to match in
  // length too, so a second write would fail.
  await expect.poll(() => stored).toMatchObject([{ dismissedCount: 1 }]);
});
