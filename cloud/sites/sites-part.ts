/*
 * Takes the address of a sample site out of the path of a request and looks for something to show
 * there. The handler asks in a fixed order: items of the workspace, help articles, shared files,
 * meetings. The first that has an answer ends the search, and a page with status 404 closes the
 * list. Content from the workspace and the calendar becomes a SiteContent, which sitePage dresses
 * in the look of the host.
 */
import { type CalendarEntry, eventsOf } from '../calendar/events.ts';
import type { CloudPart } from '../cloud-part.ts';
import { answerSharedFile } from '../files/shared-file-page.ts';
import { placeOfSharedLink } from '../files/shared-links.ts';
import { sampleUsers } from '../sample-team.ts';
import { escapeHtml } from '../server/html-page.ts';
import type { Store } from '../store/store.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { Workspace } from '../workspace/workspace.ts';
import { drawItem, tellPeriod, toSitePath } from './draw-item.ts';
import { findHelpArticle } from './help-articles.ts';
import { type SiteContent, sitePage } from './site-page.ts';
import { signOf } from './site-signs.ts';

/**
 * Both the key of the route and the length that is cut off the path, so the two cannot drift
 * apart.
 */
const address = '/sites/';
const oneDay = 24 * 60 * 60_000;

/**
 * The sites of the sample company's apps, whose hosts end in ".example" and exist nowhere:
 * "/sites/notes.example/harbor-buoy/plan". They show the samples to everybody, and of what a user has
 * written only the name.
 */
export const sites: CloudPart = {
  pages: {
    [address]: ({ url, headers }, context) => {
      const { store } = context;
      const { pathname, search } = new URL(url);
      const place = URL.parse(`https://${pathname.slice(address.length)}${search}`);
      const host = place?.hostname ?? '';
      const item = place && findItem(place, store);
      // The pages need no sign-in, so an item that a user wrote is not drawn here. The search goes
      // on with the steps below.
      if (item && !item.isUserWork) return sitePage(host, drawItem(item, store));
      const article = place && findHelpArticle(place, headers.get('accept-language'));
      if (article) return sitePage(host, article);
      const file = place && answerSharedFile(place, context);
      if (file) return file;
      const event = place && findEvent(place);
      if (event) return sitePage(host, drawEvent(event));
      const { name } = signOf(host);
      return sitePage(host, {
        title: name,
        status: 404,
        content: `<h1>${escapeHtml(name)}</h1>
          <p>There is nothing to see here: this site belongs to the samples. What you and your team have written is in Vesk.</p>`,
      });
    },
  },
};

/**
 * A path, from a shared link or a folder address, settles the matter: if nothing lies there, the
 * address itself is not tried. Otherwise the address is looked up twice, since href is
 * percent-encoded and an item's address may be kept with plain letters.
 */
function findItem({ href, host, pathname }: URL, store: Store): WorkspaceItem | undefined {
  const workspace = new Workspace(store);
  const path = placeOfSharedLink(href)?.path ?? folderOnWeb(host, pathname);
  if (path) return workspace.findByPath(path);
  return workspace.findByUrl(href) ?? workspace.findByUrl(decodeURI(href));
}

/** In the calendar of one of the sample users, whose number is part of the id. */
function findEvent({ host, pathname }: URL): CalendarEntry | undefined {
  const id = decodeURIComponent(pathname.slice('/event/'.length));
  // An id that holds "-12-2025-03-10" gives the uid "12" and the day "2025-03-10". Without a match
  // both are undefined and the next check ends the search.
  const [, uid, day] = /-(\d+)-(\d{4}-\d\d-\d\d)/.exec(id) ?? [];
  const user = sampleUsers.find((candidate) => candidate.uid === uid);
  if (host !== 'calendar.example' || !user || !day) return undefined;
  // The meeting may have begun on the day before or after, as seen from here.
  const around = { start: Date.parse(day) - oneDay, end: Date.parse(day) + 2 * oneDay };
  // A bare date is parsed as UTC, so for 2025-03-10 the range runs from the start of 9 March to
  // the start of 12 March. The full id then picks the one meeting among those days.
  return eventsOf(user, around).find((event) => event.id === id);
}

/**
 * The description goes in as HTML, while title, guests and names of attachments are plain text and
 * get escaped.
 */
function drawEvent({ title, description, ...event }: CalendarEntry): SiteContent {
  // In UTC, so that the date does not shift with the time zone of the machine. It is shown for
  // all-day events only; others show their period.
  const day = new Date(event.start).toLocaleDateString('en', {
    dateStyle: 'full',
    timeZone: 'UTC',
  });
  const links = event.attachments.map(
    ({ title: name, url }) => `<li><a href="${toSitePath(url)}">${escapeHtml(name)}</a></li>`,
  );
  const guests = event.guests.map(({ name }) => escapeHtml(name)).join(', ');
  return {
    title,
    content: `<h1>${escapeHtml(title)}</h1>
      <p><strong>${event.isAllDay ? day : tellPeriod(event.start, event.end)}</strong></p>
      <small>${guests}</small>${description}<ul>${links.join('')}</ul>`,
  };
}

/** The team's folder, as the maker's web site shows it. */
function folderOnWeb(host: string, pathname: string): string | undefined {
  // "/home/Projects/Atlas%20pricing" becomes "/Projects/Atlas pricing". "/home" alone does not
  // match, which leaves it to the search by address.
  const [, path] = /^\/home(\/.+)$/.exec(pathname) ?? [];
  return host.endsWith('havlund.example') && path ? decodeURIComponent(path) : undefined;
}
