/*
 * Flattens an account, the ids of device and session and a ring into the attributes that flag
 * rules are matched against. Some values go in readable, some through `saltedHash`, and some both
 * ways, such as the device id. Without an account, the fields copied from it are undefined, while
 * those of device and session remain.
 */
import { saltedHash } from '#runtime/flags/registry.ts';
import { isEmployeeAccount, isTestAccountEmail } from '#runtime/maker-accounts.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import type { ExperimentAttributes } from './experiment-kit-adapter.ts';

/** What the rules of flags know of whom they are for. Absent where the account says nothing. */
export async function buildExperimentAttributes(
  deviceId: string,
  sessionId: string,
  account: Account | undefined,
  featureRingId: string | undefined,
): Promise<ExperimentAttributes> {
  const { email, team } = account ?? {};
  const [localPart, domain] = email?.split('@') ?? [];
  const isTestAccount = isTestAccountEmail(email);
  const suffix = isTestAccount ? `${localPart?.split('.').at(-1)}@${domain}` : undefined;
  return {
    feature_rollout_ring: featureRingId,
    employee: isEmployeeAccount(account),
    locale: account?.locale,
    public_user_id: decode(account?.public_account_id),
    public_team_id: decode(team?.public_id),
    secure_id: await saltedHash(account?.account_id),
    secure_user_id: await saltedHash(account?.uid),
    secure_team_id: await saltedHash(team?.id),
    secure_session_id: await saltedHash(sessionId),
    secure_device_id: await saltedHash(deviceId),
    secure_country: await saltedHash(account?.country),
    secure_email: isTestAccount ? await saltedHash(email) : undefined,
    secure_email_domain: await saltedHash(domain),
    secure_email_suffix: await saltedHash(suffix),
    device_id: deviceId,
    session_id: sessionId,
    id: account?.account_id,
    team_id: team?.id,
    country: account?.country,
    hvk51_email_regex: email,
  };
}

function decode(id: string | undefined): string | undefined {
  // A missing id has to stop here, because `Buffer.from` throws on undefined.
  return id && Buffer.from(id, 'base64').toString();
}
