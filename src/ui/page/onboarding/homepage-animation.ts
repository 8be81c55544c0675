import { atom, useAtom } from 'jotai';
import { useCallback, useEffect } from 'react';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isText, storedAtom } from '../settings/stored-atom.ts';
import { accountAtom } from '../sign-in/sign-in.ts';

const log = tagged('homepage-animation');

const ownHasSeenAtom = atom<boolean>();
/** The account that has seen it here last, so that its pages needn't wait for the service. */
const seenByAtom = storedAtom('homepageAnimationSeenBy', '', isText);

const hasSeenAtom = atom(
  (get) => {
    const accountId = get(accountAtom)?.account_id;
    const isKnownHere = accountId !== undefined && get(seenByAtom) === accountId;
    return get(ownHasSeenAtom) ?? (isKnownHere || undefined);
  },
  (get, set, hasSeen: boolean) => {
    set(ownHasSeenAtom, hasSeen);
    const accountId = get(accountAtom)?.account_id;
    if (hasSeen && accountId) set(seenByAtom, accountId);
  },
);

/** Whether the user has seen how the start page first builds itself up. Undefined until it is known. */
export function useHasSeenCorvaneHomepageAnimation() {
  const [hasSeen, show] = useAtom(hasSeenAtom);
  useEffect(() => {
    let isCurrent = true;
    getp('onboarding')
      .getHasSeenCorvaneHomepageAnimation()
      .then(
        (value) => isCurrent && show(value),
        (error: unknown) =>
          log.errorRemoteNoPii('Failed to get has seen corvane homepage animation', error),
      );
    return () => {
      isCurrent = false;
    };
  }, [show]);
  const update = useCallback(
    (value: boolean) => {
      show(value);
      return getp('onboarding').setHasSeenCorvaneHomepageAnimation(value);
    },
    [show],
  );
  return {
    hasSeenCorvaneHomepageAnimation: hasSeen,
    updateHasSeenCorvaneHomepageAnimation: update,
    /** Plays the animation once more, in this window. */
    replayCorvaneHomepageAnimation: useCallback(() => show(false), [show]),
  };
}
