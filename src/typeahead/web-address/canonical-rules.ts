import { buildSettings } from '#runtime/build-settings.ts';

/** How documents of one service are recognised by their addresses. */
export interface CanonicalRule {
  /** What the address begins with, without its scheme; empty for any host. */
  urlPrefix: string;
  /** Stands before the document's id in its key. */
  canonPrefix: string;
  serviceName: string;
  entityType?: 'gsheet' | 'gslide' | 'gdoc';
  /** The document's id in an address that begins with the prefix; empty when there is none. */
  findId(address: string): string;
}

const { makerWebHost, scrivoHost, pembrinHost } = buildSettings;
const docsHost = 'docs.google.com';

/** The first one that finds an id counts. */
export const urlCanonicalRules: readonly CanonicalRule[] = [
  rule('Airtable', 'airtable', rest('airtable.com/')),
  rule('Coda', 'coda', rest('coda.io/d/')),
  rule('Pembrin', 'pembrin', rest(`${pembrinHost}/documents/`)),
  // With the document's title before its id, and without.
  rule('Scrivo', 'scrivo:doc', after(`${scrivoHost}/doc/`, /.+-(.+)$/)),
  rule('Scrivo', 'scrivo:doc', after(`${scrivoHost}/doc/`, /([a-z0-9]+)$/i)),
  rule('Scrivo', 'scrivo:doc', after(`${scrivoHost}/doc/print/`, /([a-z0-9]+)$/i)),
  rule('Scrivo', 'scrivo:scl', after(`${makerWebHost}/shared/fi/`, /^([a-z0-9]+)\/.+\.scrivo/i)),
  rule('Scrivo', 'scrivo:scl', after(`${makerWebHost}/c/shared/fi/`, /^([a-z0-9]+)\/.+\.scrivo/i)),
  rule('Havlund', 'havlund:scl', after(`${makerWebHost}/shared/fi/`, /^([a-z0-9]+)\/.+/i)),
  rule('Havlund', 'havlund:s', after(`${makerWebHost}/s/`, /^([a-z0-9]+)\/.+/i)),
  rule('Havlund', 'havlund', rest(makerWebHost)),
  ...['figma.com/proto/', 'www.figma.com/proto/', 'figma.com/file/', 'www.figma.com/file/'].map(
    (prefix) => rule('Figma', 'figma', after(prefix, /(.+)\/.+/)),
  ),
  rule('Figma', 'figma:design', after('www.figma.com/design/', /(.+)\/.+/)),
  rule('Figma', 'figma:board', after('www.figma.com/board/', /(.+)\/.+/)),
  ...googleDocument('Google Sheets', 'gsheet', 'spreadsheets'),
  ...googleDocument('Google Slides', 'gslide', 'presentation'),
  ...googleDocument('Google Docs', 'gdoc', 'document'),
  // Each company has its wiki on a host of its own, with the same names of spaces.
  rule(
    'Confluence',
    'confluence:overview',
    anywhere('', /^([^/?#]+)\/wiki\/spaces\/([^/?#]+)\/overview/),
  ),
  rule(
    'Confluence',
    'confluence:page',
    anywhere('', /^([^/?#]+)\/wiki\/spaces\/[^/?#]+\/pages\/(?:edit[^/]*\/)?(\d+)/),
  ),
  rule('Twitter', 'twitter', anywhere('twitter.com/', /^[^/]+\/([\w-]+)\/status\/(\d+)/)),
  rule('Twitter', 'twitter:profile', anywhere('twitter.com/', /^[^/]+\/([\w-]+)\/?(?:#|$)/)),
  // Only numbers: the page of a tag lies below the same path.
  rule('Stack Overflow', 'stackoverflow', after('stackoverflow.com/questions/', /^(\d+)\//)),
  rule('Spotify', 'spotify:album', after('open.spotify.com/album/', /^([a-z0-9]+)/i)),
  rule('Spotify', 'spotify:track', after('open.spotify.com/track/', /^([a-z0-9]+)/i)),
  rule('Google Calendar', 'gcal', anywhere('calendar.google.com/calendar', /[?&]eid=([^&#]*)/)),
  rule('Google Calendar', 'gcal', anywhere('www.google.com/calendar', /[?&]eid=([^&#]*)/)),
  // The open mail is named behind the "#", with the list or the search that it was found in.
  rule('Gmail', 'gmail', anywhere('mail.google.com/mail/', /#.+?\/([^/?]+)(?:\?.*)?$/)),
  rule('OneDrive', 'onedrive', anywhere('onedrive.live.com/', /[?&](?:resid|id)=([^&#]*)/)),
];

type Finder = Pick<CanonicalRule, 'urlPrefix' | 'findId'>;

function rule(serviceName: string, canonPrefix: string, finder: Finder): CanonicalRule {
  return { serviceName, canonPrefix, ...finder };
}

/** Everything after the prefix is the id, but for the place within the document. */
function rest(prefix: string): Finder {
  const domain = prefix.replace(/^www\./, '');
  return {
    urlPrefix: prefix,
    findId: (address) => withoutFragment(address.slice(address.indexOf(domain) + domain.length)),
  };
}

/** The id is in the path after the prefix. How the document is shown stands behind the path. */
function after(prefix: string, pattern: RegExp): Finder {
  return {
    urlPrefix: prefix,
    findId: (address) => find(pattern, address.slice(prefix.length).replace(/[?#].*$/s, '')),
  };
}

/** The pattern is looked for in the whole address. */
function anywhere(prefix: string, pattern: RegExp): Finder {
  return { urlPrefix: prefix, findId: (address) => find(pattern, address) };
}

function find(pattern: RegExp, text: string): string {
  const [, ...groups] = pattern.exec(text) ?? [];
  return groups.join('/');
}

export function withoutFragment(address: string): string {
  return address.replace(/#.*$/s, '');
}

/** Without the place within a page. Some sites write there which of their pages it is: "#/invoice/2". */
export function withoutPlace(address: string): string {
  return address.replace(/#(?!!?\/).*$/s, '');
}

/** Alone, within the domain of a company, and for one of several accounts. */
function googleDocument(
  serviceName: string,
  entityType: NonNullable<CanonicalRule['entityType']>,
  kind: string,
): CanonicalRule[] {
  return [
    after(`${docsHost}/${kind}/d/`, /(.+)\/edit.*/),
    after(`${docsHost}/a/`, new RegExp(`.+/${kind}/d/(.+)/edit.*`)),
    after(`${docsHost}/${kind}/u/`, /.+\/d\/(.+)\/edit.*/),
  ].map((finder) => ({ ...rule(serviceName, entityType, finder), entityType }));
}
