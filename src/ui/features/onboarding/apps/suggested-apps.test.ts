/*
 * Checks that suggestApps ignores case, sorts by its own lists, leaves out connected and unlisted
 * apps such as Figma, and gives an unknown kind of work just the core apps.
 */
import { expect, test } from 'vitest';
import { suggestApps } from './suggested-apps.ts';

const apps = ['Slack', 'Figma', 'Salesforce', 'Gmail', 'HubSpot'].map((display_name) => ({
  branding: { display_name },
}));

test.each([
  ['marketing', [], 'Gmail HubSpot Salesforce Slack'],
  ['finance', ['Gmail'], 'Slack'],
  ['a kind of the future', [], 'Gmail'],
])('%s', (kindOfWork, connected, expected) => {
  const taken = connected.map((display_name) => ({ branding: { display_name } }));
  const names = suggestApps(apps, taken, kindOfWork).map(({ branding }) => branding.display_name);
  expect(names.join(' ')).toBe(expected);
});
