import { queryOptions } from '@tanstack/react-query';
import {
  type ChatSource,
  chatSourceToDocument,
  getChatSourceUuid,
} from '#chat-model/chat-source.ts';
import { documentInfoToApiJson } from '#chat-model/document-json.ts';
import { getp } from '#mesh/services.ts';

/** Files and folders of the cloud storage: only the cloud knows whether the assistant can read them. */
export function needsCheck({ type }: ChatSource): boolean {
  return type === 'kqz_file' || type === 'kqz_folder';
}

/** The ids of those that the assistant can't read. */
export function unreadableFiles(sources: readonly ChatSource[]) {
  const files = sources.filter(needsCheck);
  return queryOptions({
    queryKey: ['unreadable-files', files.map(getChatSourceUuid)],
    async queryFn(): Promise<ReadonlySet<string>> {
      const { file_checks: checks = [] } = await getp('hvk-api').callApiV2(
        'contextEngineConversationsCheckFile',
        { document_infos: files.map((file) => documentInfoToApiJson(chatSourceToDocument(file))) },
      );
      const readable = new Set(checks.flatMap((check) => (check.is_chatable ? check.file_id : [])));
      return new Set(
        files.flatMap((file) => {
          const id = getChatSourceUuid(file) ?? '';
          return readable.has(id) ? [] : id;
        }),
      );
    },
    enabled: files.length > 0,
    staleTime: 60_000,
  });
}
