import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';
import type { SearchFolder } from '#services/settings/contract.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';

const none: readonly SearchFolder[] = [];

/**
 * The user's own folders, such as the one for documents, with the places that they have. Not every machine
 * has all of them: one that is missing is only shown where it can be switched off.
 */
export function useSystemFolders(): readonly SearchFolder[] {
  const { settings } = useSettings('localFiles');
  const folders = settings?.localFiles?.systemDirectories;
  const { data: paths, isPending } = useQuery({
    // Asked for again when there are more or fewer.
    queryKey: ['getSystemFolderPaths', folders?.length],
    queryFn: () => getp('local-file-settings').getSystemFolderPaths(),
    networkMode: 'always',
  });
  if (!folders || isPending) return none;
  return folders
    .filter(({ id, enabled }) => enabled || !paths || paths[id])
    .map((folder) => ({ ...folder, path: paths?.[folder.id] ?? folder.path }));
}
