import { useAtomValue } from 'jotai';
import { useEffect, useEffectEvent, useState } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { buildSettings } from '#runtime/build-settings.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isFromSignInAtom, useAccount } from '#ui/page/sign-in/sign-in.ts';
import { features } from './feature.ts';
import { standsAlone } from './stand-alone-pages.ts';

const log = tagged('first-page');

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

  /** Where the user is being led. Until the code of that page is there, the former one is open. */
  const [target, setTarget] = useState<string>();
  if (!isKnown && target === pathname) setIsKnown(true);

  const open = useEffectEvent((found: string | undefined) => {
    // A page that stands alone was left by who was signed in before.
    const path = found ?? (standsAlone(pathname) ? '/' : pathname);
    // After a late answer the user keeps the page that they see. The next start leads there.
    if (found && isKnown) return;
    setTarget(path);
    if (path !== pathname) navigate(path, { replace: true });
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

  const { firstPageTimeLimitMs, signInFirstPageTimeLimitMs } = buildSettings;
  const limitMs = useAtomValue(isFromSignInAtom)
    ? signInFirstPageTimeLimitMs
    : firstPageTimeLimitMs;
  useEffect(() => {
    if (isKnown || target) return;
    const timer = setTimeout(() => setIsKnown(true), limitMs);
    return () => clearTimeout(timer);
  }, [isKnown, target, limitMs]);
  return isKnown;
}
