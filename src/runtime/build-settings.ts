/**
 * Every value that a build or an installation may choose: hosts, ids, limits, delays. Each can be
 * set by an environment variable named VESK_ and the setting in capitals (`apiHost` is
 * VESK_API_HOST), so that tests can shorten a delay and companies can point to their own cloud.
 *
 * Pages have no environment of their own: the main process hands them `buildSettingsForPages()`.
 */
const defaults = {
  /** Origin of the cloud: "https://host" or, on loopback only, "http://127.0.0.1:port". */
  cloudOrigin: '',
  /** "production", "staging", "canary", "development" or "test"; by default as it was started. */
  buildChannel: '',
  /** Names a build that was made for one purpose; it tells so in a corner of its windows. */
  customBuildTag: '',
  /** Label of an ordinary build, such as "main-4711". */
  buildLabel: '',
  /** Milliseconds for which the start waits to learn which browser the user has. */
  defaultBrowserTimeLimitMs: 2000,
  /** Identifies this application to the cloud's sign-in. */
  oauthClientId: 'vesk-desktop',
  /** Usually empty: the proof key of each sign-in suffices. */
  oauthClientSecret: '',
  /** Of the developers' application in the staging cloud, and the token that their sign-in gave. */
  stagingClientId: '',
  stagingClientSecret: '',
  stagingRefreshToken: '',
  /** Milliseconds that a token of the staging cloud must still be good for. */
  stagingTokenMarginMs: 10 * 60_000,
  /** Scheme of the links that open this application. */
  urlScheme: 'vesk',
  /** Ids of the launcher's shortcuts that open a new document in an office application. */
  newWordDocumentShortcut: 'a09dc613-0b98-46c2-923a-a4a5ca110da9',
  newExcelWorkbookShortcut: '198a4fea-5683-44dd-9840-96e29c967dea',
  newPowerPointPresentationShortcut: '719625b9-f5ae-42d3-ac03-ab2f382184df',
  /** Linked from the sign-in screen and the settings; empty: no link. */
  privacyPolicyUrl: '',
  /**
   * What administrators agree to when they set up their team, and the limits that it names. Both are
   * placeholders: a build for users needs the addresses of the real pages.
   */
  servicesAgreementUrl: 'https://www.havlund.example/services-agreement',
  usageLimitsUrl: 'https://www.havlund.example/usage-limits',
  helpUrl: '',
  /** Where the product lives on when it moves into the maker's own. */
  successorWebUrl: 'https://www.havlund.example',
  successorDesktopUrl: 'https://www.havlund.example/install',
  /** Where users look after their account. */
  accountUrl: 'https://www.havlund.example/account',
  /** Where users ask for help, and the maker's own people for the product's team; empty: no link. */
  supportUrl: '',
  productTeamUrl: '',
  /** Where tickets are by their key; empty: a report leads to none. */
  ticketsUrl: '',
  /** Which project gets tickets, and others that the maker's own people may choose. Parted by commas. */
  ticketProjects: 'KVD,KVDDESK,KVDSEARCH',
  /** Origin of the service that keeps the logs. */
  logSearchOrigin: 'https://logs.havlund.example',
  /** Where admins of a team look after it, linked from their account menu; empty: no link. */
  adminConsoleUrl: '',
  /** Between two looks whether the cloud can be reached, and while it can't; 0: no looks. */
  networkProbeIntervalMs: 60_000,
  networkRetryIntervalMs: 5000,
  /** Links may come by way of these, or of hosts below them. Parted by commas. */
  linkHosts: 'vesk.havlund.example,havlund.example,bravik-app',
  /** Hosts of the maker's web applications, as they stand in links to documents. */
  makerWebHost: 'www.havlund.example',
  scrivoHost: 'scrivo.havlund.example',
  pembrinHost: 'pembrin.example',
  /** Domain of the tools that the maker's own people reach from the launcher. */
  staffToolsDomain: 'tools.havlund.example',
  /** Hosts below this one are named after what they show. */
  makerPreviewDomain: 'preview.havlund.example',
  /** Host and first folder of the pages about the maker's own tools. */
  makerToolPages: 'tools.havlund.example/pages',
  /** Page of the web application where people connect their work apps. */
  webConnectorsUrl: 'https://www.havlund.example/connectors',
  /** This product's page for connecting apps. */
  veskConnectorsUrl: 'https://vesk.havlund.example/connectors',
  /** Answer HEAD requests, each in another region; relative to the cloud. Parted by commas. */
  healthEndpoints:
    '/health?region=us-west,/health?region=us-east,/health?region=eu,/health?region=asia',
  /** A logout waits this long for each service; the sign-in worker alone may need 2 s. */
  logoutTimeLimitMs: 5000,
  /** Serves the definitions of feature flags; empty: the cloud itself. */
  experimentHost: '',
  experimentClientKey: 'sdk-vesk-desktop',
  /** Where people look at the flags; each has a page below "/features". */
  experimentPagesOrigin: 'https://experiments.havlund.example',
  /** Between two looks at the flags; switched ones usually arrive at once. */
  flagRefreshIntervalMs: 10 * 60_000,
  /** Until the flags are asked for again after a failure; twice as long after each further one. */
  flagRetryDelayMs: 5000,
  /** A first start without a sign-in service waits this long before it asks for flags. */
  flagIdentityTimeLimitMs: 2000,
  flagFetchTimeLimitMs: 10_000,
  /** Page that shows surveys in the main window, and whose surveys; without a page there are none. */
  surveyPageUrl: '',
  surveyEnvironmentId: 'vesk-desktop',
  surveyAttributesIntervalMs: 24 * 60 * 60_000,
  /** Between two looks at the user's feature ring. */
  featureRingIntervalMs: 60 * 60_000,
  /** Parted by commas. */
  stunServers:
    'stun:stun1.havlund.example:19302,stun:stun2.havlund.example:19302,stun:stun3.havlund.example:19302',
  /** Milliseconds that callers wait for a new access token. */
  tokenRefreshTimeLimitMs: 10_000,
  /** Milliseconds until a request of the sign-in is given up, answer and all. */
  signInRequestTimeLimitMs: 30_000,
  /** Milliseconds until a stored account that was served is fetched anew, once in each run. */
  accountRefreshDelayMs: 5000,
  /** Milliseconds between tries to learn who signed in, growing up to twelve times as many. */
  accountRetryDelayMs: 5000,
  /** Milliseconds that a sign-out waits for metrics and logs, and again for the cloud. */
  signOutStepTimeLimitMs: 1000,
  /** Address that takes reports of crashes and errors of the main process and the workers, if any. */
  crashReportEndpoint: '',
  /**
   * The collector of the pages' crashes and recordings, as "https://PUBLIC_KEY@HOST/PROJECT". Without one
   * pages don't even load what would report to it.
   */
  crashReportDsn: '',
  /** The team of the maker's own people, as the cloud names it. */
  makerTeamId: 'hvktid:Tfxjyg49rxhmM0ptECZ1JR38An2HkSuNpa8',
  makerEmailDomain: 'havlund.example',
  testAccountEmailDomain: 'test.havlund.example',
  /** Part of every hash in the rules of feature flags: changed there and here together. */
  featureHashSalt: 'f3a9593a7fa6c9c5260e0!c156588760d@',
  /** Milliseconds until a worker that crashed starts again, so that one that can't leaves air. */
  workerRestartDelayMs: 1000,
  /** Crashes of one worker, in the life of the main process, after which it stays down. */
  workerRestartLimit: 20,
  /** Milliseconds that the end of the application waits for the windows to close by themselves. */
  windowDestroyTimeLimitMs: 1000,
  /** Milliseconds that the end of the application waits for metrics and logs to get away. */
  shutdownTimeLimitMs: 2000,
  /** Milliseconds that a run lasts until earlier crashes of the graphics no longer count. */
  stableRunMs: 5 * 60_000,
  /** Milliseconds after which a new start forgets earlier crashes of the graphics. */
  graphicsCrashWindowMs: 60 * 60_000,
  /** Crashes of the graphics after which the application draws without the graphics card. */
  graphicsCrashThreshold: 3,
  /** "disable-production-updater" where somebody else keeps the application up to date. */
  disableAutoUpdate: '',
  /** Serves the feed of new versions; empty: the cloud itself. */
  updateHost: '',
  updateChannel: 'latest',
  /** Names this application to the cloud beside the id of its updater. */
  updaterApplicationId: 'vesk-desktop',
  /** Milliseconds between two looks for a new version: of the system's updater, and in the feed. */
  qvornCheckIntervalMs: 60 * 60_000,
  feedCheckIntervalMs: 60 * 60_000,
  /** Milliseconds without use after which an update may close the application… */
  updateIdleThresholdMs: 10 * 60_000,
  /** … and for which an active user can put that off. */
  updateLongestBlockMs: 24 * 60 * 60_000,
  /** Milliseconds that the start waits for services that it could do without. */
  servicesTimeLimitMs: 8000,
  /** Milliseconds that the start waits for the account that goes with the lines of the log. */
  logContextTimeLimitMs: 3000,
  /** Milliseconds between the requests that bring log lines to the cloud. */
  remoteLogIntervalMs: 30_000,
  /** Milliseconds without a new metric after which those that wait go to the cloud. */
  metricsQuietMs: 5000,
  /** Milliseconds after which they go in any case. */
  metricsWaitLimitMs: 60_000,
  /** Logs the metrics that go to the cloud, for developers. */
  logsMetrics: false,
  /** Whether pages keep the latest product events that they sent, for the developers' event log. */
  keepsProductEventLog: true,
  /** The browser extension's, as its browser names it when it connects. Parted by commas. */
  extensionOrigins: 'chrome-extension://hkbpgajcmfdlnoeihkbpgajcmfdlnoei',
  /** Ports of this machine that the extension tries, one after the other. */
  extensionFirstPort: 17_610,
  extensionLastPort: 17_619,
  /** Milliseconds between two looks at the clock for the meeting beside the tray icon. */
  meetingStatusIntervalMs: 15_000,
  /** Characters of a meeting's title that are shown there. */
  meetingTitleLimit: 30,
  /** Where the connectors' icons are; relative to the cloud's host of contents. Ends with "/". */
  connectorIconFolder: '/static/connector-icons/',
  /** Origin of the service that has the icons of all sites; empty: the cloud's host of contents. */
  faviconOrigin: '',
  /** Our courses are on hosts below this one. */
  learningDomain: 'learning.havlund.example',
  /** Pages of the web application that leave a sign-in for this one in the browser's history. */
  signInHandOffPages:
    'https://vesk.havlund.example/desktop-sign-in,https://www.havlund.example/vesk/desktop-sign-in',
  /**
   * Hosts of the company's own work apps, each with the type of the app: their links look like those of
   * the app, and their visited pages can be found. Parted by commas.
   */
  workSites:
    'notes.example=notion,chat.example=slack,mail.example=gmail,issues.example=jira,calendar.example=googleCalendar,drive.example=googledrive,recordings.example=havlund',
  /** Milliseconds between tries to follow a stream again whose process has left. */
  streamRetryDelayMs: 250,
  /** Intervals of a repeating job after which a run of it is given up. */
  jobTimeLimitIntervals: 3,
  /**
   * Host that serves preview images and gets the user's token for it, with all hosts below it. The
   * cloud's own host of contents always may.
   */
  previewHost: '',
  /** Milliseconds after which the file viewer asks for new addresses of contents. They end after an hour. */
  previewRenewalIntervalMs: 45 * 60_000,
  /** Stretches the time that the cloud has for its answers, for slow networks. */
  routeTimeLimitFactor: 1,
  /** Bytes a second: whoever sends to the cloud at this pace isn't interrupted. */
  slowestUpload: 50_000,
  /** Milliseconds of silence in the middle of an answer after which its connection is given up. */
  answerSilenceLimitMs: 60_000,
  /** Milliseconds without any response after which a request for suggested questions is given up. */
  firstAnswerLimitMs: 60_000,
  /** Milliseconds of silence after which the user is told that the assistant takes long… */
  answerSilenceNoticeMs: 60_000,
  /** … and after which its connection counts as dead: some of its steps take long. */
  answerPauseLimitMs: 5 * 60_000,
  /** Milliseconds of silence after which the connection to a cowork session is opened anew… */
  coworkSilenceLimitMs: 60_000,
  /** … between two looks for news of one that can't stream… */
  coworkPollIntervalMs: 5000,
  /** … for which its agent may take to answer a request… */
  coworkAnswerLimitMs: 60_000,
  /** … and after which one is closed that nobody looks at and whose agent rests. */
  coworkIdleLimitMs: 10 * 60_000,
  /** Milliseconds between two looks at whether somebody has changed the file beside a cowork session… */
  coworkFileWatchMs: 5000,
  /** … and at what is new in its folder. With 0, nobody looks. */
  coworkActivityPollMs: 30_000,
  /** Milliseconds until a question is asked again that the cloud couldn't take. */
  answerRetryDelayMs: 2000,
  /** Milliseconds for a call of the server-side store of small objects. */
  storeTimeLimitMs: 30_000,
  /** Milliseconds until what the cloud didn't take is sent again, doubled with every failure… */
  resendDelayMs: 1000,
  /** … up to this many milliseconds. */
  longestResendDelayMs: 30_000,
  /** Milliseconds between two looks at the cloud's drafts while the user writes… */
  draftSendIntervalMs: 2000,
  /** … and how many times longer than a look itself the time until the next one is, at least. */
  draftSendRestFactor: 20,
  /** Milliseconds after which texts sent last are looked for again, before the user signs out. */
  draftSettleMs: 1500,
  /** Milliseconds that unsent changes have to get to the cloud before the user signs out. */
  lastSendTimeLimitMs: 10_000,
  /** Milliseconds between two looks for changes of the stacks: most are told at once. */
  stacksSyncIntervalMs: 5 * 60_000,
  /** Milliseconds until the stacks are compared with the cloud's after the user changed one. */
  stacksSyncDelayMs: 3000,
  /** Milliseconds until a failed comparison is repeated, doubled with every failure… */
  stacksSyncRetryMs: 2000,
  /** … until this many in a row: then the next regular look tries again. */
  stacksSyncErrorLimit: 5,
  /** Milliseconds of quiet after which several notices of changed stacks are followed at once. */
  stacksNoticeQuietMs: 300,
  /** Milliseconds between two requests for one stack each. */
  stackRequestGapMs: 50,
  /** Stacks in one request, when all are loaded. */
  stacksLoadBatchSize: 20,
  /** Milliseconds that the cloud has for many new links before they are listed. */
  stackItemsRefreshDelayMs: 2000,
  /** Descriptions of one stack that the user may have suggested within the window. */
  stackDescriptionLimit: 5,
  stackDescriptionWindowMs: 24 * 60 * 60_000,
  /** Milliseconds for which a suggested description is kept. */
  stackDescriptionLifetimeMs: 30 * 24 * 60 * 60_000,
  /** Milliseconds between two looks at the age of what the team allows with stacks… */
  stackPolicyCheckIntervalMs: 60 * 60_000,
  /** … and the age at which it is asked for again. */
  stackPolicyLifetimeMs: 12 * 60 * 60_000,
  /** Milliseconds after which titles and previews of links are fetched anew. */
  linkMetadataLifetimeMs: 24 * 60 * 60_000,
  /** Milliseconds after which documents on screen are looked up again, to tell that they have changed. */
  trackedDocumentCheckMs: 5 * 60_000,
  /** How many calls for titles and previews of links run at the same time. */
  linkMetadataConcurrency: 4,
  /** Origin of our pages in the user's browser, where connecting an app ends; empty: the cloud itself. */
  webOrigin: '',
  /** The same of the staging cloud, for people who try what comes next; empty: there is none. */
  stagingWebOrigin: '',
  /** Origin of the maker's website, which signs users in to our web pages; empty: the cloud itself. */
  makerWebOrigin: '',
  /** Articles about connecting apps are below it. */
  helpArticlesUrl: 'https://help.havlund.example/vesk',
  /** Identifies us to Monday, whose administrators install us there. */
  mondayClientId: 'vesk',
  /** Our extension in the shops of the browsers. */
  chromeStoreUrl: 'https://extensions.havlund.example/chrome/vesk',
  edgeStoreUrl: 'https://extensions.havlund.example/edge/vesk',
  firefoxStoreUrl: 'https://extensions.havlund.example/firefox/vesk',
  safariStoreUrl: 'https://extensions.havlund.example/safari/vesk',
  /** Where this application is found for users who have it only on the web. */
  desktopDownloadUrl: 'https://apps.havlund.example/desktop/vesk',
  /** The application for phones, and the Android one that the maker's own people try. */
  iphoneAppUrl: 'https://apps.havlund.example/iphone/vesk',
  androidAppUrl: 'https://apps.havlund.example/android/vesk',
  staffAndroidAppUrl: 'https://apps.havlund.example/android/vesk-next',
  /** Countries of accounts in which it is offered, parted by commas; empty: there is none yet. */
  mobileAppCountries: '',
  /** Milliseconds between two looks at the user's connected apps… */
  connectionsRefreshIntervalMs: 5 * 60_000,
  /** … and for which a list of them, or of all apps, counts as new. */
  connectorListsLifetimeMs: 15 * 60_000,
  /** Milliseconds until the second look at an app that is read for the first time, then twice as long each time. */
  connectorFirstSyncLookIntervalMs: 5000,
  /** Milliseconds until a page asks again for the apps after a failure. */
  connectorsRetryDelayMs: 5000,
  /**
   * Milliseconds for which a start waits to learn whether the user is new, if this machine doesn't know
   * it. Then the start page comes, and a newcomer's onboarding only at the next start…
   */
  firstPageTimeLimitMs: 3000,
  /** … and for which the sign-in goes on for the same reason: newcomers begin right after it. */
  signInFirstPageTimeLimitMs: 10_000,
  /** Milliseconds that an app waits for the user's consent in the browser. */
  connectorSignInTimeLimitMs: 5 * 60_000,
  /** Milliseconds between two looks whether it has been given. */
  connectorSignInLookIntervalMs: 5000,
  /** Milliseconds for which the chat remembers a chosen model or agent. */
  chatPreferenceLifetimeMs: 30 * 24 * 60 * 60_000,
  /** Conversations after which the history is long enough. */
  conversationListLimit: 500,
  /** Origin of the service that tells what has changed in the cloud; empty: the cloud itself. */
  notificationOrigin: '',
  /** Other intervals for repeating jobs, as "name=milliseconds,…"; 0 keeps a job from running. */
  jobIntervals: '',
};

type Defaults = typeof defaults;

export const buildSettings: Readonly<Defaults> = fromEnvironment();

/** For a cloud that is found only while the application starts, before workers and pages do. */
export function setCloudOrigin(cloudOrigin: string): void {
  Object.assign(buildSettings, { cloudOrigin });
}

/** What pages need to know: everything but secrets. */
export function buildSettingsForPages(): Partial<Defaults> {
  const {
    oauthClientSecret: _,
    stagingClientSecret: _secret,
    stagingRefreshToken: _token,
    ...rest
  } = buildSettings;
  return rest;
}

function fromEnvironment(): Defaults {
  const env: Record<string, string | undefined> =
    typeof process === 'undefined' ? {} : (process.env ?? {});
  const fromMain: Partial<Defaults> =
    (globalThis as { veskBuildSettings?: Partial<Defaults> }).veskBuildSettings ?? {};
  const entries = Object.entries({ ...defaults, ...fromMain }).map(([name, value]) => {
    const text = env[`VESK_${name.replace(/[A-Z]/g, '_$&').toUpperCase()}`];
    return [name, text === undefined ? value : parseLike(value, text)];
  });
  return Object.fromEntries(entries);
}

function parseLike(example: unknown, text: string): unknown {
  if (typeof example === 'number') {
    const number = Number(text);
    return Number.isFinite(number) && text.trim() !== '' ? number : example;
  }
  if (typeof example === 'boolean') return text === '1' || text === 'true';
  return text;
}
