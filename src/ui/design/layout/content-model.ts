import { createContext, type JSX, useContext } from 'react';

type ContentType = 'flow' | 'phrasing';
type Tag = keyof JSX.IntrinsicElements;

/** What the surrounding element may hold: blocks (flow) or only inline elements (phrasing). */
export const ContentModelContext = createContext<{ permittedContentType: ContentType }>({
  permittedContentType: 'flow',
});

/** The element to draw here, and what it permits to its own children. */
export function useContentTag(requestedTag?: Tag): { tag: Tag; contentType: ContentType } {
  const { permittedContentType } = useContext(ContentModelContext);
  return resolveContentTag(permittedContentType, requestedTag);
}

/** A block inside inline content is taken apart by the browser's parser, so it throws. */
export function resolveContentTag(
  permitted: ContentType,
  requestedTag?: Tag,
): { tag: Tag; contentType: ContentType } {
  const tag = requestedTag ?? (permitted === 'phrasing' ? 'span' : 'div');
  const contentType = tag === 'span' ? 'phrasing' : 'flow';
  if (permitted === 'phrasing' && contentType === 'flow') {
    throw new Error(
      'Cannot use flow content (flow) within phrasing content (phrasing) context. This may cause invalid HTML.',
    );
  }
  return { tag, contentType };
}
