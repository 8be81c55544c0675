/*
 * Checks the key and the service name of an address side by side, one row per form of address.
 * Both functions search the same rules, so a row with an empty service name is also one whose key
 * begins with "web:".
 */
import { expect, test } from 'vitest';
import { buildSettings } from '#runtime/build-settings.ts';
import { canonicalizeUrl, serviceNameOf } from './canonicalize-url.ts';

/**
 * Taken from the build settings, as the rules do, so the rows hold whatever hosts a build has.
 */
const { makerWebHost, scrivoHost } = buildSettings;
const docs = 'https://docs.google.com';

// Neighbouring rows show where rules meet. "Plan.scrivo" and "Plan.pdf" share a path, but the
// Scrivo rule comes first and needs the file ending, so the second falls through to Havlund. In
// "Meeting-notes-Xy12" the id is what follows the last hyphen. Where a pattern has two groups, a
// slash joins them, as in "twitter:ann/17".
test.each([
  ['HTTPS://DOCS.GOOGLE.COM/document/d/AbC123/edit#heading=h.x', 'gdoc:abc123', 'Google Docs'],
  [`${docs}/document/u/0/d/abc/edit?usp=sharing`, 'gdoc:abc', 'Google Docs'],
  [`${docs}/a/acme.com/spreadsheets/d/abc/edit#gid=0`, 'gsheet:abc', 'Google Sheets'],
  [`https://${scrivoHost}/doc/Meeting-notes-Xy12`, 'scrivo:doc:xy12', 'Scrivo'],
  [`https://${scrivoHost}/doc/Xy12?view=1#title-a`, 'scrivo:doc:xy12', 'Scrivo'],
  [`https://${scrivoHost}/doc/print/Xy12`, 'scrivo:doc:xy12', 'Scrivo'],
  [`https://${makerWebHost}/shared/fi/k1/Plan.scrivo?dl=0`, 'scrivo:scl:k1', 'Scrivo'],
  [`https://${makerWebHost}/shared/fi/k1/Plan.pdf`, 'havlund:scl:k1', 'Havlund'],
  [
    `https://${makerWebHost}/home/Plans?preview=a.pdf`,
    'havlund:/home/plans?preview=a.pdf',
    'Havlund',
  ],
  ['https://www.figma.com/file/K1/Title?node-id=1/2', 'figma:k1', 'Figma'],
  [
    'https://acme.wiki.example/wiki/spaces/ENG/pages/42/Plan',
    'confluence:page:acme.wiki.example/42',
    'Confluence',
  ],
  ['https://twitter.com/ann/status/17?s=20', 'twitter:ann/17', 'Twitter'],
  // Each search is a page of its own.
  ['https://twitter.com/search?q=a', 'web:twitter.com/search?q=a', ''],
  ['https://stackoverflow.com/questions/42/how', 'stackoverflow:42', 'Stack Overflow'],
  [
    'https://stackoverflow.com/questions/tagged/css',
    'web:stackoverflow.com/questions/tagged/css',
    '',
  ],
  ['https://mail.google.com/mail/u/0/#inbox/FMfc1?projector=1', 'gmail:fmfc1', 'Gmail'],
  ['https://mail.google.com/mail/u/0/#search/a+b/FMfc1', 'gmail:fmfc1', 'Gmail'],
  ['https://calendar.google.com/calendar/event?eid=E1&x=2', 'gcal:e1', 'Google Calendar'],
  ['https://calendar.google.com/calendar/r', 'web:calendar.google.com/calendar/r', ''],
  ['https://example.com/a?b=1#c', 'web:example.com/a?b=1', ''],
  ['https://example.com/app#/invoice/2', 'web:example.com/app#/invoice/2', ''],
  ['https://example.com/app#!/invoice/2', 'web:example.com/app#!/invoice/2', ''],
  ['', 'web:', ''],
])('%s is %s', (url, key, serviceName) => {
  // The address is put in lower case by default, which is why "AbC123" is expected as "abc123".
  expect(canonicalizeUrl(url)).toBe(key);
  expect(serviceNameOf(url)).toBe(serviceName);
});
