import Papa from 'papaparse';
import { escapeHtml } from '../server/html-page.ts';
import { findFilm } from './find-film.ts';
import { extensionOf, mediaTypeOf } from './media-types.ts';
import { listArchive } from './zip-archive.ts';

interface View {
  body: Uint8Array<ArrayBuffer>;
  type: string;
}

export type ViewName = keyof typeof contentViews;

/** What clients get of a file: itself, or something made from it. */
export const contentViews = {
  file: (content: Uint8Array<ArrayBuffer>, name: string): View => ({
    body: content,
    type: mediaTypeOf(name),
  }),
  /** The file as a web page. */
  page: async (content: Uint8Array<ArrayBuffer>, name: string): Promise<View> => ({
    body: toBytes(await drawPage(new TextDecoder().decode(content), extensionOf(name))),
    type: 'text/html; charset=utf-8',
  }),
  /** The film at the end of a motion photo. */
  film: (content: Uint8Array<ArrayBuffer>): View => ({
    body: content.subarray(findFilm(content)?.offset),
    type: 'video/mp4',
  }),
  /** The list of what is in an archive. */
  archive: (content: Uint8Array<ArrayBuffer>): View => ({
    body: toBytes(JSON.stringify(listArchive(content))),
    type: 'application/json',
  }),
} as const;

async function drawPage(text: string, extension: string): Promise<string> {
  switch (extension) {
    case 'csv':
    case 'tsv':
      return drawTable(text);
    case 'md':
    case 'markdown':
      return drawMarkdown(text);
    default:
      return text;
  }
}

/** The library that draws it is loaded with the first such file. */
async function drawMarkdown(children: string): Promise<string> {
  const [{ createElement }, { renderToStaticMarkup }, { default: Markdown }, { default: gfm }] =
    await Promise.all([
      import('react'),
      import('react-dom/server'),
      import('react-markdown'),
      import('remark-gfm'),
    ]);
  return renderToStaticMarkup(createElement(Markdown, { remarkPlugins: [gfm], children }));
}

/** Rows that a browser can draw at once. */
const longestTable = 2000;

function drawTable(text: string): string {
  const { data } = Papa.parse<string[]>(text, { skipEmptyLines: true, preview: longestTable });
  const row = (cells: readonly string[], tag: 'th' | 'td') =>
    `<tr>${cells.map((cell) => `<${tag}>${escapeHtml(cell)}</${tag}>`).join('')}</tr>`;
  const [head = [], ...rows] = data;
  return `<table><thead>${row(head, 'th')}</thead><tbody>${rows.map((cells) => row(cells, 'td')).join('')}</tbody></table>`;
}

function toBytes(text: string): Uint8Array<ArrayBuffer> {
  return new TextEncoder().encode(text);
}
