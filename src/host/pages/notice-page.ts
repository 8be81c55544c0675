import type { ServerResponse } from 'node:http';

/** What somebody reads in their own browser where there is no page of the application. */
export interface Notice {
  title: string;
  text: string;
  /** Where the user can go on, below the text. */
  link?: { href: string; text: string };
}

/** Ends the connection as well, whatever is still being sent there. */
export function sendNotice(response: ServerResponse, status: number, notice: Notice) {
  response
    .writeHead(status, {
      'content-type': 'text/html; charset=utf-8',
      'cache-control': 'no-store',
      'content-security-policy':
        "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'none'",
      connection: 'close',
    })
    .end(noticePage(notice));
}

export function noticePage({ title, text, link }: Notice): string {
  return `<!doctype html>
<html lang="en">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style>${style}</style>
</head>
<body>
  <main>
    <h1>${title}</h1>
    <p>${text}</p>
    ${link ? `<a href="${link.href}">${link.text}</a>` : ''}
  </main>
</body>
</html>`;
}

/** Like the page of the sign-in, after which it is seen most. */
const style = `
:root { color-scheme: light dark; }
* { box-sizing: border-box; margin: 0; }
body {
  display: grid;
  place-items: center;
  min-height: 100vh;
  padding: 24px;
  background: light-dark(#f7f6f5, #1a1917);
  color: light-dark(#1e1d1b, #f3f2f0);
  font: 14px/20px 'Inter Variable', Inter, system-ui, sans-serif;
}
main {
  width: min(420px, 100%);
  padding: 32px;
  border: 1px solid light-dark(#e3e1de, #42403d);
  border-radius: 16px;
  background: light-dark(#ffffff, #242321);
}
h1 { margin-bottom: 12px; font-size: 20px; line-height: 28px; font-weight: 600; }
p { color: light-dark(#65625d, #b3b0ab); }
a { display: inline-block; margin-top: 16px; color: inherit; font-weight: 600; }
`;
