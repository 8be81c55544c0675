import DOMPurify from 'dompurify';

const policy = [
  "default-src 'none'",
  'img-src data: blob:',
  "style-src 'unsafe-inline'",
  "connect-src 'none'",
  "frame-src 'none'",
  "form-action 'none'",
  "base-uri 'none'",
].join('; ');

/** Whatever could run, load or ask for something. */
const forbiddenElements = [
  'base',
  'button',
  'embed',
  'form',
  'iframe',
  'input',
  'link',
  'meta',
  'object',
  'script',
  'select',
  'style',
  'textarea',
];

// The frame is another document: the tokens of the page don't reach into it.
const styleSheet = `
:root { color-scheme: light dark; }
body { margin: 0; color: #1e1919; background: #fff; font: 14px/1.5 Arial, sans-serif; }
h1, h2, h3, h4, h5, h6, p, ul, ol { margin: 0 0 8px; }
img { max-width: 100%; }
@media (prefers-color-scheme: dark) { body { color: #f7f5f2; background: #1e1919; } }
`;

/** The whole document for a frame that shows foreign HTML and can do nothing else. */
export function buildHtmlPreviewDocument(html: string): string {
  const body = DOMPurify.sanitize(html, {
    FORBID_TAGS: forbiddenElements,
    FORBID_ATTR: ['style'],
  });
  return `<!doctype html><html><head><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${policy}"><style>${styleSheet}</style></head><body>${body}</body></html>`;
}
