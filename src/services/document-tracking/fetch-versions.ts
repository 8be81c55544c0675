import { createHash } from 'node:crypto';
import type { LinkMetadata } from '#api/routes/search.ts';
import type { ApiClient } from '#services/hvk-api/contract.ts';
import type { DocumentVersion } from './tracked-record.ts';

/** Letters. The assistant reads two such texts at once. */
const longestContent = 100_000;

/** Versions by the ids of the documents. Those without a text are missing. */
export async function fetchVersions(
  api: Pick<ApiClient, 'callApiV2'>,
  documentKeys: readonly string[],
): Promise<ReadonlyMap<string, DocumentVersion>> {
  const results = await ask(api, documentKeys, true);
  return new Map(
    results.flatMap((result, place) => {
      const key = documentKeys[place];
      const text = result.body?.blob_content?.raw;
      if (!key || result.error_code || !text) return [];
      const found: DocumentVersion = {
        version: versionOf(result),
        hash: createHash('sha256').update(text).digest('hex'),
        content: text.length > longestContent ? '' : text,
        isTable: /sheet|excel|csv/i.test(`${result.file_type_info?.id} ${result.mime_type}`),
      };
      return [[key, found] as const];
    }),
  );
}

/** Documents that have changed since: asking for all texts each time would be too much. */
export async function findRewritten(
  api: Pick<ApiClient, 'callApiV2'>,
  known: ReadonlyMap<string, string>,
): Promise<string[]> {
  const keys = [...known.keys()];
  const results = await ask(api, keys, false);
  return keys.filter((key, place) => {
    const result = results[place];
    return result && !result.error_code && versionOf(result) !== known.get(key);
  });
}

async function ask(
  api: Pick<ApiClient, 'callApiV2'>,
  documentKeys: readonly string[],
  hasBody: boolean,
): Promise<LinkMetadata[]> {
  if (documentKeys.length === 0) return [];
  const { results } = await api.callApiV2('nzqGetLinkMetadata', {
    url_or_uuids: documentKeys.map((uuid) => ({ link_type: { '.tag': 'uuid', uuid } })),
    include_body: hasBody,
  });
  // The answers stand in the order of the questions.
  return results ?? [];
}

function versionOf({ provider_updated_at_ms, updated_at_ms }: LinkMetadata): string {
  return String(provider_updated_at_ms ?? updated_at_ms ?? '');
}
