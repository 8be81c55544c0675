/*
 * Runs the brief routes against a started cloud, as a signed-in user. It shows that a brief is
 * reused within a day, and that a wish said in a linked conversation changes the next one that is
 * forced.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../../sign-in.ts';
import { type Cloud, startCloud } from '../../start-cloud.ts';

let cloud: Cloud;
let maya: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  // With no delay recorded, the first brief would wait 12 seconds and each later one 3.
  await cloud.control.setBriefDelay(0);
  maya = await connectAs(cloud, 'maya.lindqvist@brightwater.example');
});
afterAll(() => cloud.close());

async function askFor(prompt_id: string, force_refresh = false): Promise<string> {
  // Lazy evaluation allows the stored brief to be returned, unless a refresh is forced.
  const argument = { prompt_id, lazy_evaluate: true, force_refresh };
  const { entries } = (await maya.callRoute('controlCenterGetCatchMeUp', argument)).result;
  return entries?.[0]?.chat_response ?? '';
}

it('keeps the brief of a day until the user has another wish', async () => {
  const first = await askFor('daily_brief');
  const types = JSON.parse(first).cards.map(({ type }: { type: string }) => type);
  for (const type of ['action-required', 'suggested-tasks', 'teammate-docs', 'weekly-trends']) {
    expect(types).toContain(type);
  }
  expect(first).toContain('Question about Tidewatch dashboard');
  // That one is for somebody else.
  expect(first).not.toContain('Question about Harbor Buoy 2');
  expect(await askFor('daily_brief')).toBe(first);

  const text = 'Leave out Tidewatch';
  const conversation = { id: 'wishes', title: text };
  const messages = [{ id: '1', message_type: { '.tag': 'user_message' as const, text } }];
  await maya.callRoute('contextEngineConversationsSaveUserConversations', {
    conversations: [{ conversation_metadata: conversation, messages }],
  });
  // A conversation is linked to one prompt at a time, so cards and narrative each need the call.
  for (const prompt_id of ['daily_brief', 'daily_brief_narrative']) {
    await maya.callRoute('controlCenterResolveDailySummaryConversationId', {
      prompt_id,
      conversation_id: 'wishes',
    });
    // The stored brief is still of today, and wishes are read only while a new one is written.
    // Without the refresh the old text would come back.
    const next = await askFor(prompt_id, true);
    expect(next).toContain('Harbor Buoy');
    expect(next).not.toContain('Tidewatch');
  }
});
