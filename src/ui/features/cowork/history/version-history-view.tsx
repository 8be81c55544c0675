/*
 * Shows a session's history as a panel with a choice of versions, a restore button and two trees,
 * one for the selected state and one for the state before. The hook holds the checkpoints, the
 * selection and the trees; the view adds the labels and remembers whether the restore dialog is
 * open. Choosing a version sets the selected timestamp, and the hook then brings the trees for it.
 * A failed load puts a message and a retry button in place of the controls and trees.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkSession } from '#services/cowork-agent/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Select } from '#ui/design/select/select.tsx';
import { labelMoments } from '../page/label-moments.ts';
import { RestoreDialog } from './restore-dialog.tsx';
import { useVersionHistory } from './use-version-history.ts';
import * as styles from './version-history.css.ts';
import { VersionTree } from './version-tree.tsx';

export interface VersionHistoryViewProps {
  session: CoworkSession;
  /** The restore has begun; how far it is, the session's items tell. */
  onRestore: () => void;
}

/** What a session has changed in its folder, and the way back. Stands below the messages. */
export function VersionHistoryView({ session, onRestore }: VersionHistoryViewProps) {
  const { t } = useTranslation();
  const viewRef = useRef<HTMLElement>(null);
  const [isRestoring, setIsRestoring] = useState(false);
  const history = useVersionHistory(session);
  const { checkpoints, selected, trees, isLoading, isError } = history;
  // labelMoments is given milliseconds, so 5_000_000 microseconds go in as 5000. Its result is
  // read by index, so checkpoints, moments and labels must keep the same order.
  const moments = labelMoments(checkpoints.map(({ timestampUs }) => timestampUs / 1000));
  const labels = checkpoints.map(({ type }, index) => {
    // Only past states go by their time; the other two types have fixed words.
    if (type === 'past') return moments[index] ?? '';
    return t(type === 'now' ? 'cowork_version_history_now' : 'cowork_version_history_task_start');
  });

  // The negative tabIndex lets the panel take the focus from code without being a tab stop.
  // Scrolling is left to the effect below.
  useEffect(() => viewRef.current?.focus({ preventScroll: true }), []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever there is something else in it
  useEffect(() => {
    // The height changes when the spinner gives way to the trees, so the end is brought into sight
    // again. Since the hook memoizes the trees, other renders don't scroll.
    viewRef.current?.scrollIntoView({ block: 'end' });
  }, [isLoading, trees]);

  // The keys of the two trees contain the selected timestamp, so another version starts with its
  // folders open and none looked at alone. The label for the dialog is found with indexOf, which
  // works because the selected checkpoint is the very object from the list.
  return (
    <aside
      ref={viewRef}
      tabIndex={-1}
      className={styles.view}
      aria-label={t('cowork_version_history_label')}
    >
      {isError ? (
        <div className={styles.message} role="alert">
          {t('cowork_version_history_load_failed')}
          <Button variant="outline" size="small" onClick={history.retry}>
            {t('cowork_retry')}
          </Button>
        </div>
      ) : (
        <>
          <div className={styles.head}>
            <span aria-hidden>{t('cowork_version_history_as_of')}</span>
            <Select
              id="cowork-version-history-select"
              aria-label={t('cowork_select_version')}
              size="medium"
              className={styles.select}
              disabled={!selected}
              value={selected ? String(selected.timestampUs) : ''}
              onChange={(value) => history.select(Number(value))}
            >
              {checkpoints.map(({ timestampUs }, index) => (
                <Select.Option key={timestampUs} value={String(timestampUs)}>
                  {labels[index]}
                </Select.Option>
              ))}
            </Select>
            <span className={styles.spring} />
            <Button
              variant="outline"
              disabled={!selected || selected.type === 'now'}
              onClick={() => setIsRestoring(true)}
            >
              {t('cowork_version_history_restore')}
            </Button>
          </div>
          {isLoading ? (
            <div className={styles.message} role="status">
              <Spinner size="small" aria-valuetext={t('cowork_loading_version_history')} />
            </div>
          ) : history.hasTooMany ? (
            <div className={styles.message}>{t('cowork_version_history_overflow')}</div>
          ) : (
            <div className={styles.trees}>
              <VersionTree
                key={`current ${selected?.timestampUs}`}
                title={t('cowork_version_history_current')}
                entries={trees.current}
                hasChips
              />
              <VersionTree
                key={`previous ${selected?.timestampUs}`}
                title={t('cowork_version_history_prior_versions')}
                entries={trees.previous}
              />
            </div>
          )}
        </>
      )}
      {isRestoring && selected && (
        <RestoreDialog
          sessionId={session.id}
          timestampUs={selected.timestampUs}
          label={labels[checkpoints.indexOf(selected)] ?? ''}
          onRequestClose={() => setIsRestoring(false)}
          onRestore={onRestore}
        />
      )}
    </aside>
  );
}
