/*
 * Gathers the tools for work on the brief's prompts in one modal with tabs. One table of names and
 * components yields both the tabs and their panels, linked by ids made from the names. The small
 * wrappers at the end fetch or subscribe to the data that the plain panes take as props, so this
 * happens when their tab is selected.
 */
import { useAtomValue } from 'jotai';
import { type ComponentType, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { briefFetchDebugInfoAtom } from '../cards/fetch-record.ts';
import { copyForDeveloper } from './copyable-text.tsx';
import { EventHistoryPane, LatencyPane } from './fetch-panes.tsx';
import * as styles from './lab.css.ts';
import { useServerDailyBriefingPrompts } from './server-prompts.ts';
import { ServerPromptsPane } from './server-prompts-pane.tsx';
import { SummaryPane } from './summary-pane.tsx';
import { CardTester, NarrativeTester } from './testers.tsx';

/**
 * The order is that of the tabs, and names must differ, as they serve as label, key and source of
 * the id. The last three components are function declarations further down, which are hoisted; as
 * constants they would not be ready here.
 */
const panes: readonly (readonly [name: string, Pane: ComponentType])[] = [
  ['Summary', SummaryPane],
  ['Card prompt', CardTester],
  ['Narrative prompt', NarrativeTester],
  ['Server prompts', ServerPrompts],
  ['Latency', Latency],
  ['Event history', EventHistory],
];

/**
 * "Card prompt" becomes "prompt-lab-card-prompt". Tabs, panels and the selection must all use this
 * function, or they no longer match.
 */
const idOf = (name: string) => `prompt-lab-${name.toLowerCase().replaceAll(' ', '-')}`;

/** For those who work on the prompts of the brief. Only developers see it, so that its texts stay English. */
export function PromptLab({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  // Only the pane of this tab is mounted. Switching away discards its local state, and coming back
  // mounts it afresh, which makes the event history read its record again.
  const [selectedTab, setSelectedTab] = useState(idOf('Summary'));
  return (
    <Modal
      open
      isCentered
      width={860}
      withCloseButton={t('close_modal_aria')}
      onRequestClose={onClose}
    >
      <Modal.Header>
        <Modal.Title size="medium">Daily brief prompt lab</Modal.Title>
      </Modal.Header>
      <Modal.Body hasVerticalSpacing={false}>
        <Tabs selectedTab={selectedTab} onSelection={setSelectedTab}>
          <Tabs.Group aria-label="Parts of the prompt lab">
            {panes.map(([name]) => (
              <Tabs.Tab key={name} id={idOf(name)}>
                {name}
              </Tabs.Tab>
            ))}
          </Tabs.Group>
          {panes.map(([name, Pane]) => (
            <Tabs.Panel key={name} tabId={idOf(name)}>
              {selectedTab === idOf(name) && <Pane />}
            </Tabs.Panel>
          ))}
        </Tabs>
      </Modal.Body>
    </Modal>
  );
}

/**
 * Passes the state of the server prompts on to the pane, with the refresh and copy handlers
 * wrapped so that their results are ignored.
 */
function ServerPrompts() {
  const { data, isLoading, isFetching, error, refresh } = useServerDailyBriefingPrompts();
  return (
    <div className={styles.pane}>
      <ServerPromptsPane
        data={data}
        isLoading={isLoading}
        isFetching={isFetching}
        error={error}
        onRefresh={() => void refresh()}
        onCopy={(text) => void copyForDeveloper(text)}
      />
    </div>
  );
}

/**
 * Subscribes to the atom, so that the figures change when a new fetch is recorded there while the
 * tab is open.
 */
function Latency() {
  return (
    <div className={styles.pane}>
      <LatencyPane debugInfo={useAtomValue(briefFetchDebugInfoAtom)} />
    </div>
  );
}

function EventHistory() {
  return (
    <div className={styles.pane}>
      <EventHistoryPane />
    </div>
  );
}
