/*
 * Lays out the builder and holds the state that its parts share: the shown version, the open side
 * and view, the comparison and the last request to run. The build chat and the edits feed the
 * header's status, and the shown version feeds the header, the preview, the details and the
 * publishing dialog. Runs and publishing go through `act`, which knows whether a build is still
 * under way. A run then raises a counter that is part of the preview's key, so the preview starts
 * afresh.
 */
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import type { AgenticApp } from '#services/agentic-apps/contract.ts';
import { Banner, BannerMessage } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Refresh } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showModal } from '#ui/design/modal/show-modal.ts';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { ScheduleModal } from '#ui/features/schedules/entry.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useFoldedNavigation } from '#ui/shell/navigation/navigation-state.ts';
import { useAgenticAppVersions } from '../model/agent-queries.ts';
import { lastBuildTurn } from '../model/build-turns.ts';
import { AgentBuilderChat } from './builder-chat.tsx';
import { BuilderDetails } from './builder-details.tsx';
import { BuilderHeader } from './builder-header.tsx';
import type { ModifyRunSnapshot } from './builder-initial-state.ts';
import * as styles from './builder-page.css.ts';
import type { Comparison } from './instructions-section.tsx';
import { AgentPreviewPane, ComparedPreviewPane } from './preview-pane.tsx';
import { PublishDialog } from './publish-dialog.tsx';
import { useAgentEdits } from './use-agent-edits.ts';
import { useBuildChat } from './use-build-chat.ts';
import { useShownVersion } from './use-shown-version.ts';
import { useWhenBuilt } from './use-when-built.ts';

const scheduleList = { kind: 'list' } as const;

export interface AgentBuilderProps {
  app: AgenticApp;
  /** A run that the user wants to go differently. */
  snapshot?: ModifyRunSnapshot | undefined;
  /** The user has lost the right to change the agent while they did, and is left with what they wrote. */
  isLocked: boolean;
  /** Called whenever the user writes something. */
  onUse: () => void;
}

/** Where an agent is built: the talk at the left, at the right what comes of it. */
export function AgentBuilder({ app, snapshot, isLocked, onUse }: AgentBuilderProps) {
  const { t } = useTranslation();
  const { appId } = app;
  useFoldedNavigation();
  const chat = useBuildChat(appId);
  const { saving, saveLooks } = useAgentEdits(appId);
  // Fetching counts for refetches, too, so the flag is true whenever the list at hand may be about
  // to be replaced.
  const { data: versions = [], isFetching: hasOldVersions } = useAgenticAppVersions(appId);
  // The list has the newest version first; this is undefined until one has been built.
  const [latest] = versions;
  const shown = useShownVersion(versions, chat.newVersion);
  const { version } = shown;
  // Matters in narrow windows only, where the stylesheet hides the side that is behind. In wide
  // ones both stand next to each other whatever this says.
  const [side, setSide] = useState<'talk' | 'stage'>('talk');
  const [view, setView] = useState<'preview' | 'details'>('preview');
  // Kept here and not in the details, because those unmount with each switch to the preview and
  // because the chat can open the comparison as well.
  const [comparison, setComparison] = useState<Comparison>({ isShown: false });
  /** Each request to run begins anew. Other versions wait for their own. */
  const [runRequest, setRunRequest] = useState<{ count: number; versionId?: string | undefined }>({
    count: 0,
  });
  // Only the toggle for employees sets this, so for others it stays false and they get the plain
  // preview.
  const [comparesExecutors, setComparesExecutors] = useState(false);
  const [isScheduling, setIsScheduling] = useState(false);
  const isEmployee = isEmployeeAccount(useAccount()) === true;

  // Sets the side along with the view; in a narrow window the view would otherwise change behind
  // the talk.
  const show = (next: typeof view) => {
    setView(next);
    setSide('stage');
  };
  // Noting the version makes `hasRun` true, and the higher count remounts the preview. A second
  // run of v2 turns the key from 'v2 1' into 'v2 2', so it starts over although the version is the
  // same.
  const run = () => {
    setRunRequest({ count: runRequest.count + 1, versionId: version?.versionId });
    shown.keep();
    show('preview');
  };
  // Does nothing without a version. The published id goes along as the one to be replaced only
  // when the user has picked the version themselves.
  const publish = () =>
    version &&
    showModal((close) => (
      <PublishDialog
        app={app}
        version={version}
        replacedId={shown.isChosen ? app.publishedVersionId : undefined}
        onClose={close}
      />
    ));
  // Only the last message counts, so a failure is forgotten as soon as another message follows. An
  // empty talk hasn't failed.
  const hasFailed = chat.messages.at(-1)?.status === 'error';
  // A refetch of the list counts as building. Between the end of a build and the arrival of its
  // version, `version` may still be the old one, and a run or a publication would get that.
  const { awaited, act } = useWhenBuilt(
    { isBuilding: chat.isRunning || hasOldVersions, hasFailed },
    { run, publish },
  );
  // Tells a failed edit of the instructions from a failed request in the talk. Only the former
  // turns the header's saving status to 'error', since only there has something the user wrote in
  // the field not been saved.
  const isEditLost = hasFailed && lastBuildTurn(appId)?.inputType === 'EDIT_INSTRUCTIONS';
  /** The run that the user came with is there until they try something else. */
  const isUntouched = runRequest.count === 0 && !shown.isChosen && chat.newVersion === undefined;
  // The check for a version is needed: before the first build both ids are undefined and would
  // count as equal, and the empty preview would be told to run.
  const hasRun = version !== undefined && runRequest.versionId === version.versionId;
  // These are two component types, so flipping the toggle remounts the preview even when its key
  // stays the same.
  const Preview = comparesExecutors ? ComparedPreviewPane : AgentPreviewPane;
  return (
    <div className={styles.page} onInput={onUse}>
      <BuilderHeader
        app={app}
        version={version}
        versions={versions}
        onVersion={(versionId) => {
          // Choosing a version must not run it. Keeping the count but dropping the id does that:
          // after a run of v2 the request is count 1 for v2, then choosing v1 leaves count 1 for
          // no version. Going back to v2 doesn't run it again either, until the user asks.
          shown.choose(versionId);
          setRunRequest(({ count }) => ({ count }));
        }}
        saving={chat.isRunning ? 'saving' : isEditLost ? 'error' : saving}
        onSchedule={() => setIsScheduling(true)}
        awaited={awaited}
        onRun={() => act('run')}
        onPublish={() => act('publish')}
      />
      {isLocked && (
        <Banner type="warning" role="alert" className={styles.notice}>
          <BannerMessage>{t('apps_v3_builder_locked')}</BannerMessage>
        </Banner>
      )}
      <div className={styles.sides}>
        <SegmentedControl
          aria-label={t('apps_v3_single_pane_toggle_aria')}
          selectedValue={side}
          onSelection={(value) => setSide(value === 'stage' ? 'stage' : 'talk')}
        >
          <SegmentedControl.Option value="talk">
            {t('apps_v3_single_pane_agent')}
          </SegmentedControl.Option>
          <SegmentedControl.Option value="stage">
            {t('apps_v3_preview_header_title')}
          </SegmentedControl.Option>
        </SegmentedControl>
      </div>
      <div className={styles.bench}>
        <div className={styles.talk} data-is-behind={side !== 'talk'}>
          <AgentBuilderChat
            appId={appId}
            chat={chat}
            hasVersion={version !== undefined}
            baseVersionId={shown.isChosen && version !== latest ? version?.versionId : undefined}
            onShowChanges={() => {
              // Leaves out a version picked earlier, so the comparison falls back to the default
              // one, and the talk's changes are shown against the version before.
              setComparison({ isShown: true });
              show('details');
            }}
          />
        </div>
        <div className={styles.stage} data-is-behind={side !== 'stage'}>
          <div className={styles.stageHead}>
            <SegmentedControl
              aria-label={t('apps_v3_single_pane_agent')}
              selectedValue={view}
              onSelection={(value) => setView(value === 'details' ? 'details' : 'preview')}
            >
              <SegmentedControl.Option value="preview">
                {t('apps_v3_tab_agent_preview')}
              </SegmentedControl.Option>
              <SegmentedControl.Option value="details">
                {t('apps_v3_tab_enriched_prompt')}
              </SegmentedControl.Option>
            </SegmentedControl>
            {view === 'preview' && (
              <span className={styles.stageActions}>
                {isEmployee && (
                  // biome-ignore lint/a11y/noLabelWithoutControl: the toggle is in it
                  <label
                    className={styles.executors}
                    title={t('apps_v3_run_compare_toggle_description')}
                  >
                    {t('apps_v3_run_compare_toggle_label')}
                    <Toggle
                      checked={comparesExecutors}
                      onChange={({ currentTarget }) => setComparesExecutors(currentTarget.checked)}
                    />
                  </label>
                )}
                {hasRun && (
                  <Button
                    variant="borderless"
                    size="small"
                    withIconStart={<UIIcon src={Refresh} />}
                    onClick={() => act('run')}
                  >
                    {t('apps_v3_preview_run_again')}
                  </Button>
                )}
              </span>
            )}
          </div>
          <div className={styles.view} hidden={view !== 'preview'} onInput={shown.keep}>
            <Preview
              key={`${version?.versionId ?? 'empty'} ${runRequest.count}`}
              app={app}
              version={version}
              shouldRun={hasRun}
              snapshot={isUntouched ? snapshot : undefined}
            />
          </div>
          {view === 'details' && (
            <BuilderDetails
              app={app}
              saveLooks={(changes) => void saveLooks(changes)}
              version={version}
              versions={versions}
              comparison={comparison}
              onCompare={setComparison}
              onSave={
                chat.isRunning
                  ? undefined
                  : async (input) => {
                      // Two versions go along: the newest one the user knows of and the one the
                      // text was written on. With v3 as the newest and v1 chosen, `knownVersionId`
                      // is v3 and `baseVersionId` is v1; without a choice both are the shown
                      // version. The result becomes true only if the last build turn carries this
                      // very input, and the instructions field forgets its kept text on nothing
                      // less.
                      await chat.send(
                        {
                          input,
                          inputType: 'EDIT_INSTRUCTIONS',
                          knownVersionId: (shown.isChosen ? latest : version)?.versionId,
                          ...(version && { baseVersionId: version.versionId }),
                        },
                        // The instructions stand beside the talk.
                        '',
                      );
                      // After a failure the user may have asked for something else instead.
                      return lastBuildTurn(appId)?.input === input;
                    }
              }
            />
          )}
        </div>
      </div>
      <ScheduleModal
        open={isScheduling}
        initialView={scheduleList}
        appId={appId}
        hasPublishedVersion={app.publishedVersionId !== undefined}
        onRequestClose={() => setIsScheduling(false)}
      />
    </div>
  );
}
