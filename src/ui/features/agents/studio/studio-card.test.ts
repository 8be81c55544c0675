/*
 * Pins down two rules of the card helpers: which version id a card opens, and how a theme given as
 * text becomes a number.
 */
import { expect, test } from 'vitest';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { legacyAgentToCard, versionIdToOpen } from './studio-card.ts';

test.each([
  [{ publishedVersionId: 'v1', latestVersionId: 'v2' }, false, 'v1'],
  [{ publishedVersionId: 'v1', latestVersionId: 'v2' }, true, 'v2'],
  [{ latestVersionId: 'v2' }, false, 'v2'],
])('of %j with a wish for the draft %s, %s opens', (versions, shouldOpenDraft, expected) => {
  expect(versionIdToOpen(versions as AgenticApp, { shouldOpenDraft })).toBe(expected);
});

test('a theme that is no number is the first one', () => {
  // `parseInt` gives NaN for 'abc', and the fallback behind it turns that into 0.
  expect(legacyAgentToCard({ theme: 'abc' } as WorkflowAgent).theme).toBe(0);
  expect(legacyAgentToCard({ theme: '7' } as WorkflowAgent).theme).toBe(7);
});
