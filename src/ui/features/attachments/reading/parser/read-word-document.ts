import { zipSync } from 'fflate';
import mammoth from 'mammoth';
import { unpack } from './unpack.ts';

/** The paragraphs of a document of today's word processors. */
export async function readWordDocument(content: Uint8Array): Promise<string> {
  // The reader would unpack whatever it gets: it gets only what has passed the limit, without pictures.
  const files = unpack(content, /\.(xml|rels)$/);
  const { buffer } = zipSync(files, { level: 0 });
  const { value } = await mammoth.extractRawText({ arrayBuffer: buffer as ArrayBuffer });
  return value.replace(/\n{3,}/g, '\n\n').trim();
}
