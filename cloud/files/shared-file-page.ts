import type { RequestContext } from '../request-context.ts';
import { escapeHtml } from '../server/html-page.ts';
import { type SiteContent, sitePage } from '../sites/site-page.ts';
import { CloudFiles } from './cloud-files.ts';
import { downloadAddress } from './downloads.ts';

/**
 * Where the shared link of a file leads: who has it learns the name, and who is signed in gets the file.
 * Undefined for other addresses and for files that are gone.
 */
export function answerSharedFile(link: URL, context: RequestContext): Response | undefined {
  const file = new CloudFiles(context.store).findShared(link.href);
  if (file?.['.tag'] !== 'file') return undefined;
  const name = escapeHtml(file.name);
  const page = (content: string, status = 200): SiteContent => {
    return { title: file.name, status, content: `<h1>${name}</h1>${content}` };
  };
  if (!link.searchParams.has('download')) {
    return sitePage(link.host, page('<p><a href="?download">Download</a></p>'));
  }
  if (!context.isSignedIn) {
    const text = '<p>Only people who are signed in get this file. Look at it in Vesk.</p>';
    return sitePage(link.host, page(text, 401));
  }
  return new Response(null, { status: 302, headers: { location: downloadAddress(file, context) } });
}
