import type { PreviewRecord } from '#api/records/preview.ts';
import { contentFetcher } from './content-fetcher.ts';
import { documentContentOf } from './document-data.ts';
import type { FetchOutcome } from './fetch-outcome.ts';

/** An answer about a file, with the password that has opened it. It stays in the memory, and goes with the answer. */
export interface UnlockedAnswer {
  preview?: PreviewRecord;
  password?: string;
}

/** Gives the addresses that show a locked document. */
export async function refreshDocWithPassword(
  preview: PreviewRecord,
  password: string,
): Promise<FetchOutcome<PreviewRecord>> {
  const refreshUrl = documentContentOf(preview)?.refresh_url ?? '';
  const { data, error } = await contentFetcher.refreshDocBlob(refreshUrl, password);
  if (error) return { error };
  const content = {
    ...preview.content,
    '.tag': 'ssr_doc' as const,
    text_url_tmpl: data.text,
    image_url_tmpl: data.image,
    refresh_url: data.refresh,
  };
  return { data: { ...preview, content } };
}

/** The new addresses of a document are locked, although the user has opened it: this opens them, too. */
export async function keepUnlocked<Answer extends UnlockedAnswer>(
  answer: Answer,
  password: string | undefined,
): Promise<Answer> {
  if (password === undefined || !answer.preview) return answer;
  const { data = answer.preview } = await refreshDocWithPassword(answer.preview, password);
  return { ...answer, preview: data, password };
}
