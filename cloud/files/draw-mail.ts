import { decodeText } from '#runtime/text/decode-text.ts';
import { escapePattern } from '#runtime/text/escape-pattern.ts';
import { escapeHtml } from '../server/html-page.ts';

/** A part of a mail, whose bytes are letters from \0 to \xff. */
interface Part {
  headers: ReadonlyMap<string, string>;
  body: string;
}

const shownHeaders = ['From', 'To', 'Cc', 'Date'];

/** Parts within parts. Damaged mails may have any number. */
const deepest = 10;

/** A saved mail as a web page: who has written what to whom, and which files came with it. */
export function drawMail(file: Uint8Array): string {
  const mail = readPart(Buffer.from(file).toString('latin1'));
  const { text, files } = drawParts(mail);
  const lines = shownHeaders.flatMap((name) => {
    const value = mail.headers.get(name.toLowerCase());
    return value ? [[name, decodeHeader(value)]] : [];
  });
  if (files.length > 0) lines.push(['📎', files.join(', ')]);
  const rows = lines.map(
    ([name = '', value = '']) => `<tr><th>${name}</th><td>${escapeHtml(value)}</td></tr>`,
  );
  const subject = escapeHtml(decodeHeader(mail.headers.get('subject') ?? ''));
  // What the mail brings along may hide all that follows it.
  return `<!doctype html><meta charset="utf-8"><title>${subject}</title><style>${look}</style><h1>${subject}</h1><table class="mail">${rows.join('')}</table><hr>${text}`;
}

/** Pages that browsers save whole are written like mails. */
export const readMailPage = (file: Uint8Array) =>
  drawParts(readPart(Buffer.from(file).toString('latin1'))).text;

function drawParts(mail: Part): { text: string; files: string[] } {
  const files: string[] = [];
  const pictures = new Map<string, { name: string; source: string }>();
  const seen = new Set<string>();
  const text = drawPart(mail, { files, pictures }, 0).replace(
    /\bcid:([^"'\s>)]+)/gi,
    (link, coded) => {
      const id = decodeLink(coded);
      const picture = pictures.get(id);
      if (picture) seen.add(id);
      return picture?.source ?? link;
    },
  );
  for (const [id, { name }] of pictures) if (!seen.has(id)) files.push(name);
  return { text, files };
}

const look =
  'body{font:15px sans-serif;margin:24px}h1{font-size:20px}.mail th{text-align:left;vertical-align:top;padding-right:16px}.text{white-space:pre-wrap;overflow-wrap:anywhere}';

function readPart(source: string): Part {
  const end = /\r?\n\r?\n|$/.exec(source);
  const headers = new Map<string, string>();
  // Long lines go on in the next one.
  for (const line of source
    .slice(0, end?.index)
    .replace(/\r?\n[ \t]+/g, ' ')
    .split(/\r?\n/)) {
    const [, name, value = ''] = /^([^\s:]+):\s*(.*)$/.exec(line) ?? [];
    if (name && !headers.has(name.toLowerCase())) headers.set(name.toLowerCase(), value);
  }
  return { headers, body: source.slice((end?.index ?? 0) + (end?.[0].length ?? 0)) };
}

interface Enclosed {
  /** The names of what isn't shown. */
  files: string[];
  /** What the text may show, by the names that it has for them. */
  pictures: Map<string, { name: string; source: string }>;
}

function drawPart(part: Part, enclosed: Enclosed, depth: number): string {
  const type = part.headers.get('content-type') ?? 'text/plain';
  const disposition = part.headers.get('content-disposition') ?? '';
  const name = readValue(disposition, 'filename') ?? readValue(type, 'name');
  const boundary = readValue(type, 'boundary');
  if (/^multipart\//i.test(type) && boundary && depth < deepest) {
    const parts = `\n${part.body}`
      // One that stands within another may begin like it.
      .split(new RegExp(`\\n--${escapePattern(boundary)}(?=--|\\s)`))
      .slice(1)
      .filter((inner) => !inner.startsWith('--'))
      .map((inner) => readPart(inner.replace(/^[^\n]*\n/, '')));
    const isChoice = /^multipart\/alternative/i.test(type);
    return (isChoice ? parts.filter(isReadable).slice(-1) : parts)
      .map((inner) => drawPart(inner, enclosed, depth + 1))
      .join('');
  }
  const isText = /^text\/(?:plain|html)/i.test(type) && !/^attachment/i.test(disposition) && !name;
  if (!isText) {
    // Mails that somebody passes on have no names.
    const subject = /^message\//i.test(type) && readPart(part.body).headers.get('subject');
    const shownName = name ?? (subject ? decodeHeader(subject) : type.replace(/;.*/, ''));
    const id = /<([^>]+)>/.exec(part.headers.get('content-id') ?? '')?.[1];
    const [kind] = /^image\/[\w.+-]+/i.exec(type) ?? [];
    if (id && kind) {
      const source = `data:${kind};base64,${decodeBody(part).toString('base64')}`;
      enclosed.pictures.set(id, { name: shownName, source });
    } else enclosed.files.push(shownName);
    return '';
  }
  const text = decodeBytes(decodeBody(part), readValue(type, 'charset'));
  return /^text\/html/i.test(type) ? text : `<div class="text">${escapeHtml(text)}</div>`;
}

/** Names of pictures may hold signs that links can't. */
function decodeLink(id: string): string {
  try {
    return decodeURIComponent(id);
  } catch {
    return id;
  }
}

/** Mails have the same text in several ways, the best one last. Invitations are among them. */
const isReadable = ({ headers }: Part) =>
  /^(?:text\/(?:plain|html)|multipart\/)/i.test(headers.get('content-type') ?? 'text/plain');

function decodeBody({ headers, body }: Part): Buffer {
  switch (headers.get('content-transfer-encoding')?.trim().toLowerCase()) {
    case 'base64':
      return Buffer.from(body, 'base64');
    case 'quoted-printable':
      return decodeQuoted(body.replace(/=[ \t]*\r?\n/g, ''));
    default:
      return Buffer.from(body, 'latin1');
  }
}

const decodeQuoted = (text: string) =>
  Buffer.from(
    text.replace(/=([\da-f]{2})/gi, (_, code) => String.fromCharCode(Number.parseInt(code, 16))),
    'latin1',
  );

function decodeBytes(bytes: Uint8Array, charset: string | undefined): string {
  if (!charset) return decodeText(bytes);
  try {
    return new TextDecoder(charset).decode(bytes);
  } catch {
    return decodeText(bytes);
  }
}

/** "=?utf-8?Q?M=C3=BCller?=" */
function decodeHeader(value: string): string {
  const text = decodeText(Buffer.from(value, 'latin1'));
  return text
    .replace(/(\?=)\s+(?==\?)/g, '$1')
    .replace(/=\?([^?*]+)[^?]*\?([bq])\?([^?]*)\?=/gi, (_, charset, kind, words) =>
      decodeBytes(
        /b/i.test(kind) ? Buffer.from(words, 'base64') : decodeQuoted(words.replaceAll('_', ' ')),
        charset,
      ),
    );
}

/** 'name="a.pdf"', and "name*=utf-8''a%20b.pdf", which counts more. Long names stand there in pieces. */
function readValue(header: string, name: string): string | undefined {
  const pieces = header.matchAll(
    new RegExp(`;\\s*${name}\\*(\\d+\\*?)?=(?:"([^"]*)"|([^;\\s]+))`, 'gi'),
  );
  const coded = Array.from(pieces, ([, place = '*', quoted, plain = '']) => ({
    order: Number.parseInt(place, 10) || 0,
    text: quoted ?? plain,
    isCoded: place.endsWith('*'),
  })).sort((one, other) => one.order - other.order);
  if (coded.length > 0) {
    const [, charset, start] =
      (coded[0]?.isCoded && /^([^']*)'[^']*'(.*)$/.exec(coded[0].text)) || [];
    const text = coded
      .map((piece, index) => (index === 0 && start !== undefined ? start : piece.text))
      .map((part, index) => (coded[index]?.isCoded ? part.replaceAll('%', '=') : part))
      .join('');
    return decodeBytes(decodeQuoted(text), charset);
  }
  const [, quoted, plain] =
    new RegExp(`;\\s*${name}=(?:"([^"]*)"|([^;\\s]+))`, 'i').exec(header) ?? [];
  const value = quoted ?? plain;
  return value && decodeHeader(value);
}
