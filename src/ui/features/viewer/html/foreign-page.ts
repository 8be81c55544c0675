/** Images may stand in the page itself. Everything else would tell others who reads it, and when. */
const policy = [
  "default-src 'none'",
  'img-src data:',
  'font-src data:',
  'media-src data:',
  "style-src 'unsafe-inline'",
].join('; ');

/** Whatever could load something, or lead the frame elsewhere. */
const forbidden = 'script, base, link, meta[http-equiv], iframe, frame, object, embed, portal';

/**
 * Somebody's web page as a document for a sandboxed frame: it looks as it was made, and can do nothing. A
 * click on a link would put an error page in its place, so links lead to a new window, which no sandboxed
 * frame may open.
 */
export function buildForeignPage(html: string): string {
  const page = new DOMParser().parseFromString(html, 'text/html');
  for (const element of page.querySelectorAll(forbidden)) element.remove();
  for (const element of page.querySelectorAll('[target]')) element.removeAttribute('target');
  // Links to another place of the page stay in it.
  for (const link of page.querySelectorAll('a[href^="#"]')) {
    const place = link.getAttribute('href');
    link.setAttribute('href', `about:srcdoc${place}`);
    link.setAttribute('target', '_self');
  }
  const security = page.createElement('meta');
  security.httpEquiv = 'Content-Security-Policy';
  security.content = policy;
  const base = page.createElement('base');
  base.target = '_blank';
  page.head.prepend(security, base);
  return `<!doctype html>${page.documentElement.outerHTML}`;
}
