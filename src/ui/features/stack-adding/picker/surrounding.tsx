import { useSetAtom } from 'jotai';
import { useEffect } from 'react';
import { addLinkToStackAtom } from '#ui/features/omnibox/entry.ts';
import { useAddLinkToStackModal } from './use-add-link-to-stack-modal.tsx';

/** Lets omnibox, search and chat put what they find into a stack. Draws nothing. */
export function Surrounding() {
  const ask = useAddLinkToStackModal();
  const setAsk = useSetAtom(addLinkToStackAtom);
  useEffect(() => {
    setAsk({ ask });
    return () => setAsk(undefined);
  }, [ask, setAsk]);
  return null;
}
