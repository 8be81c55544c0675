import { fillTemplate } from '#runtime/text/fill-template.ts';
import type { PreviewContent } from './records/preview.ts';

/**
 * Where a small picture of a file is. Undefined for files that look like nothing.
 *
 * @param width pixels that it should have at least.
 */
export function smallPictureOf(
  content: PreviewContent | undefined,
  width: number,
): string | undefined {
  switch (content?.['.tag']) {
    case 'image':
      return smallestCandidate(content.src_set ?? '', width) ?? content.default_src;
    case 'ssr_doc':
    case 'cloud_doc': {
      const { image_url_tmpl: template, supported_widths: widths = [] } = content;
      const fitting = widths.filter((supported) => supported >= width);
      const values = { page: 0, scale: '', width: fitting.length ? Math.min(...fitting) : width };
      return template && fillTemplate(template, values);
    }
    case 'video':
      return content.poster_url_tmpl;
    default:
      return undefined;
  }
}

/** The smallest sufficient picture of a list such as "https://… 320w, https://… 640w". */
function smallestCandidate(candidates: string, width: number): string | undefined {
  const fitting = [...candidates.matchAll(/(\S+)\s+(\d+)w/g)]
    .map(([, address, size]) => ({ address, size: Number(size) }))
    .filter(({ size }) => size >= width);
  return fitting.sort((a, b) => a.size - b.size)[0]?.address;
}
