/*
 * Checks how an event's own properties and the agent's context are merged.
 */
import { expect, test } from 'vitest';
import { mergeAgenticAppEventProperties } from './agent-analytics.ts';

// An empty id of the event's own still counts as set, so no fallback replaces it; version 0 isn't
// taken for a missing one.
test.each([
  [{}, { appId: 'a' }, { appId: 'a', assistantAiToolId: 'a' }],
  [{ appId: 'own' }, { appId: 'a', versionNumber: 0 }, { appId: 'own', versionNumber: 0 }],
  [{ assistantAiToolId: '' }, { appId: 'a' }, { appId: 'a', assistantAiToolId: '' }],
])('an event with %j about %j has %j', (properties, context, expected) => {
  const event = { class: 'vesk', action: 'click', object: 'agent', properties };
  expect(mergeAgenticAppEventProperties(event, context).properties).toMatchObject(expected);
  expect(mergeAgenticAppEventProperties(event)).toBe(event);
});
