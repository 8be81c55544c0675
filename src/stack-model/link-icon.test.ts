/*
 * Checks which icon address a link gets: a bundled file for known services, the favicon service
 * for other sites, and an empty string where there is no usable origin.
 */
import { beforeAll, expect, test } from 'vitest';
import { setCloudOrigin } from '#runtime/build-settings.ts';
import { getLinkFaviconUrl } from './link-icon.ts';

// The expected addresses below are built on this origin, so it has to be set before the first case
// runs.
beforeAll(() => setCloudOrigin('https://cloud.example'));

const maker = 'https://www.havlund.example';
const icon = (file: string) => `https://cloud.example/static/connector-icons/${file}`;
/**
 * The default of 32 mirrors that of getLinkFaviconUrl, which the cases call without a size.
 */
const site = (origin: string, size = 32) =>
  `https://cloud.example/s2/favicons?sz=${size}&domain_url=${encodeURIComponent(origin)}`;

// A row without a third value expects the same icon in dark mode.
test.each([
  [
    'https://docs.google.com/document/d/a1/edit',
    icon('google_doc.svg'),
    icon('google_doc_dark.svg'),
  ],
  ['https://coda.io/d/Plan_dAbc', icon('coda.svg'), icon('coda.svg')],
  [`${maker}/shared/fi/a1/Plan.scrivo?x=1`, icon('scrivo-32.png')],
  ['https://jira.brightwater.net/browse/A-1', site('https://www.atlassian.com')],
  ['https://team.atlassian.net/jira/x', site('https://www.atlassian.com')],
  ['https://team.slack.com/archives/C1', site('https://slack.com')],
  ['https://notslack.com/a?b=c', site('https://notslack.com')],
  ['http://localhost:8080/a', site('http://localhost:8080')],
  ['no address', ''],
  ['mailto:maya@example.com', ''],
])('%s', (url, bright, dark = bright) => {
  expect(getLinkFaviconUrl(url)).toBe(bright);
  expect(getLinkFaviconUrl(url, 32, true)).toBe(dark);
});

test('sizes and the other sign of documents', () => {
  // The size only goes into favicon service addresses; bundled icons have fixed file names.
  expect(getLinkFaviconUrl('https://a.example/', 16)).toBe(site('https://a.example', 16));
  const url = `${maker}/shared/fi/a1/Plan.scrivo`;
  expect(getLinkFaviconUrl(url, 32, false, true)).toBe(icon('havlundscrivo.svg'));
});
