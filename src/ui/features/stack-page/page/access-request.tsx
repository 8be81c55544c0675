/*
 * Opens the sharing dialog once, with an address taken from the page's query, provided that the
 * address is valid and the user may edit a stack that has a namespace id.
 */
import { useEffect, useRef } from 'react';
import { useSearchParams } from 'react-router';
import { isValidEmail } from '#runtime/text/address.ts';
import { useShareStackFlow } from '#ui/features/stack-sharing/entry.ts';
import { useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { useStackPage } from './stack-page-context.ts';

/** Somebody has asked for the stack: the link in that mail opens the sharing with their address. */
export function AccessRequest() {
  const { stack, mayEdit } = useStackPage();
  const [search] = useSearchParams();
  const { openShareModal, shareModalJsx } = useShareStackFlow(stack, useStacksV2Apis());
  const email = search.get('grant_access_to') ?? '';
  const isDone = useRef(false);
  // The stack may arrive after the first render; the effect runs again once this turns true.
  const isWanted = isValidEmail(email) && mayEdit && Boolean(stack?.namespace_id);
  useEffect(() => {
    if (!isWanted || isDone.current) return;
    // Marked before opening, so that a new `openShareModal` function in a later render does not
    // open the dialog again.
    isDone.current = true;
    openShareModal([{ '.tag': 'user', email }]);
  }, [isWanted, email, openShareModal]);
  return shareModalJsx;
}
