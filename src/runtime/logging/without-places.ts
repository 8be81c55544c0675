/**
 * A text as it may leave this machine. Stacks and system errors name files and with them the user, and
 * the addresses that something was asked at. Places in our own code stay, seen from the application.
 * Errors of parsers quote what they were given, which may be the user's own text.
 */
export function withoutPlaces(text: string): string {
  return text
    .replace(quotedJson, 'Unexpected token in JSON')
    .replace(quotedAddress, '$1"[text]"')
    .replace(pageFrames, '$1')
    .replace(quotedPaths, hideFolder)
    .replace(singlyQuotedPaths, hideFolder)
    .replace(enclosedPaths, hideFolder)
    .replace(plainPaths, hideFolder)
    .replace(links, hidden)
    .replace(hostNames, `$1${hidden}`)
    .replace(hostNumbers, hidden);
}

const hidden = '[address]';

// The text may be JSON, where a line ends with a backslash and a letter.

/** JSON that can't be read: a short one is quoted as a whole. */
const quotedJson = /Unexpected token .{1,12}?, .{1,500}? is not valid JSON/gs;

/** The fields of an error that tell what was no address, and what it should have been added to. */
const quotedAddress =
  /("code":"ERR_INVALID_URL","input":)"(?:[^"\\]|\\.)*"(?:,"base":"(?:[^"\\]|\\.)*")?/g;

/** Where a script of a page is: "http://app.localhost/assets/index.js:1:200". */
const pageFrames = /\bhttps?:\/\/[^\s/"'()]+\/([^\s?#"'()]*:\d+:\d+)/g;

/** In quotes, as system errors and their fields have it, a path may hold spaces, brackets and apostrophes. */
const quotedPaths = /(")((?:file:\/\/)?\/[^"\n\\]*)/g;
const singlyQuotedPaths = /(')((?:file:\/\/)?\/(?:[^"'\n\\]|'(?=\p{L}))*)/gu;

/** In brackets, and in quotes elsewhere, it may at least hold spaces. */
const enclosedPaths = /(["'(])((?:file:\/\/)?(?:\/[^"'()\n\\]*|[A-Z]:\\[^"'()\n]*))/g;
const plainPaths = /(^|[\s=,])((?:file:\/\/)?(?:\/[^\s"'()\\]*|[A-Z]:\\[^\s"'()]*))/g;

/** Links of every scheme, and mail addresses. */
const links = /\b[a-z][a-z\d+.-]{1,30}:\/\/[^\s"'<>()\\]+|[\w.+-]{1,64}@[\w-]+\.[\w.-]+/gi;

/** Names of hosts, as system errors and their fields have them. */
const hostNames = /((?:ENOTFOUND|EAI_AGAIN) |"(?:hostname|host|address)":")[^\s"]+/g;

/** Addresses of the internet protocol, with their port. */
const hostNumbers =
  /(?<![\w.:])(?:\d{1,3}(?:\.\d{1,3}){3}(?::\d+)?(?![\w.])|[\da-f:]{0,39}::[\da-f:.]{0,39}(?![\w:]))/gi;

const home = typeof process === 'undefined' ? '' : (process.env?.HOME ?? process.env?.USERPROFILE);

/** Where systems keep what belongs to users. Other paths may be routes of the cloud or of a page. */
const userFolders =
  /^(?:\/(?:home|Users|root|tmp|var|media|mnt|run|opt|usr|srv|private|Volumes)\/|[A-Z]:\\)/;

function hideFolder(_: string, before: string, path: string): string {
  return before + withoutFolder(path);
}

function withoutFolder(path: string): string {
  const [place, line] = /:\d+:\d+/.exec(path) ? splitAtLine(path) : [path, ''];
  const file = place.replace(/^file:\/\//, '');
  if (line) return withinApplication(file) + line;
  const isOfUser = userFolders.test(file) || (home && home !== '/' && file.startsWith(home));
  return isOfUser || file !== place ? '[path]' : path;
}

function splitAtLine(path: string): [place: string, line: string] {
  const at = path.search(/:\d+:\d+/);
  return [path.slice(0, at), path.slice(at)];
}

/** The path within the application. Of files that lie elsewhere only the name is left. */
function withinApplication(file: string): string {
  const folders = file.split(/[\\/]+/);
  // Each build has a folder of its own, whose name says nothing.
  const build = folders.lastIndexOf('.builds') + 1;
  const start = Math.max(
    build && build + 1,
    folders.lastIndexOf('src'),
    folders.indexOf('node_modules'),
  );
  return folders.slice(start > 0 ? start : -1).join('/');
}
