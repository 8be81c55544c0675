/**
 * Whether a test drives the whole application. Then workers run in the main process, and nothing
 * asks for a person.
 */
export function isAutomationMode(): boolean {
  // Pages find the variables of the environment among their own.
  const variables = typeof process === 'undefined' ? globalThis : process.env;
  const names = ['UI_AUTOMATION_MODE', 'PLAYWRIGHT_TEST_MODE'];
  return names.some((name) => Reflect.get(variables, name) === '1');
}
