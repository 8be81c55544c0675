/*
 * Starts a real cloud and checks over HTTP what its routes answer, from settings and metadata to
 * mail, surveys, telemetry and releases. One cloud serves all these tests, with one client signed
 * in as an ordinary team member and one that acts for the application alone. Further users are
 * connected where another person's view matters. Nothing is reset between tests, so what one of
 * them writes is still there for those that follow, and exact expectations hold only while no
 * earlier test has written the same records.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { RouteClient } from '#api/route-client.ts';
import { connectAs } from '../sign-in.ts';
import { type Cloud, startCloud } from '../start-cloud.ts';

const elise = 'elise.gagnon@brightwater.example';

let cloud: Cloud;
let client: RouteClient;
let application: RouteClient;
beforeAll(async () => {
  cloud = await startCloud();
  client = await connectAs(cloud, elise);
  // Gets no access token, unlike the client above: it stands for the application before a user
  // signs in.
  application = new RouteClient({
    clientId: 'vesk-desktop',
    clientSecret: '',
    domain: cloud.origin,
  });
});
afterAll(() => cloud.close());

it('remembers the language, however its tag is written', async () => {
  // Goes in with an underscore and comes back with a hyphen, because the route rewrites the tag
  // before it changes the account.
  await client.callRoute('veskSettingsUpdateUserLocale', { locale: 'en_GB' });
  expect((await client.callRoute('usersGetCurrentAccount')).result).toMatchObject({
    email: elise,
    locale: 'en-GB',
  });
  // A tag must begin with two or three small letters, so this one fails the check and the stored
  // language stays as it was.
  await expect(
    client.callRoute('veskSettingsUpdateUserLocale', { locale: '../en' }),
  ).rejects.toMatchObject({ status: 400 });
});

it('knows who begins today', async () => {
  const keys = ['VESK_WEB_FIRST_LOGIN_UTC_MS', 'VESK_DESKTOP_FIRST_LOGIN_UTC_MS'];
  const ask = (who: RouteClient) =>
    who.callRoute('userMetadataUserMetadataGet', { metadata: keys });
  // The sample data gives this user no firstSignIn, so metadataOf adds nothing, and the one key
  // that is answered has to come from the store.
  const beginner = await connectAs(cloud, 'imani.clarke@brightwater.example');
  const { metadata } = (await ask(beginner)).result;
  expect(Object.keys(metadata ?? {})).toEqual(keys.slice(0, 1));
  // This user has a firstSignIn, from which metadataOf derives both times. The comparison depends
  // on order too, and metadataOf names the web before the desktop, as the list of keys does.
  expect(Object.keys((await ask(client)).result.metadata ?? {})).toEqual(keys);
});

it('renames the team for those who may', async () => {
  const renaming = { new_team_name: 'Clearwater', set_havlund_team_name: true };
  // This user is no team admin. The refusal arrives as an ordinary answer with success false, not
  // as a failed call, so there is no rejection to expect.
  const refused = await client.callRoute('veskAdminUpdateVeskTeamName', renaming);
  expect(refused.result.success).toBe(false);
  const admin = await connectAs(cloud, 'maya.lindqvist@brightwater.example');
  expect((await admin.callRoute('veskAdminUpdateVeskTeamName', renaming)).result.success).toBe(
    true,
  );
  // Asked by the user who was refused: the new name belongs to the team, not to the admin who set
  // it. It stays for the tests below.
  const { result } = await client.callRoute('usersGetCurrentAccount');
  expect(result.team?.name).toBe('Clearwater');
});

it('shows the e-mails that it would have sent', async () => {
  await client.callRoute('veskGrowthSendDesktopHandoffEmail');
  const page = await (await fetch(`${cloud.origin}/mail`)).text();
  expect(page).toContain(`To ${elise}`);
  expect(page).toContain('href="vesk://?from=onboardingFinished"');
});

it('lets users choose another feature ring, and drop it', async () => {
  // Without a ring this sends only { enabled: false }, since spreading undefined adds no value.
  // With 'external_beta' it sends enabled true and the ring as the value.
  const choose = (ring?: string) =>
    client.callRoute('veskSettingsUpdateUserSettings', {
      settings: {
        settings: {
          '.tag': 'global_settings',
          feature_ring_override: { enabled: !!ring, ...(ring && { value: { '.tag': ring } }) },
        },
      },
      update_mask: { paths: ['global_settings.feature_ring_override'] },
      segment: { '.tag': 'global_settings' },
    });
  const chosen = async () => {
    const { result } = await client.callRoute('veskAsyncGetFeatureRingSettings');
    return result.override_feature_ring?.optional_ring;
  };
  await choose('external_beta');
  expect(await chosen()).toEqual({ '.tag': 'ring', ring: { '.tag': 'external_beta' } });
  await expect(choose('inner_circle')).rejects.toMatchObject({ status: 400 });
  // Drops the override: the route then passes undefined on as the ring, and reading answers the
  // tag 'other' in place of a ring.
  await choose();
  expect(await chosen()).toEqual({ '.tag': 'other' });
});

it('keeps metadata for each user, and answers only what was set', async () => {
  // The second key is never set here. It must be missing from the answer, not be there with an
  // empty value.
  const keys = ['VESK_WELCOME_MODAL_VERSION', 'VESK_QIB_ONBOARDING_STATE'];
  await client.callRoute('userMetadataUserMetadataSet', {
    metadata: { VESK_WELCOME_MODAL_VERSION: '3' },
  });
  const read = async (reader: RouteClient) =>
    (await reader.callRoute('userMetadataUserMetadataGet', { metadata: keys })).result.metadata;
  expect(await read(client)).toEqual({ VESK_WELCOME_MODAL_VERSION: '3' });
  // This user does have metadata derived from firstSignIn, but none under the keys asked for. An
  // empty answer thus shows both that users are kept apart and that unasked keys are left out.
  expect(await read(await connectAs(cloud, 'haruka.ishida@brightwater.example'))).toEqual({});
});

it('ticks off the first steps', async () => {
  // Asks the cloud anew at each call, so that every expectation sees the state after the latest
  // change.
  const readModule = async () => {
    const { result } = await client.callRoute('growthGetContinuousOnboarding', {
      surface: 'desktop',
      show_modules_completed_before_seen: true,
    });
    return result.progression?.module_map?.create_stack;
  };
  // Taken from the answer itself, so the test completes whatever milestones the module has without
  // naming them.
  const milestones = (await readModule())?.milestone_keys ?? [];
  await client.callRoute('continuousOnboardingMilestoneSetComplete', { milestones });
  expect(await readModule()).toMatchObject({
    completed_module_goals: true,
    completed_module_goals_time: expect.any(Number),
  });
  await client.callRoute('continuousOnboardingMilestoneSetIncomplete', { milestones });
  expect(await readModule()).toMatchObject({ completed_module_goals: false });
});

it('shares the answers to a team survey', async () => {
  const answers = [{ survey_question_id: 'size', survey_answer: '11-50' }];
  const survey = { survey_id: 'team', is_team_survey: true };
  await client.callRoute('veskGrowthSubmitOnboardingSurvey', {
    ...survey,
    survey_answers: answers,
  });
  const colleague = await connectAs(cloud, 'haruka.ishida@brightwater.example');
  const read = async (isTeamSurvey: boolean) => {
    // The later is_team_survey replaces the one spread from survey. With false, the same survey_id
    // must find nothing, because answers of a team and of a person are kept apart.
    const question = { ...survey, is_team_survey: isTeamSurvey, survey_questions: [] };
    const { result } = await colleague.callRoute(
      'veskGrowthGetOnboardingSurveyResponses',
      question,
    );
    return result.survey_answers;
  };
  expect(await read(true)).toEqual(answers);
  expect(await read(false)).toEqual([]);
});

it('keeps what applications report, also before anyone has signed in', async () => {
  const event = { event: 'opened' };
  await client.callRoute('qepEventLoggingLogEvents', { event_entries: [event] });
  // Expects exactly this one event, so no earlier test may log events for the same user.
  expect(await cloud.control.readRecords('event', elise)).toEqual([event]);

  const report = { known_namespaces: ['vesk_desktop'], scopes: [] };
  // Nobody is signed in here, so the report is kept under no account and is read back below
  // without naming a user.
  const { result } = await application.callRoute('clientMetricsRecord', report);
  expect(result.reporting_configs).toEqual([{ metric_namespace: 'vesk_desktop' }]);
  expect(await cloud.control.readRecords('metrics-report')).toEqual([report]);
});

it('describes the newest release, beside which its file lies', async () => {
  const contents = Buffer.from('a new version');
  // The control takes the file as base64 text, while the download further down is compared with
  // the raw bytes.
  await cloud.control.publishRelease({ version: '2.0.0', contents: contents.toString('base64') });
  const address = `${cloud.origin}/updates/vesk/update_check/latest.json?arch=x64&version=1.0.0`;
  const { version, files } = await (await fetch(address)).json();
  expect(version).toBe('2.0.0');
  // Resolved against the address of latest.json, so a relative url leads to a file beside it and
  // loses the query.
  const file = await fetch(new URL(files[0].url, address));
  expect(Buffer.from(await file.arrayBuffer())).toEqual(contents);
  // Worked out here from the original bytes, so the published checksum is compared with an
  // independent one.
  const digest = await crypto.subtle.digest('SHA-512', contents);
  expect(files[0]).toMatchObject({
    sha512: Buffer.from(digest).toString('base64'),
    size: contents.length,
  });
  const other = await fetch(address.replace('latest', 'beta'));
  expect(other.status).toBe(404);
});
