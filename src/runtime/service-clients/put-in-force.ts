import { getp } from '#mesh/services.ts';
import type { SettingKey, Settings } from '#services/settings/contract.ts';

/**
 * Sets it for callers that only need it in force. On a full disk it is, though it can't be stored, and the
 * service has told the user: a second message would hide that one.
 */
export async function putInForce<Key extends SettingKey>(
  key: Key,
  value: Settings[Key],
): Promise<void> {
  const settings = getp('settings');
  try {
    await settings.set(key, value);
  } catch (error) {
    const inForce = await settings.get(key);
    if (JSON.stringify(inForce) !== JSON.stringify(value)) throw error;
  }
}
