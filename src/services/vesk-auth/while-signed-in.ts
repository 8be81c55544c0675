import { distinctUntilChanged, map } from 'rxjs';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';

const log = tagged('while-signed-in');

/** Does something for as long as anybody is signed in, again and again until the process ends. */
export function whileSignedIn(work: { start(): void; stop(): void }): void {
  followStream(() => get('vesk-auth').listenForSignIn())
    .pipe(
      map(({ isSignedIn }) => isSignedIn),
      distinctUntilChanged(),
    )
    .subscribe({
      next: (isSignedIn) => (isSignedIn ? work.start() : work.stop()),
      error: (error: unknown) => log.warnRemoteNoPii('Lost the sign-in state', error),
    });
}
