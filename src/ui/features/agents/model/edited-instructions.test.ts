/*
 * Runs the merge of hand-written instructions against a fake service whose answers depend on how
 * often it has been asked whether a build is going on.
 */
import { expect, test } from 'vitest';
import { startTestProcess } from '#runtime/test-process.ts';
import { keepChangesOfOthers } from './edited-instructions.ts';

const texts: Record<string, string> = { v1: 'Find\nTell', v2: 'Find\nTell\nSay who' };
const version = (versionId: string) => ({
  versionId,
  appId: 'scout',
  versionNumber: 1,
  createdAtMs: 0,
  enrichedPrompt: texts[versionId] ?? '',
});
/**
 * Shared by the fakes below: the first look finds a build going on, so the merge sleeps once, and
 * from the second look on the list puts v2 first. Reading the versions after one look would find
 * v1 alone and merge nothing.
 */
let questions = 0;
startTestProcess().provide('agentic-apps', {
  // A colleague is having version 2 built.
  async getBuildAppConversationHistory() {
    questions += 1;
    return { conversationId: '', messages: [], isBuilding: questions === 1 };
  },
  listAppVersions: async () => (questions > 1 ? [version('v2'), version('v1')] : [version('v1')]),
  getAppVersion: async (id) => version(id),
});

test('instructions written by hand keep what a colleague has changed meanwhile', async () => {
  const turn = { appId: 'scout', input: 'Find all\nTell' };
  const merged = await keepChangesOfOthers({ ...turn, knownVersionId: 'v1' });
  expect(merged).toEqual({ ...turn, input: 'Find all\nTell\nSay who' });
  // Whoever knows the newest version means what they write.
  expect(await keepChangesOfOthers({ ...turn, knownVersionId: 'v2' })).toEqual(turn);
});
