/*
 * Builds a set of made-up search results, keyed by kind, whose titles all contain the word
 * "budget". Every time in them is an offset from the `now` that the caller passes, so texts such
 * as "Updated 20 minutes ago" stay the same as long as the clock of the reader stands at that same
 * moment. `connector` fills in the connector of each result except the local file, which has none.
 * Each call builds new objects, so changing one set leaves the next as it was.
 */
import type { ConnectorInfo } from '#api/search-result.ts';
import type { ShownResult } from '../shown-result.ts';

/**
 * Milliseconds, the unit of `Date.now()`, so that offsets can be added to `now` directly.
 */
const minute = 60_000;
const hour = 60 * minute;
/**
 * A flat 24 hours, or 86,400,000 ms, not a calendar day: `now - 30 * day` lands on another clock
 * time if daylight saving changed in between.
 */
const day = 24 * hour;

/** One result of each kind, found for "budget". */
export function sampleResults(now = Date.now()): Record<string, ShownResult> {
  // Each key repeats the `uuid` of its result, so keep the two in step and unique. The keys are
  // typed as plain strings, which means that the compiler doesn't point out a lookup of a kind
  // that was renamed. The email, the message, the local file and the event have no
  // `providerUpdateAtMs`, so `formatResultUpdated` gives no text for them. The event runs from 25
  // to 55 minutes after `now`, which makes it upcoming at that moment. The segments of the
  // recording start at 65, 610 and 3725 seconds, which `formatMediaTimestamp` writes as "1:05",
  // "10:10" and "1:02:05".
  return {
    sheet: {
      uuid: 'sheet',
      title: 'Budget 2027',
      url: 'https://docs.google.com/spreadsheets/d/1a2b/edit',
      connectorInfo: connector('googledrive', 'Google Drive'),
      recordType: { '.tag': 'document' },
      logicalType: 'document',
      fileTypeInfo: { id: 'google_sheet', displayName: 'Google Sheets' },
      parent: { displayName: 'Finance' },
      lastModifier: { displayName: 'Victor Lemaire', email: 'victor@brightwater.example' },
      providerUpdateAtMs: now - 20 * minute,
      summarizable: { '.tag': 'yes_summarizable' },
      highlights: {
        body: {
          text: [
            'Field work: 142,000 planned, 171,300 forecast. The <em>budget</em> for sensors keeps a reserve of 26,400 until the probes are paid.',
          ],
        },
      },
    },
    email: {
      uuid: 'email',
      title: 'Re: Travel budget for the stations at the dam',
      url: 'https://mail.google.com/mail/u/0/#inbox/17c',
      connectorInfo: connector('gmail', 'Gmail'),
      recordType: { '.tag': 'document' },
      logicalType: 'email',
      fileTypeInfo: { id: 'email', displayName: 'Email' },
      sender: { displayName: 'Élise Gagnon', email: 'elise@brightwater.example' },
      providerCreatedAtMs: now - 3 * hour,
      highlights: {
        body: {
          text: [
            'Two more trips fit into the <em>budget</em> if Kenji stays up there over the weekend, which he says he would like to.',
          ],
        },
      },
    },
    message: {
      uuid: 'message',
      title: 'The movers are 4% under budget, so the plants are in',
      url: 'https://slack.com/archives/C1/p1',
      connectorInfo: connector('slack', 'Slack'),
      recordType: { '.tag': 'document' },
      logicalType: 'message',
      brandedType: 'SlackMessage',
      fileTypeInfo: { id: 'chat', displayName: 'Message' },
      sender: { displayName: 'Victor Lemaire', email: 'victor@brightwater.example' },
      channel: { name: '# pine-street', type: { '.tag': 'channel_type_public' } },
      providerCreatedAtMs: now - 30 * day,
      highlights: { body: { text: ['Yara, you can order the **big** ones for the stairs.'] } },
    },
    task: {
      uuid: 'task',
      title: 'Budget example for each size of customer',
      url: 'https://brightwater.atlassian.net/browse/ATLAS-124',
      connectorInfo: connector('jira', 'Jira'),
      recordType: { '.tag': 'document' },
      logicalType: 'task',
      referenceId: 'ATLAS-124',
      assignedTo: { displayName: 'Amara Diallo', email: 'amara@brightwater.example' },
      parent: { displayName: 'Atlas pricing' },
      category: 'In review',
      providerUpdateAtMs: now - 1.5 * day,
    },
    file: {
      uuid: 'file',
      title: 'Budget approval 2027, signed.pdf',
      url: 'https://www.havlund.example/files/approval',
      connectorInfo: connector('havlund', 'Havlund'),
      recordType: { '.tag': 'document' },
      logicalType: 'file',
      mimeType: 'application/pdf',
      virtualPath: ['Finance', 'Approvals'],
      lastModifier: { displayName: 'Daniel Okafor', email: 'daniel@brightwater.example' },
      providerUpdateAtMs: now - 27 * day,
    },
    localFile: {
      uuid: 'localFile',
      title: 'budget-draft.xlsx',
      url: '/home/maya/Documents/Work/Finance/2027/budget-draft.xlsx',
      recordType: { '.tag': 'vesk_desktop_local_file' },
      description: '/home/maya/Documents/Work/Finance/2027',
      desktopLocalFileMetadata: {
        type: 'xlsx',
        itemTypes: [],
        pathSegments: ['home', 'maya', 'Documents', 'Work', 'Finance', '2027'],
      },
    },
    event: {
      uuid: 'event',
      title: 'Budget review',
      url: 'https://calendar.google.com/calendar/event?eid=1',
      connectorInfo: connector('googleCalendar', 'Google Calendar'),
      recordType: { '.tag': 'event' },
      logicalType: 'event',
      startTime: now + 25 * minute,
      endTime: now + 55 * minute,
      attendees: [{ display_name: 'Amara Diallo' }, { display_name: 'Victor Lemaire' }],
    },
    recording: {
      uuid: 'recording',
      title: 'Budget kick-off',
      url: 'https://zoom.us/rec/1',
      connectorInfo: connector('zoom', 'Zoom'),
      recordType: { '.tag': 'document' },
      logicalType: 'video',
      attendees: [
        'Amara Diallo',
        'Victor Lemaire',
        'Élise Gagnon',
        'Kenji Mori',
        'Yara Haddad',
      ].map((name) => ({ display_name: name, email: `${name.split(' ')[0]}@brightwater.example` })),
      providerUpdateAtMs: now - 3 * day,
      transcriptHighlights: {
        segments: [
          { startTimeSeconds: 65, text: 'so the <em>budget</em> is what we begin with' },
          { startTimeSeconds: 610, text: 'that is in the <em>Budget</em> already' },
          { startTimeSeconds: 3725, text: 'who signs the <em>budget</em>?' },
        ],
      },
    },
  };
}

/**
 * One name serves as the id, the name and the tag of the type: "gmail" appears in all three. Two
 * results of the same connector would therefore share a connector id.
 */
function connector(connectorName: string, displayName: string): ConnectorInfo {
  return {
    connectorId: connectorName,
    connectorName,
    connectorType: { '.tag': connectorName },
    displayName,
    connectorIconUrl: '',
    platform: null,
  };
}
