/*
 * Shows the instructions of one version, either as a field to edit or as a comparison with another
 * version. The section picks the version to compare with and reports choices to its parent, which
 * holds the comparison. The field waits for the version's full text and for the texts kept on this
 * device, and merges the two at its start. Edits are kept as they are typed, and are noted as
 * saved only once `onSave` confirms it.
 */
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { AgenticAppVersion } from '#services/agentic-apps/contract.ts';
import { Select } from '#ui/design/select/select.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { Failure } from '#ui/thread/messages/failure.tsx';
import { useAgenticAppVersionDebug } from '../model/agent-queries.ts';
import { type KeptInstructions, keptInstructionsOf } from '../model/kept-instructions.ts';
import * as styles from './builder-details.css.ts';
import { EditableText } from './editable-text.tsx';
import { InstructionsDiffMessage, InstructionsDiffView } from './instructions-diff-view.tsx';

/** Which versions are compared; undefined for none. */
export interface Comparison {
  isShown: boolean;
  /** The version to compare with; by default the one before the shown one. */
  versionId?: string | undefined;
}

export interface InstructionsSectionProps {
  version: AgenticAppVersion | undefined;
  /** All versions, the newest one first. */
  versions: readonly AgenticAppVersion[];
  comparison: Comparison;
  /**
   * Gets the whole new comparison, not a change to it. Picking a version also turns the comparison
   * on, while the toggle holds on to the version picked before.
   */
  onCompare: (comparison: Comparison) => void;
  /** Tells in the end whether the cloud has them. Absent while nobody can change the instructions. */
  onSave: ((instructions: string) => Promise<boolean>) | undefined;
}

/** What the agent goes by, and what has changed in it. */
export function InstructionsSection({
  version,
  versions,
  comparison,
  onCompare,
  onSave,
}: InstructionsSectionProps) {
  const { t } = useTranslation();
  // Tried in turn: the version picked, the nearest older one and the newest of the others. With
  // v3, v2 and v1, showing v2 compares with v1, and showing v1 compares with v3, as nothing is
  // older. A picked version that is now shown itself is no longer among these, so the default
  // applies. With a single version there is nothing to compare, and the controls are left out.
  const others = versions.filter(({ versionId }) => versionId !== version?.versionId);
  const compared =
    others.find(({ versionId }) => versionId === comparison.versionId) ??
    others.find(({ versionNumber }) => versionNumber < (version?.versionNumber ?? 0)) ??
    others[0];
  return (
    <section className={styles.section} aria-label={t('apps_v3_instructions_prompt_header')}>
      <header className={styles.label}>
        <h3 className={styles.name}>{t('apps_v3_instructions_prompt_header')}</h3>
        {compared && (
          <>
            <span className={styles.quiet}>
              {t('apps_v3_instructions_prompt_compare_with_label')}
            </span>
            <Select
              id="compared-version"
              size="small"
              aria-label={t('apps_v3_instructions_prompt_compare_with_label')}
              value={compared.versionId}
              onChange={(versionId) => onCompare({ isShown: true, versionId })}
            >
              {others.map(({ versionId, versionNumber }) => (
                <Select.Option key={versionId} value={versionId}>
                  {t('apps_v3_version_label', { number: versionNumber })}
                </Select.Option>
              ))}
            </Select>
            <Toggle
              aria-label={t('apps_v3_instructions_prompt_show_changes_toggle_aria')}
              checked={comparison.isShown}
              onChange={({ currentTarget }) =>
                onCompare({ ...comparison, isShown: currentTarget.checked })
              }
            />
          </>
        )}
      </header>
      {version && comparison.isShown && compared ? (
        <Changes from={compared} to={version} />
      ) : (
        version && (
          <Instructions
            key={version.versionId}
            version={version}
            isNewest={version.versionId === versions[0]?.versionId}
            onSave={onSave}
          />
        )
      )}
    </section>
  );
}

interface InstructionsProps {
  version: AgenticAppVersion;
  isNewest: boolean;
  onSave: InstructionsSectionProps['onSave'];
}

/**
 * Gets the two things the field depends on. The parent keys it by version id, so another version
 * starts with a new field and not with the former one's text.
 */
function Instructions({ version, ...field }: InstructionsProps) {
  const { t } = useTranslation();
  const { data, isError, refetch } = useAgenticAppVersionDebug(version.versionId);
  const kept = keptInstructionsOf(version.appId);
  // Starts from the present state, so a field opened again doesn't flash the skeleton when the
  // kept texts are already loaded.
  const [isReady, setIsReady] = useState(kept.isReady);
  // The `void` matters: an effect may return nothing but a cleanup function, and this would
  // otherwise return a promise.
  useEffect(() => void kept.ready.then(() => setIsReady(true)), [kept]);
  if (isError) {
    return <Failure text={t('apps_v3_agent_load_error')} onRetry={() => void refetch()} />;
  }
  // Mounting the field sooner would lose the kept text, because the field looks for it just once,
  // when it mounts.
  if (!data || !isReady) return <Skeleton.Box height={160} withBorderRadius="medium" />;
  return <InstructionsField {...field} value={data.enrichedPrompt ?? ''} kept={kept} />;
}

/**
 * Joins the editable text to the kept one: typing stores the text together with the value it is
 * based on, which a later merge needs.
 */
function InstructionsField({
  value,
  kept,
  isNewest,
  onSave,
}: Omit<InstructionsProps, 'version'> & { value: string; kept: KeptInstructions }) {
  const { t } = useTranslation();
  // Looked up once per mount. The editable text takes `unsaved` only as its starting text, so a
  // later lookup would have no effect.
  const [unsaved] = useState(() => kept.find(value, isNewest));
  // A false result leaves the kept text in place, so what the user wrote outlives a failed save.
  const save = async (text: string) => {
    if (await onSave?.(text)) kept.noteSaved(text);
  };
  return (
    <EditableText
      hasLines
      isRequired
      className={styles.instructions}
      label={t('apps_v3_instructions_prompt_header')}
      value={value}
      unsaved={unsaved?.text}
      // Whoever runs the agent next leaves the field, which saves it.
      autoFocus={unsaved?.isFromBefore}
      isDisabled={!onSave}
      onEdit={(text) => kept.keep(text, value)}
      onSave={(text) => void save(text)}
    />
  );
}

/**
 * Loads both texts by themselves, since the comparison needs the full instructions of each
 * version.
 */
function Changes({ from, to }: { from: AgenticAppVersion; to: AgenticAppVersion }) {
  const { t } = useTranslation();
  const previous = useAgenticAppVersionDebug(from.versionId);
  const current = useAgenticAppVersionDebug(to.versionId);
  // Comes before the check for data. A failed first load has no data, and would otherwise show as
  // loading with no way to retry.
  if (previous.isError || current.isError) {
    // Fetches both again, whichever of them failed.
    const retry = () => void Promise.all([previous.refetch(), current.refetch()]);
    return <Failure text={t('apps_v3_instructions_prompt_diff_error')} onRetry={retry} />;
  }
  if (!previous.data || !current.data) {
    return <InstructionsDiffMessage message={t('apps_v3_instructions_prompt_diff_loading')} />;
  }
  // A version without instructions is compared as an empty text.
  return (
    <InstructionsDiffView
      previousPrompt={previous.data.enrichedPrompt ?? ''}
      previousVersionNumber={from.versionNumber}
      currentPrompt={current.data.enrichedPrompt ?? ''}
      currentVersionNumber={to.versionNumber}
    />
  );
}
