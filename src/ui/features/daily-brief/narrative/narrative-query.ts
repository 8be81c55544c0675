import type { QueryClient } from '@tanstack/react-query';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import type { BriefPrompts } from '../cards/use-brief-prompts.ts';
import { isOfEarlierDay } from '../clock.ts';

export const narrativeKeyOf = ({ accountId, locale, narrativeId }: BriefPrompts) => [
  ...['daily-brief-narrative', accountId, locale, narrativeId],
];

/** The cards as prose, in markdown. Empty when the cloud has written none; fails when it is away. */
export async function fetchDailyBriefNarrative(
  prompts: BriefPrompts,
  isForced: boolean,
): Promise<string> {
  const { narrativeId, isAgentic } = prompts;
  const { entries = [] } = await getp('hvk-api').callApiV2('controlCenterGetCatchMeUp', {
    prompt_id: narrativeId,
    lazy_evaluate: true,
    // The agent writes it along with the cards.
    force_refresh: isForced && !isAgentic,
  });
  const { chat_response: text = '', generated_at_ms: time } =
    entries.find((entry) => entry.chat_response) ?? {};
  // The cloud may have kept one that tells of other cards.
  const isOld = time && isOfEarlierDay(time, Date.now());
  if (isOld && !isForced && !isAgentic) return fetchDailyBriefNarrative(prompts, true);
  return holdsCards(text) ? '' : text;
}

function holdsCards(text: string): boolean {
  try {
    const answer: unknown = JSON.parse(text);
    return isRecord(answer) && Boolean(answer.cards);
  } catch {
    return false;
  }
}

/** After new cards. One that nobody sees is written when it is. Never fails: the narrative tells it. */
export async function refreshNarrative(client: QueryClient, prompts: BriefPrompts): Promise<void> {
  const queryKey = narrativeKeyOf(prompts);
  await client.cancelQueries({ queryKey, exact: true });
  if (!client.getQueryCache().find({ queryKey })?.isActive()) {
    client.removeQueries({ queryKey, exact: true });
    return;
  }
  try {
    const queryFn = () => fetchDailyBriefNarrative(prompts, true);
    const meta = { persistent: true };
    await client.fetchQuery({ queryKey, queryFn, meta, staleTime: 0, retry: false });
  } catch {
    // The old one tells of other cards. It is asked for until the cloud is back.
    void client.resetQueries({ queryKey, exact: true });
  }
}
