import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { number, text } from './readers/fields.ts';

/** Where the paths of the signed-in user begin. */
export interface AccountPathContext {
  /**
   * For the calls of file routes (`extraInit`): members of a team see the team's folders, too. Absent for
   * accounts without one.
   */
  pathRoot?: string;
  /** The folder of the user's own files, such as "/Maya Lindqvist"; empty when that's the root. */
  homePath: string;
}

/** Asked for with each call, since somebody else may have signed in. */
export async function getAccountPathContext(): Promise<AccountPathContext> {
  const account = await getp('vesk-auth').getCurrentAccount();
  const root = account?.root_info;
  const id = isRecord(root) ? root.root_namespace_id : undefined;
  const namespaceId = text(id) || number(id)?.toString();
  return {
    ...(namespaceId && {
      pathRoot: JSON.stringify({ '.tag': 'namespace_id', namespace_id: namespaceId }),
    }),
    homePath: text(account?.home_path) ?? '',
  };
}
