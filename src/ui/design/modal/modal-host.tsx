import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';
import { OpenerContext } from './opener.ts';
import { addModalHost, followWindowModal, modalOf } from './show-modal.ts';

/**
 * Draws what `showModal` shows. `AppThemeProvider` has one; a further one inside a part of the page
 * gives dialogs the contexts of that part, such as its router, and takes them along when it goes.
 */
export function ModalHost() {
  const [host] = useState(() => ({}));
  useEffect(() => addModalHost(host), [host]);
  const modal = useSyncExternalStore(
    followWindowModal,
    useCallback(() => modalOf(host), [host]),
  );
  return (
    modal && (
      <OpenerContext key={modal.key} value={modal.opener}>
        {modal.element}
      </OpenerContext>
    )
  );
}
