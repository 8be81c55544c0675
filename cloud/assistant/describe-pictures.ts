/*
 * Answers with the format and pixel size of pictures, read from their bytes, because what they
 * show is unknown here. Documents without image bytes drop out first, and the rest are cited and
 * described in the same order.
 */
import type { DocumentInfo } from '#schemas/conversation.ts';
import type { Answer } from './answer.ts';
import { cite } from './find-passages.ts';
import { readPictureSize } from './uploads/picture-size.ts';

/** Undefined when none of the documents is a picture. */
export function describePictures(documents: readonly DocumentInfo[]): Answer | undefined {
  const pictures = documents.flatMap((document) => {
    // Just the first image of a document counts. Its bytes stay whole, since flatMap flattens
    // arrays but not a Uint8Array.
    const [bytes] = (document.documentContent?.pages ?? []).flatMap(({ items }) =>
      items.flatMap(({ content }) => (content.case === 'image' ? content.value.bytes : [])),
    );
    return bytes ? { document, size: readPictureSize(bytes) } : [];
  });
  if (pictures.length === 0) return undefined;
  const { cited, indexOf } = cite(pictures.map(({ document }) => ({ document, text: '' })));
  const lines = pictures.map(({ document, size }) => {
    // A picture whose size can't be read is still named and cited.
    const what = size
      ? `a ${size.kind} picture of ${size.width} × ${size.height} pixels`
      : 'a picture';
    return `${document.title} is ${what}. [${indexOf({ document, text: '' })}]`;
  });
  return {
    text: `${lines.join('\n\n')}\n\nI can't see what it shows, and there is no text in it that I could read.`,
    cited,
  };
}
