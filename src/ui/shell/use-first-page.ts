import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { tagged } from '#runtime/logging/logger.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { features } from './feature.ts';
import { standsAlone } from './stand-alone-pages.ts';

const log = tagged('first-page');

/**
 * Nobody waits longer for the cloud to see their start page. Only who is new on this machine waits at
 * all, and a newcomer who sees another page first wonders where it has gone.
 */
const longestWaitMs = 10_000;

const rule = features.find(({ firstPage }) => firstPage)?.firstPage;

/**
 * Leads newcomers to the page where they begin. False until it is known which that is, so that no other
 * page flashes up before it.
 */
export function useFirstPage(): boolean {
  const account = useAccount();
  const accountId = account?.account_id;
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const [isKnown, setIsKnown] = useState(
    () => !rule || (accountId !== undefined && rule.isSettled(accountId) && !standsAlone(pathname)),
  );

  const hasBegun = useHasBegun(isKnown);
  const open = useEffectEvent((path: string | undefined) => {
    // After a late answer whoever has begun something goes on with it. The next start leads there.
    const isUntouched = pathname === '/' && !hasBegun.current;
    if (path && (!isKnown || isUntouched)) navigate(path, { replace: true });
    // Left by who was signed in before.
    if (!path && standsAlone(pathname)) navigate('/', { replace: true });
    setIsKnown(true);
  });
  const find = useEffectEvent(async () => {
    if (!rule || !account || rule.isSettled(account.account_id)) return undefined;
    const { findFirstPage } = await rule.load();
    return findFirstPage(account);
  });
  useEffect(() => {
    if (!accountId) return;
    let isCurrent = true;
    const failed = (error: unknown) => {
      log.errorRemoteNoPii('Error starting desktop onboarding', error);
      return undefined;
    };
    find()
      .catch(failed)
      .then((path) => isCurrent && open(path));
    return () => {
      isCurrent = false;
    };
  }, [accountId]);

  useEffect(() => {
    if (isKnown) return;
    const timer = setTimeout(() => setIsKnown(true), longestWaitMs);
    return () => clearTimeout(timer);
  }, [isKnown]);
  return isKnown;
}

/** Whether the user has done anything since the page is there. */
function useHasBegun(isShown: boolean) {
  const hasBegun = useRef(false);
  useEffect(() => {
    if (!isShown) return;
    const listening = new AbortController();
    const options = { capture: true, once: true, signal: listening.signal };
    const begin = () => {
      hasBegun.current = true;
    };
    for (const type of ['pointerdown', 'keydown']) window.addEventListener(type, begin, options);
    return () => listening.abort();
  }, [isShown]);
  return hasBegun;
}
