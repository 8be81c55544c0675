import { get, getp } from '#mesh/services.ts';
import { crashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { startCrashReporting } from '#runtime/errors/crash-reporting.ts';
import { ErrorIgnorePatterns } from '#runtime/errors/ignore-patterns.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';

const { NETWORK, TESSEL, DESKTOP_AUTO_UPDATE, PELLOC_MAIN } = ErrorIgnorePatterns;

const log = tagged('main/crash-reporting');

/**
 * Tells the makers of failures of the main process, from the very start. Whose they are follows when
 * the sign-in service is there.
 */
export function startMainCrashReporting(): void {
  startCrashReporting({
    ignoreErrors: [...NETWORK, ...TESSEL, ...DESKTOP_AUTO_UPDATE, ...PELLOC_MAIN],
  });
  nameInstallation().catch((error: unknown) =>
    log.warnLocal('Crash reports do not name this installation', error),
  );
  followStream(() => get('vesk-auth').listenForAccount()).subscribe({
    next(account) {
      const teamId = account?.team?.id;
      if (account) {
        const { uid, account_id } = account;
        log.debugLocal('Crash reports are for user', uid, account_id, teamId);
        crashReporterClient.setUser({ id: uid, hvkid: account_id, teamId });
      } else {
        crashReporterClient.setUser(undefined);
      }
      // The tag is set without a team as well, or that of the user before would stay.
      crashReporterClient.setTag('teamId', teamId ?? '');
    },
    error: (error: unknown) => log.warnLocal('Crash reports do not name the user', error),
  });
}

async function nameInstallation(): Promise<void> {
  const signIn = getp('vesk-auth');
  const [installId, sessionId] = await Promise.all([signIn.getInstallId(), signIn.getSessionId()]);
  crashReporterClient.setTag('installId', installId);
  crashReporterClient.setTag('sessionId', sessionId);
}
