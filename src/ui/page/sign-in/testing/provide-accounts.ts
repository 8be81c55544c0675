import { map, type Observable } from 'rxjs';
import type { TestProcess } from '#runtime/test-process.ts';
import type { Account } from '#services/vesk-auth/contract.ts';

/** Lets the page under test be that of these users, one after the other. */
export function provideAccounts(main: TestProcess, accounts$: Observable<Account | undefined>) {
  main.provide('vesk-auth', {
    listenForSignIn: () =>
      accounts$.pipe(
        map((account) =>
          account
            ? { status: 'complete', isSignedIn: true, account }
            : { status: 'none', isSignedIn: false },
        ),
      ),
  });
}
