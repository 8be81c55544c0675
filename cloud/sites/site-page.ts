/*
 * Builds the whole HTML page around a piece of content and returns it as a response. The host
 * alone decides the look: signOf turns it into the name, colour and picture that fill the header,
 * the tab and the "--app" variable of the style sheet. Title, name and place are escaped here,
 * while content and lang go in as they are, so a caller has to escape whatever it puts into them.
 * The content security policy sent along limits what that content can load.
 */
import { randomBytes } from 'node:crypto';
import { escapeHtml } from '../server/html-page.ts';
import { signOf } from './site-signs.ts';

/**
 * Only title and content are required. The defaults for the rest are set where sitePage takes the
 * object apart.
 */
export interface SiteContent {
  /**
   * Plain text, escaped by sitePage. A heading inside content needs its own escaping by the
   * caller.
   */
  title: string;
  /** HTML. */
  content: string;
  /** Where in the app it is: a channel, a folder. Stands beside the app's name. */
  place?: string;
  status?: number;
  /** English otherwise. */
  lang?: string;
}

/** A page of one of the team's apps. Pictures and recordings are part of it. */
export function sitePage(
  host: string,
  { title, content, place = '', status = 200, lang = 'en' }: SiteContent,
): Response {
  const { name, color, picture } = signOf(host);
  // Made anew for each response, because the style element and the policy header must carry the
  // same value. Without a match the browser drops the whole style sheet.
  const nonce = randomBytes(16).toString('base64');
  const html = `<!doctype html>
<html lang="${lang}">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width">
  <title>${escapeHtml(title)} · ${escapeHtml(name)}</title>
  <link rel="icon" href="data:image/svg+xml,${encodeURIComponent(picture)}">
  <style nonce="${nonce}">:root { --app: ${color}; }${style}</style>
</head>
<body>
  <header>${picture}<strong>${escapeHtml(name)}</strong><span>${escapeHtml(place)}</span></header>
  <main>${content}</main>
  <footer>A page of the sample company Brightwater, which lives on this computer.</footer>
</body>
</html>`;
  // Nothing loads unless the policy names it: pictures and recordings have to be "data:"
  // addresses, scripts do not run, and "style" attributes inside content have no effect. Other
  // sites cannot put the page in a frame.
  return new Response(html, {
    status,
    headers: {
      'content-type': 'text/html; charset=utf-8',
      'cache-control': 'no-store',
      'content-security-policy': `default-src 'none'; style-src 'nonce-${nonce}'; img-src data:; media-src data:; frame-ancestors 'none'`,
    },
  });
}

/**
 * Shared by all pages; only "--app" differs and is set in front of it. Without the "color-scheme"
 * line, light-dark() would give the light colour in dark mode too.
 */
const style = `
:root {
  color-scheme: light dark;
  --page: light-dark(#f6f5f3, #191817);
  --card: light-dark(#ffffff, #242322);
  --border: light-dark(#e2dfdb, #403e3b);
  --text: light-dark(#1e1d1b, #f2f1ef);
  --quiet: light-dark(#65625d, #b3b0ab);
}
* { box-sizing: border-box; }
body {
  margin: 0;
  background: var(--page);
  color: var(--text);
  font: 16px/26px "Inter Variable", Inter, system-ui, sans-serif;
}
header {
  display: flex;
  align-items: center;
  gap: 12px;
  padding: 12px 24px;
  background: var(--app);
  color: #ffffff;
}
header svg { width: 32px; height: 32px; border-radius: 8px; outline: 1px solid rgb(255 255 255 / 40%); }
header span { opacity: 0.85; }
main {
  width: min(760px, calc(100% - 32px));
  margin: 32px auto 16px;
  padding: 32px;
  border: 1px solid var(--border);
  border-radius: 12px;
  background: var(--card);
}
h1 { margin: 0 0 8px; font-size: 26px; line-height: 34px; overflow-wrap: anywhere; }
h2 { margin: 28px 0 4px; font-size: 18px; }
p { margin: 12px 0; overflow-wrap: anywhere; }
small, footer { color: var(--quiet); font-size: 14px; line-height: 20px; }
footer { padding: 0 16px 32px; text-align: center; }
a { color: inherit; text-decoration-color: var(--app); text-decoration-thickness: 2px; }
img, video, audio { display: block; width: 100%; margin: 20px 0; border-radius: 8px; }
table { width: 100%; margin: 20px 0; border-collapse: collapse; }
th, td { padding: 8px 12px; border: 1px solid var(--border); text-align: start; }
article { margin: 8px -16px; padding: 8px 16px; border-radius: 8px; }
article p { margin: 0; }
article.wanted { background: var(--page); box-shadow: inset 3px 0 var(--app); }
.state { padding: 2px 10px; border-radius: 999px; background: var(--app); color: #ffffff; }
.slide {
  display: grid;
  place-items: center;
  aspect-ratio: 16 / 9;
  margin: 16px 0;
  padding: 32px;
  border-radius: 8px;
  background: var(--app);
  color: #ffffff;
  font-size: 22px;
  line-height: 32px;
  text-align: center;
}
`;
