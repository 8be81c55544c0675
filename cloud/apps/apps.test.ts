/*
 * Connects and removes apps through the routes of a running cloud, and answers the consent pages
 * as a browser would. `openConsent` gets the address of a question, `decide` posts the answer, and
 * the address in the redirect tells what came of it. All tests share one cloud and mostly one
 * user, so what one test connects or removes stays so for the next.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

let cloud: Cloud;
let client: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  // This user must not be an administrator, or the test with GitHub would fail, and must have
  // Notion connected from the start.
  client = await connectAs(cloud, 'oliver.ashworth@brightwater.example');
});
afterAll(() => cloud.close());

it('finds nothing of an app that was removed', async () => {
  const find = async () => {
    const { result } = await client.callRoute('nzqSearch', {
      query_text: 'tidewatch',
      filters: [{ filter: { '.tag': 'connector_filter', connector_id: 'notion' } }],
    });
    // An answer without a list gives undefined, which fails both expectations: after the removal
    // an empty list is wanted.
    return result.results?.length;
  };
  // Shows that the query does match something, so that the 0 below can only come from the removal.
  expect(await find()).toBeGreaterThan(0);
  const notion = await connectionTo('notion');
  await client.callRoute('veskConnectorMetadataRemoveConnection', {
    connection_id: notion?.id_attributes?.id ?? '',
    connector_type: 'notion',
    connector_platform: { '.tag': 'duarc' },
  });
  expect(await find()).toBe(0);
});

// A refusal shows only in the two empty ids, which `deepLinkTo` writes when there is no
// connection. Salesforce ends that way although the user allows it, because its catalogue entry
// answers "refused".
it.each([
  ['asana', 'allow', /connector_id=connector-asana&connection_id=[\w-]+$/],
  ['asana', 'deny', /connector_id=&connection_id=$/],
  ['salesforce', 'allow', /connector_id=&connection_id=$/],
])(
  'asks before it connects %s; "%s" leads back to the application',
  async (type, decision, link) => {
    const response = await decide(await openConsent(type), decision);
    expect(response.headers.get('location')).toMatch(/^vesk:\/\/connector-oauth-complete\?/);
    expect(response.headers.get('location')).toMatch(link);
  },
);

it.each([
  ['allow', 'are connected', /connection_id=[\w-]+"/, 'vesk_desktop'],
  ['deny', 'Nothing was connected', /connection_id="/, 'vesk_desktop'],
  // The application may be on another machine.
  ['allow', 'are connected', /^(?!.*vesk:)/s, undefined],
])(
  'after "%s" for a suite the browser has a page without questions: %s, %s',
  async (decision, text, link, client_origin) => {
    const { result } = await client.callRoute('duarcOauthInitiateOauthConnection', {
      grouped_connector_ids: ['connector-outlook', 'connector-onedrive'],
      ...(client_origin && { client_origin }),
    });
    // For a suite the redirect leads to the address of the consent itself. Fetched again after the
    // decision, it gives the closing page instead of the question.
    const response = await decide(result.oauth_url ?? '', decision);
    const page = await (await fetch(response.headers.get('location') ?? '')).text();
    expect(page).toContain(text);
    expect(page).toMatch(link);
    expect(page).not.toContain('<form');
  },
);

it('lets only administrators connect some apps', async () => {
  const page = await (await fetch(await openConsent('github'))).text();
  expect(page).toContain('needs an administrator');
  // Posting "allow" without regard to the page must not help: the rule is checked again when the
  // answer arrives.
  const refused = await decide(await openConsent('github'), 'allow');
  expect(refused.headers.get('location')).toMatch(/connection_id=$/);
  const admin = await connectAs(cloud, 'maya.lindqvist@brightwater.example');
  const allowed = await decide(await openConsent('github', admin), 'allow');
  expect(allowed.headers.get('location')).toMatch(/connection_id=[\w-]+$/);
});

it('asks in the language of the user', async () => {
  const haruka = await connectAs(cloud, 'haruka.ishida@brightwater.example');
  // The language comes from the locale of the account that opened the consent, not from this
  // request.
  const page = await (await fetch(await openConsent('asana', haruka))).text();
  expect(page).toMatch(/<html lang="ja">.*Vesk が Asana の読み取りを求めています.*許可しない/s);
});

it('sends a browser only to pages of ours, where the connection is completed once', async () => {
  const initiate = async (connector_id: string, manual_completion_url: string) => {
    const { result } = await client.callRoute('duarcOauthInitiateOauthConnection', {
      connector_id,
      manual_completion_url,
    });
    const response = await decide(result.oauth_url ?? '', 'allow');
    return new URL(response.headers.get('location') ?? '');
  };
  // The host only begins with the maker's domain and ends in another, so the address is dropped
  // and the browser goes straight to the application.
  const elsewhere = await initiate('connector-asana', 'https://havlund.example.evil.example/');
  expect(elsewhere.protocol).toBe('vesk:');
  const page = await initiate('connector-onenote', 'https://vesk.havlund.example/authconfirm');
  const request_id = page.searchParams.get('request_id') ?? '';
  // There it may still turn out that the company doesn't allow this account.
  expect(await connectionTo('onenote')).toBeUndefined();
  const { result } = await client.callRoute('duarcOauthCompleteOauthConnection', { request_id });
  expect(result.connector_id).toBe('connector-onenote');
  expect(await connectionTo('onenote')).toBeDefined();
  // Completing deletes the consent, so the same id is unknown the second time.
  await expect(
    client.callRoute('duarcOauthCompleteOauthConnection', { request_id }),
  ).rejects.toMatchObject({ status: 409 });
});

it('signs the browser in for the page that completes a connection, and for no other site', async () => {
  const response = await decide(await openConsent('onedrive'), 'allow');
  // Keeps the name and value of the cookie and drops its attributes, as a browser does when it
  // sends one back.
  const [cookie = ''] = response.headers.get('set-cookie')?.split(';') ?? [];
  const ask = async (site: string) => {
    const headers = { cookie, 'sec-fetch-site': site };
    const address = `${cloud.origin}/2/users/get_current_account`;
    return (await fetch(address, { method: 'POST', headers })).status;
  };
  expect(await ask('same-origin')).toBe(200);
  // The cookie is the same as above, so only the header can make the difference.
  expect(await ask('cross-site')).toBe(401);
});

/**
 * The default is read at each call, when `beforeAll` has already set `client`.
 */
async function openConsent(type: string, asker = client): Promise<string> {
  const { result } = await asker.callRoute('duarcOauthInitiateOauthConnection', {
    connector_id: `connector-${type}`,
    client_origin: 'desktop',
  });
  return result.oauth_url ?? '';
}

function decide(url: string, decision: string): Promise<Response> {
  const body = new URLSearchParams({ decision });
  // Redirects aren't followed, as the tests read the location themselves, and `fetch` can't open a
  // "vesk:" link.
  return fetch(url, { method: 'POST', body, redirect: 'manual' });
}

async function connectionTo(type: string) {
  const { result } = await client.callRoute('veskConnectorMetadataListConnections', {});
  return result.connections?.find(({ id_attributes }) => id_attributes?.connector?.type === type);
}
