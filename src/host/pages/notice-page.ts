import type { ServerResponse } from 'node:http';

/** What somebody reads in their own browser where there is no page of the application. */
export interface Notice {
  title: string;
  text: string;
}

/** Ends the connection as well, whatever is still being sent there. */
export function sendNotice(response: ServerResponse, status: number, { title, text }: Notice) {
  response
    .writeHead(status, {
      'content-type': 'text/html; charset=utf-8',
      'cache-control': 'no-store',
      'content-security-policy':
        "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'none'",
      connection: 'close',
    })
    .end(`<!doctype html>
<html lang="en">
<head>
  <meta name="viewport" content="width=device-width">
  <title>${title}</title>
  <style>${style}</style>
</head>
<body>
  <main>
    <h1>${title}</h1>
    <p>${text}</p>
  </main>
</body>
</html>`);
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
`;
