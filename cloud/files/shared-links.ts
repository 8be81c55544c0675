/** Pages of files and folders on the maker's web site, which the application knows by their form. */
const webOrigin = 'https://www.havlund.example';

export interface SharedPlace {
  kind: 'file' | 'folder';
  path: string;
}

/** The address alone opens nothing: whoever follows it has to be signed in. */
export function sharedLinkTo({ kind, path }: SharedPlace): string {
  const token = Buffer.from(path).toString('base64url');
  const name = encodeURIComponent(path.slice(path.lastIndexOf('/') + 1));
  return `${webOrigin}/shared/${kind === 'folder' ? 'fo' : 'fi'}/${token}/${name}`;
}

/** Where it led when it was made: see `CloudFiles.findShared`. */
export function placeOfSharedLink(url: string): SharedPlace | undefined {
  const [, kind, token = ''] = /\/shared\/(fo|fi)\/([\w-]+)/.exec(url) ?? [];
  if (!kind || !url.startsWith(`${webOrigin}/`)) return undefined;
  const path = Buffer.from(token, 'base64url').toString();
  return { kind: kind === 'fo' ? 'folder' : 'file', path };
}
