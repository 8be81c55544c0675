import { webClient } from '../oauth/clients.ts';
import type { Grants } from '../oauth/grants.ts';

const cookieName = 'vesk_session';

/** The rights that pages of this cloud need to complete a connection and to show it. */
const scope = [
  'private:account_info.read',
  'private:account_info.write',
  'account_info.read',
  'vesk/private:data.read',
  'private:settings.write',
].join(' ');

/** A cookie that signs the browser of a user in who has just decided something there. */
export function startBrowserSession(grants: Grants, accountId: string): string {
  const refreshToken = grants.create({ accountId, clientId: webClient.id, scope });
  const { text, expiresIn } = grants.createAccessToken(refreshToken);
  return `${cookieName}=${text}; Path=/; Max-Age=${expiresIn}; HttpOnly; SameSite=Strict`;
}

/** Of requests that pages of this cloud make: other sites could make the browser send it, too. */
export function readBrowserSession(headers: Headers): string | undefined {
  if (headers.get('sec-fetch-site') !== 'same-origin') return undefined;
  const cookies = headers.get('cookie')?.split(/;\s*/) ?? [];
  return cookies
    .find((cookie) => cookie.startsWith(`${cookieName}=`))
    ?.slice(cookieName.length + 1);
}
