/*
 * Hands a main function to this thread's worker runner, with a loader of translations whose
 * failure is reported as non-fatal instead of being left as an unhandled rejection.
 */
import { t } from '#i18n/i18n.ts';
import { loadTranslationBundles } from '#i18n/locale-choice.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { initWorkerRunner, type WorkerMain } from '#runtime/worker/bootstrap.ts';

/** Makes this thread the worker whose main function this is. */
export function runWorker<Parameters>(main: WorkerMain<Parameters>): void {
  initWorkerRunner(main, {
    loadTranslations() {
      loadTranslationBundles().catch((error: unknown) =>
        reportNonFatalError(ensureErrorObject(error), t('failed_to_start_worker')),
      );
    },
  });
}
