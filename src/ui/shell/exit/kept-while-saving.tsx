import { useAtomValue } from 'jotai';
import type { ReactNode } from 'react';
import { Layer, modalElevation } from '#ui/design/layout/layer.tsx';
import { LoginSplash } from '../login/login-splash.tsx';
import { leavingAtom } from './exit-clients.ts';

/**
 * Who signs out may stay when something can't be saved, and then goes on where they were: what they see is only
 * covered until that is known.
 */
export function KeptWhileSaving({ children }: { children: ReactNode }) {
  const isSaving = useAtomValue(leavingAtom) === 'saving_before_logout';
  return (
    <>
      <div inert={isSaving} style={{ display: 'contents' }}>
        {children}
      </div>
      {isSaving && (
        <Layer _elevateByZ={modalElevation}>
          <LoginSplash stage="logging_out" />
        </Layer>
      )}
    </>
  );
}
