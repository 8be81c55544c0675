/*
 * Shows the state of the worker threads and lets a developer crash one on purpose. `workersAtom`
 * joins a first snapshot with the live updates, `Tab` sorts and counts the workers, and a
 * `WorkerCard` sends the crash request for its own worker. Failures of the services are logged
 * here, not shown.
 */
import { useAtomValue } from 'jotai';
import { useState } from 'react';
import { catchError, EMPTY, merge, share, takeUntil, tap } from 'rxjs';
import { useTranslation } from '#i18n/use-translation.ts';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WorkerRecord } from '#services/worker-health/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { SettingsSection } from '#ui/features/settings/entry.ts';
import { followed } from '#ui/page/followed.ts';
import * as styles from '../developer.css.ts';

const log = tagged('WorkerHealthSettings');

/**
 * `updates` is subscribed to twice, by `merge` and by `takeUntil`, and `share` makes that one
 * subscription to the service. The first live update ends the wait for the snapshot, so a slow
 * snapshot can't overwrite newer data.
 */
const workersAtom = followed(() => {
  const updates = get('pelloc-worker-health')
    .listenForWorkerHealth()
    .pipe(
      tap({
        error: (error: unknown) => log.errorRemoteNoPii('Worker health subscription error', error),
      }),
      share(),
    );
  const first = get('pelloc-worker-health')
    .getWorkerHealth()
    .pipe(
      catchError((error: unknown) => {
        log.errorRemoteNoPii('Failed to load worker snapshot', error);
        // A failed snapshot ends quietly, so the live updates go on and can still fill the list.
        return EMPTY;
      }),
      takeUntil(updates),
    );
  return merge(updates, first);
});

/** The threads beside the main process, and a way to see how the application takes the end of one. */
export function Tab() {
  const { t } = useTranslation();
  const workers = useAtomValue(workersAtom);
  // Undefined until the first list arrives, while the text below still says that it is loading.
  const running = workers?.filter(({ isRunning }) => isRunning).length;
  return (
    <SettingsSection title={t('settings_worker_health')}>
      <div className={styles.block}>
        <Text size="small" color="subtle" role="status">
          {workers
            ? workers.length > 0
              ? `Running ${running} of ${workers.length} workers`
              : 'No worker information available.'
            : 'Loading worker health…'}
        </Text>
        {workers
          ?.toSorted((a, b) => a.name.localeCompare(b.name))
          .map((worker) => (
            <WorkerCard key={worker.name} worker={worker} />
          ))}
      </div>
    </SettingsSection>
  );
}

/**
 * Keeps its own `isCrashing`, so a pending request blocks the button of this worker alone. Exit
 * codes `[1, 3]` read `1, 3`, and an empty list joins to an empty string and reads `None`.
 */
function WorkerCard({ worker }: { worker: WorkerRecord }) {
  const { name, isRunning, restartCount, exitCodes } = worker;
  const [isCrashing, setIsCrashing] = useState(false);
  const crash = async () => {
    setIsCrashing(true);
    try {
      // `false` means that the request wasn't carried out. That is logged as a warning, while a
      // thrown error is logged as an error.
      const isDone = await getp('pelloc-worker-health').crashWorker(name);
      if (!isDone) log.warnRemoteNoPii(`Crash request ignored for worker ${name}`);
    } catch (error) {
      log.errorRemoteNoPii(`Crash request failed for worker ${name}`, error);
    } finally {
      // Runs on success, refusal and failure alike; without it a failed request would leave the
      // button disabled.
      setIsCrashing(false);
    }
  };
  return (
    <article aria-label={name} className={styles.card}>
      <div className={styles.line}>
        <Text isBold>{name}</Text>
        <Text size="small" color="subtle" className={styles.grow}>
          {isRunning ? 'Running' : 'Stopped'}
        </Text>
        <Button
          variant="opacity"
          size="small"
          disabled={!isRunning || isCrashing}
          onClick={() => void crash()}
        >
          {isCrashing ? 'Crashing…' : 'Crash worker'}
        </Button>
      </div>
      <Text size="small">Restarts: {restartCount}</Text>
      <Text size="small">Previous exit codes: {exitCodes.join(', ') || 'None'}</Text>
    </article>
  );
}
