import { queryOptions, useQuery } from '@tanstack/react-query';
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

/** Files that the assistant can't read, by their ids, each with the cloud's word for the reason. */
export function unreadableFiles(sources: readonly ChatSource[]) {
  const files = sources.filter(needsCheck);
  return queryOptions({
    queryKey: ['unreadable-files', files.map(getChatSourceUuid)],
    async queryFn(): Promise<ReadonlyMap<string, string>> {
      const { file_checks: checks = [] } = await getp('hvk-api').callApiV2(
        'contextEngineConversationsCheckFile',
        { document_infos: files.map((file) => documentInfoToApiJson(chatSourceToDocument(file))) },
      );
      const byId = new Map(checks.map((check) => [check.file_id, check]));
      return new Map(
        files.flatMap((file): [string, string][] => {
          const id = getChatSourceUuid(file) ?? '';
          const check = byId.get(id);
          return check?.is_chatable ? [] : [[id, check?.error_code?.toLowerCase() || 'other']];
        }),
      );
    },
    enabled: files.length > 0,
    staleTime: 60_000,
  });
}

/** The same while the user chooses. Undefined until the cloud has answered. */
export function useConversationFileChecks(
  sources: readonly ChatSource[],
): ReadonlyMap<string, string> | undefined {
  return useQuery(unreadableFiles(sources)).data;
}
