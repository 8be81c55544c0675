/**
 * Whether a test drives the whole application. Then workers run in the main process, and nothing
 * asks for a person.
 */
export function isAutomationMode(): boolean {
  return [process.env.UI_AUTOMATION_MODE, process.env.PLAYWRIGHT_TEST_MODE].includes('1');
}
