/*
 * Joins two streams, the signed-in account and the feature flag, and hands each new combination to
 * the bridge, which listens or stops accordingly. Nothing happens until both have given a value.
 * The returned subscription holds everything together: ending it stops the sharing of the version
 * and shuts the bridge.
 */
import { combineLatest, type Subscription } from 'rxjs';
import { get } from '#mesh/services.ts';
import { isFeatureOn } from '#runtime/flags/registry.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { shareExtensionVersion } from './extension-version.ts';
import { ExtensionWebSocketBridge } from './extension-web-socket-bridge.ts';
import { obtainNoncePair } from './nonce-pair.ts';

const log = tagged('main/extension-bridge');

/** Lets the browser extension in for as long as its flag is on and somebody is signed in. */
export function startExtensionBridge(): Subscription {
  const bridge = new ExtensionWebSocketBridge(obtainNoncePair);
  const subscription = shareExtensionVersion();
  subscription.add(
    combineLatest([
      followStream(() => get('vesk-auth').listenForAccount()),
      followStream(() =>
        get('experimentation').listenForFeatureValue('vesk_2025_08_28_tessel_websockets'),
      ),
    ]).subscribe({
      // Nobody waits for this promise, so a new value can arrive while apply still runs; apply
      // itself drops what is outdated.
      async next([account, value]) {
        try {
          await bridge.apply(isFeatureOn(value), account?.uid);
        } catch (error) {
          log.errorRemoteNoPii('The browser extension can’t connect', error);
        }
      },
      error: (error: unknown) =>
        log.errorRemoteNoPii('The browser extension’s link no longer follows the account', error),
    }),
  );
  // Server and connections are closed before apply first waits, thus already during unsubscribe.
  subscription.add(() => void bridge.apply(false, undefined));
  return subscription;
}
