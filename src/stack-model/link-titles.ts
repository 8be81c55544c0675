import type { StackItem } from '#api/records/stack.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { capitalize } from '#runtime/text/capitalize.ts';
import { keepDirection } from '#runtime/text/keep-direction.ts';
import { hostWithLetters } from './host-letters.ts';

/** What a new link is called: its own title, or else what its address tells. */
export function titleForLink(url: string, title = ''): string {
  const given = title.trim();
  // Pages that the maker hasn't named are called after it.
  if (given && given.toLowerCase() !== 'havlund') return given;
  const address = withScheme(url.trim());
  return nameInLink(address) || hostTitle(address) || given || address || 'Untitled';
}

/** Whether a link's title says no more than its address does: the title of the page is better. */
export function isTitleFromAddress(title: string | undefined, url: string): boolean {
  const host = parse(url)?.hostname ?? '';
  const poor = [
    '',
    'untitled',
    url,
    host,
    host.replace(/^www\./, ''),
    hostTitle(url),
    shortAddress(url),
  ];
  return poor.some((text) => text.toLowerCase() === (title ?? '').trim().toLowerCase());
}

/** For links whose pages can't be asked for their titles yet: those of one site differ by the address. */
export function withAddressForTitle(item: StackItem): StackItem {
  const { url = '' } = item;
  return isTitleFromAddress(itemDisplayTitle(item), url)
    ? { ...item, metadata_title: shortAddress(url) }
    : item;
}

/** What an item of a stack is called. */
export function itemDisplayTitle(item: StackItem): string {
  const title = item.custom_name || linkTitleOf(item).replace(/(?:\.stackitem)+$/, '');
  return keepDirection(title);
}

function linkTitleOf({ metadata_title, name, url }: StackItem): string {
  const title = withReadableLetters(metadata_title || name || '');
  const address = url?.trim();
  if (!address) return title;
  if (!isMakerPage(parse(address))) return title || hostTitle(address) || address;
  if (!title || title.startsWith('Untitled') || title === 'Havlund') {
    return nameInLink(address) || hostTitle(address) || title;
  }
  return isDocumentLink(address) ? title.replace(/\.scrivo$/, '') || title : title;
}

/** Titles that were taken from an address have letters such as "ü" as "%C3%BC". */
function withReadableLetters(title: string): string {
  return title.replace(/(?:%[c-f][\da-f](?:%[89ab][\da-f])+)+/gi, decode);
}

/** The name of a file or page that a link of the maker's carries, or "". */
function nameInLink(address: string): string {
  return documentName(address) || toolPageName(address) || sharedLinkFileName(address);
}

/** Of a link to a shared document or template, with blanks for the hyphens that it has in links. */
function documentName(address: string): string {
  const url = parse(address);
  const [, name = ''] =
    (isMakerUrl(url) &&
      url?.search &&
      /^\/shared\/fi\/.*\/([^/]+)\.scrivot?$/.exec(url.pathname)) ||
    [];
  return decode(name).replaceAll('-', ' ');
}

function toolPageName(address: string): string {
  const url = parse(address);
  const [host, folder] = buildSettings.makerToolPages.split('/');
  const [, first, page = ''] = url?.pathname.split('/') ?? [];
  return url?.host === host && first === folder ? titleFromWords(decode(page)) : '';
}

/** The name of what a link into the maker's file service or its previews shows, or "". */
export function sharedLinkFileName(address: string): string {
  const url = parse(address);
  if (!url || !isMakerUrl(url)) return '';
  const { hostname, pathname, searchParams } = url;
  if (hostname.endsWith(`.${buildSettings.makerPreviewDomain}`)) {
    return titleFromWords(hostname.split('.')[0] ?? '');
  }
  const preview = searchParams.get('preview');
  if (preview) return preview;
  const [, sharedName] = /^\/shared\/fi\/[^/]+\/([^/]+)/.exec(pathname) ?? [];
  return decode(sharedName ?? pathname.split('/').at(-1) ?? '').trim();
}

/** Begins what stands for an entry of a folder that has no address of its own. It opens nothing. */
export const folderPlaceholder = 'folder://';

/** A folder that people share: its contents can become a section. */
export function isHavlundFolderLink(address: string): boolean {
  const url = parse(address);
  return isMakerUrl(url) && Boolean(url?.pathname.includes('/shared/fo/'));
}

export function isHavlundFileLink(address: string): boolean {
  const url = parse(address);
  return isMakerPage(url) && Boolean(url?.pathname.startsWith('/shared/fi/'));
}

function isDocumentLink(address: string): boolean {
  return /^\/shared\/fi\/.*\.scrivot?$/.test(parse(address)?.pathname ?? '');
}

/** The site's name, as far as its address tells: "docs.example.com" is "Example". */
export function hostTitle(address: string): string {
  const host = parse(address)?.hostname;
  if (host === undefined) {
    return titleFromWords(
      address
        .replace(/^.*\/\//, '')
        .replace('www.', '')
        .replace(/\..*$/, ''),
    );
  }
  const labels = hostWithLetters(host)
    .replace(/^www\./, '')
    .split('.');
  return titleFromWords(labels.at(-2) ?? labels[0] ?? '');
}

/** The address as browsers show it: "example.com/plans?year=2". */
function shortAddress(address: string): string {
  const host = parse(address)?.hostname ?? '';
  const readable = address.replace(host, hostWithLetters(host));
  return decode(readable.replace(/^https?:\/\/(www\.)?/, '').replace(/\/$/, ''));
}

function titleFromWords(name: string): string {
  return name
    .split(/[-_\s]+/)
    .filter(Boolean)
    .map(capitalize)
    .join(' ');
}

function isMakerPage(url: URL | undefined): boolean {
  return url?.hostname === buildSettings.makerWebHost;
}

/** Other sites may end in the same letters. */
function isMakerUrl(url: URL | undefined): boolean {
  const domain = buildSettings.makerWebHost.replace(/^www\./, '');
  return url?.hostname === domain || Boolean(url?.hostname.endsWith(`.${domain}`));
}

function withScheme(address: string): string {
  return !address || address.startsWith('http') ? address : `https://${address}`;
}

function parse(address: string): URL | undefined {
  return URL.parse(address) ?? undefined;
}

/** Links may carry percent signs that stand for themselves. */
function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return text;
  }
}
