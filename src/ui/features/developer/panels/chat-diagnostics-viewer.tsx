/*
 * Shows the diagnostics logs of the conversation service as sections that fold. One atom joins the
 * stored logs with later changes, and the viewer draws an entry for each log while logging is
 * enabled. A successful entry passes its diagnostics to Processes, and from there Process calls
 * itself for each level of subprocesses. Inputs, outputs and errors all end up in Value, which
 * draws their text in colours.
 */
import { useAtomValue } from 'jotai';
import { type ReactNode, useState } from 'react';
import { merge, share, takeUntil } from 'rxjs';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useUiLocale } from '#i18n/use-translation.ts';
import { get, getp } from '#mesh/services.ts';
import {
  type AnswersWorkflowProcess,
  AnswersWorkflowProcessName,
  type Diagnostics,
} from '#schemas/generated/context-engine/answer-workflow_pb.ts';
import type { DiagnosticsEntry } from '#services/conversation/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { CheckboxRow } from '#ui/features/settings/entry.ts';
import { followed } from '#ui/page/followed.ts';
import { JsonText } from '../json-text.tsx';
import { DebugPanel } from './debug-panel.tsx';
import { processDuration, processTitles, processValueText } from './diagnostics-texts.ts';
import * as styles from './panels.css.ts';

const diagnosticsAtom = followed(() => {
  // Used twice below, by merge and by takeUntil. Sharing lets both hang on one subscription to the
  // service.
  const changes = get('conversation').observeDiagnosticsLogs().pipe(share());
  // Changes are subscribed to before the logs are fetched, so that none is missed in between. The
  // first change that arrives while the fetch is running ends it, since its older answer would
  // otherwise replace the newer state.
  return merge(changes, get('conversation').getDiagnosticsLogs().pipe(takeUntil(changes)));
});

/**
 * Turns the names and numbers round, because a process carries only the number: an entry of X with
 * 1 becomes 1 with X.
 */
const processNames = new Map<number, string>(
  Object.entries(AnswersWorkflowProcessName).map(([name, value]) => [value, name]),
);

/** How the assistant has come to its answers. */
export function ChatDiagnosticsViewer({ onClose }: { onClose: () => void }) {
  // Until the first value arrives, logging counts as disabled and the list as empty.
  const { enabled, logs } = useAtomValue(diagnosticsAtom) ?? { enabled: false, logs: [] };
  // The checkbox shows what the service reports, so a click shows only once the change comes back.
  // The entries are drawn only while logging is enabled, but the count in the title does not
  // depend on that.
  return (
    <DebugPanel
      title="Chat Diagnostics"
      note={
        <Text size="small" color="subtle">
          · {logs.length} logs
        </Text>
      }
      onClose={onClose}
    >
      <CheckboxRow
        label="Enable diagnostics logging"
        checked={enabled}
        onChange={(isWanted) => void getp('conversation').setDiagnosticsEnabled(isWanted)}
      />
      <div className={redactRecordingClassName}>
        {enabled
          ? logs.map((entry) => (
              <ChatDiagnosticsViewerResult key={entry.timestamp} result={entry} />
            ))
          : 'Chat diagnostics are not enabled.'}
      </div>
    </DebugPanel>
  );
}

function ChatDiagnosticsViewerResult({ result }: { result: DiagnosticsEntry }) {
  const locale = useUiLocale();
  // Held for each entry on its own, so expanding one leaves the others as they are.
  const [isExpanded, setIsExpanded] = useState(false);
  const time = new Date(result.timestamp).toLocaleString(locale);
  // The presence of the field tells the two kinds of entry apart, so even an empty error text is
  // drawn as an error.
  if ('error' in result) {
    return (
      <Section title={time} subheader="Error">
        <Text color="error">{result.error}</Text>
        <Text size="small">Request ID: {result.requestId}</Text>
      </Section>
    );
  }
  const { diagnostics } = result.unprocessedResponse;
  // The key of Processes changes with isExpanded, so React builds the tree anew at each click.
  // Each section then starts from the new state, whatever was opened or closed by hand before.
  return (
    <Section title={time} subheader="Success">
      <div>
        <Button variant="opacity" size="small" onClick={() => setIsExpanded(!isExpanded)}>
          {isExpanded ? 'Collapse All' : 'Expand All'}
        </Button>
      </div>
      {diagnostics ? (
        <Processes key={String(isExpanded)} diagnostics={diagnostics} isExpanded={isExpanded} />
      ) : (
        'No diagnostics'
      )}
    </Section>
  );
}

function Processes({ diagnostics, isExpanded }: { diagnostics: Diagnostics; isExpanded: boolean }) {
  // The extra data is left out if empty. Its section gets no isOpen, so it starts closed even
  // after everything is expanded.
  return (
    <>
      {diagnostics.processes.map((process, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
        <Process key={index} process={process} isExpanded={isExpanded} />
      ))}
      {diagnostics.extraDataJson && (
        <Section title="Extra Data">
          <JsonText value={diagnostics.extraDataJson} />
        </Section>
      )}
    </>
  );
}

interface ProcessProps {
  process: AnswersWorkflowProcess;
  /**
   * Handed down unchanged to all levels of subprocesses.
   */
  isExpanded: boolean;
}

function Process({ process, isExpanded }: ProcessProps) {
  const { name, inputs, outputs, errors, processes } = process;
  const titles = processTitles(process);
  // Holds only the parts that exist. A duration D with titles A and B reads 'D · Titles: A, B',
  // and without titles just 'D'.
  const summary = [
    processDuration(process),
    titles.length > 0 && `Titles: ${titles.join(', ')}`,
  ].filter(Boolean);
  // A number without a known name is shown as it is. Only the errors of the process itself mark it
  // as failed, so a failed subprocess does not colour its parent. The nesting ends at a process
  // without subprocesses.
  return (
    <Section
      title={processNames.get(name) ?? String(name)}
      subheader={summary.join(' · ')}
      isOpen={isExpanded}
      hasFailed={errors.length > 0}
    >
      {inputs.map((value, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
        <Value key={index} label={`[Input] ${value.name}`} text={processValueText(value)} />
      ))}
      {outputs.map((value, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
        <Value key={index} label={`[Output] ${value.name}`} text={processValueText(value)} />
      ))}
      {errors.map((error, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
        <Value key={index} label={`[Error] ${error.code}`} text={error.message} />
      ))}
      {processes.length > 0 && (
        <Section title="Subprocesses" isOpen={isExpanded}>
          {processes.map((child, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: they never change places
            <Process key={index} process={child} isExpanded={isExpanded} />
          ))}
        </Section>
      )}
    </Section>
  );
}

/**
 * The text is passed on as a string, so JsonText colours it but does not indent it anew.
 */
function Value({ label, text }: { label: string; text: string }) {
  return (
    <div>
      <Text size="small" isBold>
        {label}
      </Text>
      <JsonText value={text} />
    </div>
  );
}

interface SectionProps {
  title: string;
  subheader?: string;
  /**
   * The state to start with. The browser opens and closes the element on a click, and nothing here
   * keeps track of that.
   */
  isOpen?: boolean;
  /**
   * Changes only the tone of the summary line, not whether the section is open.
   */
  hasFailed?: boolean;
  children: ReactNode;
}

/**
 * Built on the details element of HTML, so folding needs no state. The children are rendered even
 * while the section is closed.
 */
function Section({ title, subheader, isOpen = false, hasFailed = false, children }: SectionProps) {
  return (
    <details open={isOpen}>
      <summary className={styles.summary} data-tone={hasFailed ? 'alert' : undefined}>
        {title}{' '}
        <Text size="small" color="subtle">
          {subheader}
        </Text>
      </summary>
      <div className={styles.nested}>{children}</div>
    </details>
  );
}
