import { text } from '#api/readers/fields.ts';
import { webFolderLink } from '#chat-model/cowork/web-folder-link.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** Shows a file or folder of the user's cloud in their browser. */
export function useOpenOnTheWeb(): (path: string) => void {
  const account = useAccount();
  return (path) => openExternalUrl(webFolderLink(path, text(account?.linked_user_id)));
}
