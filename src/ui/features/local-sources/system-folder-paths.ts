import { queryOptions } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';

/** Where the system folders are, by id. Asked for again when there are more or fewer. */
export const systemFolderPaths = (count: number | undefined) =>
  queryOptions({
    queryKey: ['getSystemFolderPaths', count],
    queryFn: () => getp('local-file-settings').getSystemFolderPaths(),
    networkMode: 'always',
  });
