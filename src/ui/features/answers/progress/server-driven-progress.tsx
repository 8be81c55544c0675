import type { ProgressUpdate } from '#chat-model/conversation.ts';
import {
  type ProgressLabelOptions,
  pastProgressSteps,
  progressStepLabel,
} from '#chat-model/progress.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { ShimmerText } from '#ui/design/shimmer-text/shimmer-text.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { DocumentIcon } from '../documents/document-icon.tsx';
import { toLogoResult } from '../documents/shown-document.ts';
import * as styles from './progress.css.ts';

export interface ServerDrivenProgressProps extends ProgressLabelOptions {
  /** The steps so far; none before the assistant has said anything. */
  updates: readonly ProgressUpdate[];
  isWaitingForResponse: boolean;
  /** "full" also lists what has been done. */
  displayMode?: 'full' | 'animationOnly';
  /** Nobody waits for it: screen readers don't say the steps. */
  isInBackground?: boolean;
}

/** How many apps stand before what is done with them. */
const mostApps = 4;

/** What the assistant does now. */
export function ServerDrivenProgress({
  updates,
  isWaitingForResponse,
  displayMode = 'animationOnly',
  isInBackground = false,
  ...labelOptions
}: ServerDrivenProgressProps) {
  const { t } = useTranslation();
  const last = updates.at(-1);
  const label = last
    ? progressStepLabel(last, labelOptions)
    : isWaitingForResponse && t('conversation_step_label_analyzing');
  // Steps that are over at once, as those before a failure, would only be in the way of what matters.
  useAnnounced(isInBackground ? undefined : label || undefined, { settledMs: 500 });
  const past = displayMode === 'full' ? pastProgressSteps(updates.slice(0, -1)) : [];
  const isWorking = isWaitingForResponse && !last?.terminal;
  if (!label && past.length === 0) return null;
  return (
    <div className={styles.progress}>
      {past.length > 0 && <PastSteps steps={past} />}
      {label && (
        <div className={styles.line}>
          {appsOf(last).map((document) => (
            <DocumentIcon key={document.uuid || document.url} document={document} size={14} />
          ))}
          {isWorking ? (
            <ShimmerText>{label}</ShimmerText>
          ) : (
            <Text size="small" color="subtle">
              {label}
            </Text>
          )}
        </div>
      )}
    </div>
  );
}

export function PastSteps({ steps }: { steps: readonly string[] }) {
  return (
    <ul className={styles.steps}>
      {steps.map((step, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: steps only follow each other, and repeat
        <li key={index}>{step}</li>
      ))}
    </ul>
  );
}

/** One document of each app that the step reads. */
function appsOf(update: ProgressUpdate | undefined) {
  const apps = new Map(
    (update?.context ?? []).map((it) => [toLogoResult(it).connectorInfo?.connectorName, it]),
  );
  return [...apps.values()].slice(0, mostApps);
}
