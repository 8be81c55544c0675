import { isRecord } from '#mesh/is-record.ts';
import { isOstrelHost } from '#runtime/page-host.ts';

/** What a desktop application that shows this page lets it do. Undefined where none shows it. */
export async function getHostController(): Promise<Record<string, unknown> | undefined> {
  if (!isOstrelHost()) return undefined;
  await Reflect.get(globalThis, 'ostrelInitializationComplete');
  const controller: unknown = Reflect.get(globalThis, 'controller');
  return isRecord(controller) ? controller : {};
}

/** A function of the host's, if it has it. */
export function functionOf(
  controller: Record<string, unknown>,
  name: string,
): ((...args: unknown[]) => unknown) | undefined {
  const found = controller[name];
  return typeof found === 'function' ? found.bind(controller) : undefined;
}
