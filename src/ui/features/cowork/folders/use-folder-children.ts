import { useQuery, useQueryClient } from '@tanstack/react-query';
import { getUiLocale } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import type { CoworkFolder } from '#services/cowork-agent/contract.ts';

const key = 'cowork-folders';

/** The folders in a folder, by name. Each look at them asks anew, and shows what was known meanwhile. */
export function useFolderChildren(path: string) {
  return useQuery({
    queryKey: [key, path],
    queryFn: () => listFolders(path),
    staleTime: 0,
    retry: false,
  });
}

/** For when there is a new one. */
export function useForgetFolders(): () => void {
  const client = useQueryClient();
  return () => void client.invalidateQueries({ queryKey: [key] });
}

async function listFolders(path: string): Promise<CoworkFolder[]> {
  const agent = getp('cowork-agent');
  let page = await agent.folderList(path);
  const folders = [...page.folders];
  while (page.cursor) {
    page = await agent.folderList(path, page.cursor);
    folders.push(...page.folders);
  }
  const { compare } = new Intl.Collator(getUiLocale(), { numeric: true });
  return folders.sort((a, b) => compare(a.name, b.name));
}
