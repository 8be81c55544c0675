import { atom, getDefaultStore, useAtomValue } from 'jotai';
import { exhaustMap, firstValueFrom, ignoreElements, merge, type Observable, Subject } from 'rxjs';
import { getp } from '#mesh/services.ts';
import { isWithoutDisplay } from '#runtime/environment.ts';
import type { Connector } from '../model/connector-records.ts';
import { userIsBack$ } from './background-poll.ts';
import { ConnectError } from './connect-error.ts';

/** What ends the wait for a user who signs in at an app in the browser, by the id of its connector. */
const signInsAtom = atom<ReadonlyMap<string, () => void>>(new Map());

/**
 * Waits for what the user does in the browser. Nobody sees whether they have closed its page, so they
 * can say here that they have given up. Without a display this page is in that browser, too: who comes back to
 * it has decided.
 */
export async function whileInBrowser<Value>(
  connectorIds: readonly string[],
  outcome: Observable<Value>,
): Promise<Value> {
  const store = getDefaultStore();
  const givenUp = new Subject<never>();
  const giveUp = () => givenUp.error(new ConnectError('duarc_popup_closed', ''));
  store.set(
    signInsAtom,
    (known) => new Map([...known, ...connectorIds.map((id) => [id, giveUp] as const)]),
  );
  try {
    const outcomes = isWithoutDisplay() ? merge(outcome, settledByReturn$) : outcome;
    return await firstValueFrom(merge(outcomes, givenUp));
  } finally {
    store.set(signInsAtom, (known) => new Map([...known].filter(([, end]) => end !== giveUp)));
  }
}

/** Gives nothing: the wait itself hears of it. */
const settledByReturn$ = userIsBack$.pipe(
  exhaustMap(() =>
    getp('connector-desktop-auth')
      .resolvePendingConnectorAuths()
      .catch(() => undefined),
  ),
  ignoreElements(),
);

/** Ends the wait for one of the apps; undefined while the user isn't in the browser for any. */
export function useGiveUp(...connectors: (Connector | undefined)[]): (() => void) | undefined {
  const signIns = useAtomValue(signInsAtom);
  const ids = connectors.flatMap((connector) => [
    connector?.id_attrs?.id,
    connector?.auth_details?.federated_connector_id,
  ]);
  return ids.map((id) => id && signIns.get(id)).find((giveUp) => typeof giveUp === 'function');
}
