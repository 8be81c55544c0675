/*
 * Draws a workspace item as the HTML of a page, with a layout chosen by its kind. drawItem()
 * prepares a heading, a byline and a frame, and the helpers fill in the rest: a message brings its
 * whole channel, a folder its files, other kinds their own body. Channels and folders are read
 * from the store at each call, and nothing is kept between calls. Text of an item is escaped where
 * it enters the markup, while the title in the result stays plain text.
 */
import { escapeHtml } from '../server/html-page.ts';
import type { Store } from '../store/store.ts';
import type { WorkspaceItem } from '../workspace/generate-items.ts';
import { contentsOf, pictureOf } from '../workspace/sample-files.ts';
import { Workspace } from '../workspace/workspace.ts';
import type { SiteContent } from './site-page.ts';

const mostListed = 50;

/** An item as the app that it is in would show it. */
export function drawItem(item: WorkspaceItem, store: Store): SiteContent {
  const heading = `<h1>${escapeHtml(item.title)}</h1>`;
  const byline = `<small>${escapeHtml(item.author.name)}, ${tellTime(item.updatedAt)}</small>`;
  const frame = { title: item.title, place: item.project };
  // Messages and channels leave the frame and heading above unused, since drawChannel() names the
  // page after the channel.
  switch (item.kind) {
    case 'message':
    case 'channel':
      return drawChannel(item, store);
    case 'issue':
      return {
        ...frame,
        content: `${heading}<span class="state">${escapeHtml(item.status ?? '')}</span>
          ${toHtml(item.body)}${byline}`,
      };
    case 'event':
      return { ...frame, content: `${heading}${drawEvent(item)}${toHtml(item.body)}` };
    case 'presentation': {
      const slides = item.body
        .split('\n')
        .map((line) => `<div class="slide">${escapeHtml(line)}</div>`);
      return { ...frame, content: `${heading}${byline}${slides.join('')}` };
    }
    // Lists the files in the folder; the folder's own body isn't shown.
    case 'folder':
      return { ...frame, content: `${heading}${listFolder(item, store)}` };
    default:
      return { ...frame, content: `${heading}${byline}${drawContents(item)}` };
  }
}

/** All that is said there; whoever looks for one message sees what it answers to. */
function drawChannel(wanted: WorkspaceItem, store: Store): SiteContent {
  const { channel = '' } = wanted;
  const filters = [{ filter: { '.tag': 'channel_filter', channel_name: channel } }];
  // The limit applies before messages are picked out, so fewer than 50 can remain. The order in
  // which the workspace lists them is then turned round.
  const said = new Workspace(store)
    .list({ filters, limit: mostListed })
    .filter(({ kind }) => kind === 'message')
    .reverse()
    .map(
      ({ id, author, updatedAt, body }) =>
        `<article${id === wanted.id ? ' class="wanted"' : ''}>
          <strong>${escapeHtml(author.name)}</strong> <small>${tellTime(updatedAt)}</small>
          ${toHtml(body)}
        </article>`,
    );
  const title = `# ${channel}`;
  return { title, place: wanted.project, content: `<h1>${escapeHtml(title)}</h1>${said.join('')}` };
}

function drawEvent({ startsAt = 0, endsAt = 0, attendees = [] }: WorkspaceItem): string {
  const guests = attendees.map(({ name }) => escapeHtml(name)).join(', ');
  return `<p><strong>${tellPeriod(startsAt, endsAt)}</strong></p><small>${guests}</small>`;
}

function listFolder({ path = '' }: WorkspaceItem, store: Store): string {
  const files = new Workspace(store)
    .list({ folders: [path], limit: mostListed })
    .filter(({ kind }) => kind === 'file')
    .map(
      ({ title, url }) =>
        `<li><a href="${escapeHtml(toSitePath(url))}">${escapeHtml(title)}</a></li>`,
    );
  return `<ul>${files.join('')}</ul>`;
}

function drawContents(item: WorkspaceItem): string {
  const { mimeType = '', title, transcript = [] } = item;
  const spoken = [
    toHtml(item.body),
    ...transcript.map(
      ({ start, text }) => `<p><small>${tellSeconds(start)}</small> ${escapeHtml(text)}</p>`,
    ),
  ];
  // The order of the cases matters: a picture wins over the MIME type, then comes audio, then
  // tables, and everything else is text. Transcript lines appear only with pictures and audio.
  const picture = pictureOf(item);
  if (picture) {
    // The bytes are written into the page itself, so the browser needs no second request for them.
    const source = toDataUrl('image/png', picture);
    return `<img src="${source}" alt="${escapeHtml(item.ocrText ?? title)}">${spoken.join('')}`;
  }
  if (mimeType.startsWith('audio/')) {
    return `<audio controls src="${toDataUrl(mimeType, contentsOf(item))}"></audio>${spoken.join('')}`;
  }
  return mimeType === 'text/csv' ? drawTable(item.body) : toHtml(item.body);
}

/** No cell of the sample tables has a line break. */
function drawTable(csv: string): string {
  const rows = csv
    .split('\n')
    .map((line) =>
      [...line.matchAll(/"([^"]*)"|([^,]+)/g)].map(([, quoted, plain]) =>
        escapeHtml(quoted ?? plain ?? ''),
      ),
    );
  // Cells arrive escaped and mustn't be escaped again here.
  const draw = (cells: readonly string[], tag: string) =>
    `<tr>${cells.map((cell) => `<${tag}>${cell}</${tag}>`).join('')}</tr>`;
  const [head = [], ...others] = rows;
  return `<table>${draw(head, 'th')}${others.map((cells) => draw(cells, 'td')).join('')}</table>`;
}

/** Paragraphs, headings and lists, as the sample texts have them. */
function toHtml(text: string): string {
  // Blank lines separate the blocks, and each block is judged by itself. "# Plan", "- a" and "- b"
  // on successive lines become a heading and a list of two; one line without a dash would turn all
  // of them into a paragraph with line breaks.
  return text
    .split(/\n{2,}/)
    .map((paragraph) => {
      const [first = '', ...others] = paragraph.split('\n');
      const [, heading] = /^#+ (.+)/.exec(first) ?? [];
      const lines = heading ? others : [first, ...others];
      // The length is checked because every() is true for an empty array, and a heading that
      // stands alone would get an empty list below it.
      const isList = lines.length > 0 && lines.every((line) => line.startsWith('- '));
      const written = isList
        ? `<ul>${lines.map((line) => `<li>${escapeHtml(line.slice(2))}</li>`).join('')}</ul>`
        : lines.length > 0
          ? `<p>${lines.map(escapeHtml).join('<br>')}</p>`
          : '';
      return (heading ? `<h2>${escapeHtml(heading)}</h2>` : '') + written;
    })
    .join('');
}

/** Sample sites link to each other, wherever the cloud is. */
export function toSitePath(url: string): string {
  const { host, pathname } = new URL(url);
  return `/sites/${host}${pathname}`;
}

function toDataUrl(type: string, contents: Uint8Array): string {
  return `data:${type};base64,${Buffer.from(contents).toString('base64')}`;
}

function tellTime(time: number): string {
  return new Date(time).toLocaleString('en', { dateStyle: 'full', timeStyle: 'short' });
}

/** For a period within one day. */
export function tellPeriod(start: number, end: number): string {
  return `${tellTime(start)} – ${new Date(end).toLocaleTimeString('en', { timeStyle: 'short' })}`;
}

function tellSeconds(seconds: number): string {
  // 125 gives "2:05". Minutes aren't carried over into hours, so 3725 gives "62:05".
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
}
