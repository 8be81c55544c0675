import { CloudError } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import { readStackImage } from './apply-stack-update.ts';
import { commentRoutes } from './comment-routes.ts';
import { drawCover } from './draw-cover.ts';
import { itemRoutes } from './item-routes.ts';
import { linkRoutes } from './link-routes.ts';
import { createSampleStacks } from './sample-stacks.ts';
import { sectionRoutes } from './section-routes.ts';
import { sharingRoutes } from './sharing-routes.ts';
import { StackRecords } from './stack-record.ts';
import { stackRoutes } from './stack-routes.ts';

/** Collections of links that people share. */
export const stacks: CloudPart = {
  prepare: createSampleStacks,

  routes: {
    ...stackRoutes,
    ...itemRoutes,
    ...sectionRoutes,
    ...sharingRoutes,
    ...commentRoutes,
    ...linkRoutes,
  },

  pages: {
    /** Where a copied link leads. Who has the link may know the name, and no more. */
    '/stacks/': ({ url }, { store }) => {
      const stack = new StackRecords(store).find(lastSegment(url));
      if (!stack) throw new CloudError('stack_not_found', 404);
      const name = escapeHtml(stack.data.name || 'A stack');
      return htmlPage(
        name,
        `<h1>${name}</h1>
        <p>This is a stack. Open it in Vesk to see its links.</p>`,
      );
    },

    '/stack-images/': ({ url }, context) => readStackImage(context, lastSegment(url)),

    '/stack-covers/': ({ url }) => {
      const cover = drawCover(lastSegment(url));
      if (!cover) throw new CloudError('not_found', 404);
      return toPicture(cover);
    },

    '/favicons/': ({ url }) => drawFavicon(decodeURIComponent(lastSegment(url))),
    /** The same, as services ask that have the icons of all sites. Of real ones it has none. */
    '/s2/favicons': ({ url }) => {
      const site = URL.parse(new URL(url).searchParams.get('domain_url') ?? '');
      if (!site?.hostname.endsWith('.example')) throw new CloudError('not_found', 404);
      return drawFavicon(site.hostname);
    },
  },
};

/** What the apps of the sample team show, as lines in a square of 32. By host. */
const signs = new Map([
  ['calendar.example', 'M9 11h14v12H9zM9 15h14M13 8v4M19 8v4'],
  ['chat.example', 'M8 9h16v11H15l-4 4v-4H8z'],
  ['drive.example', 'M8 10h6l2 3h8v10H8z'],
  ['issues.example', 'M9 9h14v14H9zM12.5 16l2.5 2.5 4.5-5'],
  ['mail.example', 'M8 10h16v12H8zM8 11l8 6 8-6'],
  ['notes.example', 'M10 8h12v16H10zM13 13h6M13 16h6M13 19h4'],
  ['recordings.example', 'M12 9l11 7-11 7z'],
]);

/** The sign of an app or the first letter of a site, in a colour of its own. */
function drawFavicon(host: string): Response {
  const name = host.replace(/^www\./, '');
  const hue = [...name].reduce((sum, letter) => (sum * 31 + letter.charCodeAt(0)) % 360, 0);
  const sign = signs.get(name);
  const letter = escapeHtml(name.charAt(0).toUpperCase());
  const icon = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32">
    <rect width="32" height="32" rx="8" fill="hsl(${hue} 55% 42%)"/>
    ${
      sign
        ? `<path d="${sign}" fill="none" stroke="#fff" stroke-width="2" stroke-linejoin="round"/>`
        : `<text x="16" y="22" text-anchor="middle" font-family="sans-serif" font-size="18" fill="#fff">${letter}</text>`
    }
  </svg>`;
  return toPicture(icon);
}

function toPicture(svg: string): Response {
  const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' };
  return new Response(svg, { headers });
}

function lastSegment(url: string): string {
  const { pathname } = new URL(url);
  return pathname.slice(pathname.lastIndexOf('/') + 1);
}
