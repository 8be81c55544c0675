import { randomBytes } from 'node:crypto';
import { pageStyle } from './page-style.ts';

/** A page for people, styled like the sign-in. The title and the content are HTML. */
export function htmlPage(
  title: string,
  content: string,
  script = '',
  status = 200,
  language = 'en',
): Response {
  const nonce = randomBytes(16).toString('base64');
  const html = `<!doctype html>
<html lang="${language}">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style nonce="${nonce}">${pageStyle}</style>
</head>
<body>
  <main>${content}</main>
  <script nonce="${nonce}">${script}</script>
</body>
</html>`;
  return new Response(html, {
    status,
    headers: {
      'content-type': 'text/html; charset=utf-8',
      'cache-control': 'no-store',
      // Another page could otherwise show this one invisibly and catch the click on "Allow".
      'content-security-policy': `default-src 'none'; style-src 'nonce-${nonce}'; script-src 'nonce-${nonce}'; frame-ancestors 'none'`,
    },
  });
}

export function escapeHtml(text: string): string {
  return text.replace(/[&<>"']/g, (character) => `&#${character.charCodeAt(0)};`);
}
