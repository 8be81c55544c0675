/*
 * Pins down which name a user sees for a link or a stored item, and which connector an address
 * belongs to. New links go through `titleForLink` and stored items through `itemDisplayTitle`,
 * while `withAddressForTitle` rewrites an item before the latter reads it. The expectations depend
 * on the maker's hosts in the build settings, which have to match the addresses used here.
 */
import { expect, test } from 'vitest';
import { connectorIdForUrl } from './link-connector.ts';
import {
  isHavlundFolderLink,
  isTitleFromAddress,
  itemDisplayTitle,
  titleForLink,
  withAddressForTitle,
} from './link-titles.ts';

/**
 * Has to equal `makerWebHost` in full: `itemDisplayTitle` gives up "Untitled" for the file's name
 * on that host alone, not on its subdomains.
 */
const maker = 'https://www.havlund.example';

// " HAVLUND " counts as no title once trimmed and in lower case, so "docs.example.com" gives its
// last label but one, "Example". The "?dl=0" matters for "My-plan.scrivo": without a query the
// link isn't read as a document's, and the name would keep its hyphen and its ending. "100%" can't
// be decoded and comes back as it is.
test.each([
  ['https://docs.example.com/a', ' A plan ', 'A plan'],
  ['https://docs.example.com/a', ' HAVLUND ', 'Example'],
  ['www.example.com/a', '', 'Example'],
  [`${maker}/shared/fi/x1/My-plan.scrivo?dl=0`, 'Havlund', 'My plan'],
  [`${maker}/shared/fi/x1/Budget%202.xlsx?dl=0`, '', 'Budget 2.xlsx'],
  [`${maker}/home?preview=Road+map.pdf`, '', 'Road map.pdf'],
  [`${maker}/work/100%`, '', '100%'],
  ['https://tools.havlund.example/pages/release-notes/7', '', 'Release Notes'],
  ['https://big-launch.preview.havlund.example/', '', 'Big Launch'],
  // Ends in the same letters, but belongs to somebody else.
  ['https://www.nothavlund.example/home?preview=Road+map.pdf', '', 'Nothavlund'],
  ['https://www.küste.example/a', '', 'Küste'],
  ['', '', 'Untitled'],
])('a link to %s with the title "%s" is called "%s"', (url, title, expected) => {
  expect(titleForLink(url, title)).toBe(expected);
});

test('an item is called as its user wants, then by its page, then by its address', () => {
  const url = `${maker}/shared/fi/x1/My-plan.scrivo?dl=0`;
  // Only link titles lose ".stackitem", so the custom name keeps it. "%C3%BC" is decoded because
  // its first byte begins with a letter from C to F; "%20" doesn't and stays.
  const titles = [
    { url, custom_name: 'Mine.stackitem', metadata_title: 'Plan' },
    { url: 'https://example.com/', metadata_title: 'Plan.stackitem.stackitem' },
    { url: 'https://example.com/', name: '' },
    { url, metadata_title: 'Untitled' },
    { url, metadata_title: 'Plan.scrivo' },
    { name: 'Alone' },
    // A title that was taken from an address. "100%" is meant as it is.
    { url: 'https://example.com/', metadata_title: 'K%C3%BCste %E6%B5%B7 100% %20' },
    // Whose letters would be shown the other way round.
    { name: '\u202egnp.exe' },
  ].map((item) => itemDisplayTitle({ '.tag': 'shortcut', ...item }));
  const names = [
    'Mine.stackitem',
    'Plan',
    'Example',
    'My plan',
    'Plan',
    'Alone',
    'Küste 海 100% %20',
    'gnp.exe',
  ];
  expect(titles).toEqual(names);
});

test('links of one site that wait for their titles are told apart by their addresses', () => {
  // "Fresh" equals the title made from the host, so the short address replaces it. "Havlund" on
  // the maker's page is first resolved to "Budget.xlsx", which says more than the address's poor
  // forms, so that item stays unchanged.
  const titles = [
    { url: 'https://www.fresh.example/first%20plan/', metadata_title: 'Fresh' },
    { url: 'https://fresh.example/?page=2', metadata_title: 'Fresh' },
    { url: 'https://fresh.example/3', metadata_title: 'A plan' },
    { url: 'https://fresh.example/4', metadata_title: 'Fresh', custom_name: 'Mine' },
    { url: `${maker}/work/Budget.xlsx`, metadata_title: 'Havlund' },
  ].map((item) => itemDisplayTitle(withAddressForTitle({ '.tag': 'shortcut', ...item })));
  const addresses = ['fresh.example/first plan', 'fresh.example/?page=2'];
  expect(titles).toEqual([...addresses, 'A plan', 'Mine', 'Budget.xlsx']);
  // The page's own title takes its place.
  expect(isTitleFromAddress('fresh.example/3', 'https://fresh.example/3')).toBe(true);
});

test("a folder link is the maker's own", () => {
  const hosts = ['www.havlund.example', 'havlund.example', 'evilhavlund.example'];
  // A host counts when it is the bare domain or ends in a dot and the domain.
  // "evilhavlund.example" has no dot there.
  const folders = hosts.map((host) => isHavlundFolderLink(`https://${host}/shared/fo/x`));
  expect(folders).toEqual([true, true, false]);
});

test.each([
  ['https://github.com/a/b', 'github'],
  ['https://docs.google.com/document/d/1/edit', 'googledrive'],
  ['https://www.figma.com/file/1/x', 'custom.figma'],
  ['https://acme.atlassian.net/wiki/spaces/A/pages/12', 'confluence_cloud'],
  ['https://acme.atlassian.net/browse/A-1', 'jira'],
  [`${maker}/work`, 'havlund'],
  ['https://notgithub.com/', undefined],
  ['nonsense', undefined],
])('%s belongs to %s', (url, connector) => {
  // The predicate accepts only these three, yet Google Drive, Confluence and Jira addresses are
  // still expected to give their connectors: a refused type alone doesn't make the result
  // undefined.
  const types = ['github', 'custom.figma', 'havlund'];
  expect(connectorIdForUrl(url, (type) => types.includes(type))).toBe(connector);
});
