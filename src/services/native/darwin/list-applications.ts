/*
 * Lists the installed applications and settings pages of a Mac by asking the system's metadata
 * index, then adds an icon and URL schemes to each. Entries outside the known application folders
 * are dropped before that costlier step. Several applications are completed at once, so they come
 * out in the order in which they are finished, not in that of the query. One that takes too long
 * is still listed, only without these extras.
 */
import { homedir } from 'node:os';
import { basename, join } from 'node:path';
import { filter, map, mergeMap, type Observable } from 'rxjs';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { withTimeLimit } from '#runtime/time-limit.ts';
import type { ApplicationIconCache } from '../application-icon-cache.ts';
import type { DesktopApplication } from '../contract.ts';
import { getApplicationIcon } from './application-icon.ts';
import type { MacTools } from './mac-tools.ts';
import { queryMetadata } from './metadata-query.ts';
import { readPropertyList } from './property-list.ts';

/** What the paths of installed applications begin with. Others, as those in a download, stay out. */
const applicationFolders = [
  '/Applications',
  '/System/Applications',
  '/System/Library/CoreServices/Applications/',
  '/System/Library/CoreServices/Finder.app',
  join(homedir(), 'Applications'),
];

/** Milliseconds for the icon and the schemes of one application. */
const timeLimitMs = 5000;

/** Applications whose icons are converted at a time. */
const concurrency = 4;

const log = tagged('native/darwin/applications');

export function listMacApplications(
  icons: Pick<ApplicationIconCache, 'find' | 'store'>,
  tools: MacTools,
): Observable<DesktopApplication> {
  return queryMetadata(tools.mdfind, {
    query: 'kind:application OR kind:preferences',
    attributes: ['kMDItemVersion', 'kMDItemDisplayName', 'kMDItemContentType'],
  }).pipe(
    filter(({ path }) => applicationFolders.some((folder) => path.startsWith(folder))),
    map(({ path, attributes }): DesktopApplication => {
      // Without a display name the file name serves: "/Applications/Notes.app" gives "Notes".
      const name = attributes.get('kMDItemDisplayName') ?? basename(path, '.app');
      const version = attributes.get('kMDItemVersion');
      return {
        name: String(name).replace('.prefPane', ''),
        path,
        type: String(attributes.get('kMDItemContentType')).includes('pref')
          ? 'SETTING'
          : 'APPLICATION',
        ...(typeof version === 'string' && { version }),
        icon: '',
        protocol: [],
      };
    }),
    mergeMap((application) => complete(application, icons, tools), concurrency),
  );
}

/** The application with its icon and schemes, if they can be had in time. */
async function complete(
  application: DesktopApplication,
  icons: Pick<ApplicationIconCache, 'find' | 'store'>,
  tools: MacTools,
): Promise<DesktopApplication> {
  // One for each application, so that giving up on a slow one leaves the conversions of the others
  // running.
  const abort = new AbortController();
  try {
    const options = { icons, tools, signal: abort.signal };
    // Both parts handle most failures themselves, with an empty string or an empty list, so a
    // missing icon doesn't cost the schemes and the reverse.
    const work = Promise.all([
      getApplicationIcon(application.path, options),
      readUrlSchemes(application, tools),
    ]);
    const [icon, protocol] = await withTimeLimit(work, timeLimitMs);
    return { ...application, icon, protocol };
  } catch (error) {
    // Running out of time doesn't end the work by itself. The abort stops the converting tool,
    // after which `getApplicationIcon` removes its temporary folder.
    abort.abort();
    const text = 'application processing failed, returning application with no icon or protocols';
    log.warnLocal(text, application, error);
    // Returned rather than thrown, because a rejection inside `mergeMap` would end the whole list.
    // The icon is still empty here and so are the schemes.
    return application;
  }
}

async function readUrlSchemes(
  { path }: Pick<DesktopApplication, 'path'>,
  tools: MacTools,
): Promise<string[]> {
  try {
    const info = await readPropertyList(join(path, 'Contents/Info.plist'), tools);
    const types =
      isRecord(info) && Array.isArray(info.CFBundleURLTypes) ? info.CFBundleURLTypes : [];
    // Joins the schemes of all entries into one list: one entry with "http" and "https" and
    // another with "ftp" give three schemes. An entry without a list of schemes throws, and the
    // result is then empty for the whole application.
    return types.flatMap((type: unknown) => {
      const schemes = isRecord(type) ? type.CFBundleURLSchemes : undefined;
      if (!Array.isArray(schemes)) throw new Error('A type of address without schemes');
      return schemes.map(String);
    });
  } catch {
    // Also the answer for a bundle whose property list can't be read, which then counts as opening
    // no addresses.
    return [];
  }
}
