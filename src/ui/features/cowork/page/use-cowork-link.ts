import { useSetAtom } from 'jotai';
import { useEffect, useMemo } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { unsentTextAtom } from '#ui/thread/prompt/unsent-text.ts';
import { parseCoworkDeepLink } from './cowork-link.ts';

/** Fields that have had the text of their link. What the user has made of it stays. */
const filledFields = new Set<string>();

/** What the address asks for, and where the page keeps what the user writes there. */
export function useCoworkLink() {
  const { search, key } = useLocation();
  const navigate = useNavigate();
  const link = useMemo(() => parseCoworkDeepLink(new URLSearchParams(search)), [search]);
  const linkKey = search ? key : '';
  // What the user has written elsewhere stays there.
  const fieldId = link.prompt ? `cowork ${key}` : 'cowork';
  const setText = useSetAtom(unsentTextAtom(fieldId));
  useEffect(() => {
    if (!link.prompt || filledFields.has(fieldId)) return;
    filledFields.add(fieldId);
    setText(link.prompt);
  }, [link.prompt, fieldId, setText]);
  return {
    link,
    /** Changes with each link that is followed. */
    linkKey,
    fieldId,
    forgetAction() {
      const parameters = new URLSearchParams(search);
      parameters.delete('action');
      void navigate({ search: parameters.toString() }, { replace: true });
    },
  };
}
