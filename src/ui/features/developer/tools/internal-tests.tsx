/*
 * Draws a list of settings rows for setting off error reports by hand. The table of tests drives
 * the drawing: each entry becomes a row whose button calls one of the reporters, so another case
 * needs only another entry. The reporters are called directly and nothing is thrown, so React's
 * own error handling plays no part. A row with a link to a local address comes first, on the
 * desktop alone.
 */
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import {
  ensureErrorObject,
  reportFatalError,
  reportLogOnlyError,
  reportNonFatalError,
} from '#runtime/errors/report.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Link } from '#ui/design/text/link.tsx';
import { ActionRow } from '#ui/features/settings/entry.ts';

/**
 * The name is also the React key, so it must be unique. The button shows it whole and the row's
 * label drops the first word: 'Trigger Fatal Error' gives the label 'Fatal Error'. Each error is
 * made inside its function, so its stack belongs to the click and not to the loading of the
 * module.
 */
const tests: readonly [name: string, run: () => void, description: string][] = [
  [
    'Trigger Fatal Error',
    () =>
      reportFatalError(
        new Error('Test fatal error'),
        'This is a test fatal error from InternalTests',
      ),
    'Creates a fatal error that impacts crash-free rate and shows a modal prompting restart/reload',
  ],
  [
    'Trigger Non-Fatal Error',
    () =>
      reportNonFatalError(
        new Error('Test non-fatal error'),
        'This is a test non-fatal error from InternalTests',
      ),
    'Creates a non-fatal error that logs to Datadog and shows a recoverable toast notification',
  ],
  [
    'Trigger Log-Only Error',
    () =>
      reportLogOnlyError(
        new Error('Test log-only error'),
        'This is a test log-only error from InternalTests',
      ),
    'Creates a log-only error that is recorded at error level without impacting crash-free rate or showing UI',
  ],
  [
    'Trigger Non-Fatal Non-Error',
    () =>
      reportNonFatalError(
        ensureErrorObject('Test non-fatal non-error'),
        'This is a test non-fatal non-error from InternalTests',
      ),
    'Simulates throwing a non-error object to ensure it is properly converted to an Error object and reported as a non-fatal error',
  ],
];

/** Tries how the application takes failures of each kind. */
export function InternalTests() {
  const { isDesktop } = useEnvironmentContext();
  return (
    <>
      {isDesktop && (
        <ActionRow
          label="Internal route"
          subtitle="This link attempts to route internally which should always be blocked. Clicking the link should show a dialog in dev, log an error, and open the route externally."
        >
          <Link href="http://127.0.0.1/">Try internal route</Link>
        </ActionRow>
      )}
      {tests.map(([name, run, description]) => (
        <ActionRow key={name} label={name.replace('Trigger ', '')} subtitle={description}>
          <Button variant="opacity" size="small" onClick={run}>
            {name}
          </Button>
        </ActionRow>
      ))}
    </>
  );
}
