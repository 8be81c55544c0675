/*
 * Gathers what the cloud answers about stacks into one object: a single table of the routes that
 * apps call, and handlers for plain web requests, chosen by path. A request for a page or picture
 * mostly carries its argument in the last segment of its path, which is looked up or drawn and
 * returned as a response. Unknown stacks get a page with status 404, while covers and site icons
 * that can't be given throw an error instead.
 */
import type { StackItem } from '#api/records/stack.ts';
import { CloudError } from '../cloud-error.ts';
import type { CloudPart } from '../cloud-part.ts';
import { escapeHtml, htmlPage } from '../server/html-page.ts';
import { pageLanguage } from '../server/page-language.ts';
import { isSiteOfApp, signOf } from '../sites/site-signs.ts';
import { readStackImage } from './apply-stack-update.ts';
import { commentRoutes } from './comment-routes.ts';
import { drawCover } from './draw-cover.ts';
import { itemRoutes } from './item-routes.ts';
import { linkRoutes } from './link-routes.ts';
import { createSampleStacks } from './sample-stacks.ts';
import { sectionRoutes } from './section-routes.ts';
import { sharingRoutes } from './sharing-routes.ts';
import { StackDesk } from './stack-desk.ts';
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
    /** Where a copied link leads. Who may not see the stack doesn't learn its name either: that can tell enough. */
    '/stacks/': ({ url, headers }, context) => {
      const { code, say } = pageLanguage(headers.get('accept-language') ?? '');
      const title = say('A stack');
      const stack = new StackRecords(context.store).find(lastSegment(url));
      if (!stack) {
        const text = say('This stack doesn’t exist, or not any more.');
        return htmlPage(title, `<h1>${title}</h1><p>${text}</p>`, '', 404, code);
      }
      const desk = new StackDesk(context);
      // This comes after the lookup, so an unknown id gives 404 while a closed stack gives 200
      // with a general title.
      if (!desk.access(stack)) {
        const text = say('This is a stack. Open it in Vesk to see its links.');
        return htmlPage(title, `<h1>${title}</h1><p>${text}</p>`, '', 200, code);
      }
      // A stack with an empty name falls back to the translated title.
      const name = escapeHtml(stack.data.name || title);
      const links = desk.items(stack).list().map(toHtml);
      return htmlPage(name, `<h1>${name}</h1><ul>${links.join('')}</ul>`);
    },

    '/stack-images/': ({ url }, context) => readStackImage(context, lastSegment(url)),

    '/stack-covers/': ({ url }) => {
      const cover = drawCover(lastSegment(url));
      if (!cover) throw new CloudError('not_found', 404);
      return toPicture(cover);
    },

    '/favicons/': ({ url }) => toPicture(signOf(decodeURIComponent(lastSegment(url))).picture),
    /**
     * The same, as services ask that have the icons of all sites. Of real ones it has none; for those of the
     * team's apps, clients have the logos of the apps.
     */
    '/s2/favicons': ({ url }) => {
      // A missing or unparsable address gives null here, which the next condition also turns into
      // a 404. So does a bare host such as “shop.example”, as it has no scheme.
      const site = URL.parse(new URL(url).searchParams.get('domain_url') ?? '');
      if (!site?.hostname.endsWith('.example') || isSiteOfApp(site.hostname)) {
        throw new CloudError('not_found', 404);
      }
      return toPicture(signOf(site.hostname).picture);
    },
  },
};

/**
 * The first title that isn't empty wins. Only http and https addresses become links; with any
 * other scheme the title stays as plain text.
 */
function toHtml({ url = '', custom_name, metadata_title }: StackItem): string {
  const title = escapeHtml(custom_name || metadata_title || url);
  return /^https?:/i.test(url)
    ? `<li><a href="${escapeHtml(url)}" rel="noreferrer">${title}</a></li>`
    : `<li>${title}</li>`;
}

function toPicture(svg: string): Response {
  const headers = { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=86400' };
  return new Response(svg, { headers });
}

/**
 * For “/stacks/abc?x=1” this gives “abc”, and for a path that ends in a slash an empty string.
 * Percent escapes stay as they are, so the favicon page decodes them itself.
 */
function lastSegment(url: string): string {
  const { pathname } = new URL(url);
  return pathname.slice(pathname.lastIndexOf('/') + 1);
}
