/*
 * Holds the fixed list of slash commands, built once when the module loads. Rows come from three
 * sources: one helper for staff tools, one for commands that create a document, and two web
 * searches written out in full. The search reads the gates (staff only, connected apps) and the
 * hotwords to choose rows, and fills the address template with the typed words later. A row
 * without a list of connectors is open to users whatever they have connected.
 */
import type { MessageKey } from '#i18n/i18n.ts';
import { type PlainMessageKey, t } from '#i18n/i18n.ts';
import { buildSettings } from '#runtime/build-settings.ts';

/** A command that opens an address. */
export interface UrlShortcut {
  /**
   * Ties a payload back to its row: the last launch and the default query are looked up by it, so
   * it must be unique and stay the same between releases.
   */
  uuid: string;
  /** Each begins with "/", in lower case. */
  hotwords: readonly string[];
  /** See `fillUrlTemplate`. */
  urlTemplate: string;
  titleTemplate: MessageKey;
  /** Only the maker's own people see the row. */
  havlundersOnly: boolean;
  /** File names of the icon, for light and dark. */
  iconFiles?: readonly [light: string, dark: string];
  /** The app that it leads to, whose logo shows where the icon can't be had. */
  app?: string;
  /** Offered to users who have connected one of these. */
  supportedConnectors?: readonly string[];
  /** Stands in the title while no words are typed. */
  getDefaultQuery?(): string;
}

/**
 * These constants must stand above the table, whose rows are built at load and read them at once.
 * The helper functions below it are hoisted and may follow. The ids of the three Microsoft rows
 * come from the build settings too.
 */
const {
  newExcelWorkbookShortcut,
  newPowerPointPresentationShortcut,
  newWordDocumentShortcut,
  scrivoHost,
  staffToolsDomain,
  veskConnectorsUrl,
} = buildSettings;
/**
 * One of the two is enough for a row to be offered.
 */
const microsoft = ['onedrive', 'sharepoint'];

/** All of them. Those that were never used are offered in this order. */
export const urlShortcuts: readonly UrlShortcut[] = [
  staff('1f6e0a01', '/jira', 'jira.{domain}/issues/?jql=text ~ "{{q}}"', 'jira'),
  staff('1f6e0a02', '/code', 'code.{domain}/search?q={{q}}', 'code'),
  staff('1f6e0a03', '/symbol', 'code.{domain}/search?q=type:symbol {{q}}', 'code'),
  staff('1f6e0a04', '/sl', 'slack.{domain}/search/{{q}}', 'sl'),
  staff('1f6e0a05', '/hs', 'highspot.{domain}/search?q={{q}}', 'hs'),
  staff('1f6e0a06', '/hvkl', 'hvkl.{domain}/{{q}}', 'hvkl'),
  staff('1f6e0a07', '/hvkp', 'personal.{domain}/search?query={{q}}', 'hvkp'),
  staff('1f6e0a08', '/hvkw', 'work.{domain}/search?query={{q}}', 'hvkw'),
  staff('1f6e0a09', '/irond', 'ironclad.{domain}/dashboard?search={{q}}', 'irond'),
  staff('1f6e0a0a', '/ironr', 'ironclad.{domain}/records/{{qParts.[0]}}', 'ironr'),
  staff('1f6e0a0b', '/ns', 'namespaces.{domain}/search?q={{q}}', 'ns'),
  {
    ...createNew('havlund_scrivo_doc', `https://${scrivoHost}/new`, 'havlundscrivo', ['havlund']),
    uuid: '5cea42f2-afe2-497d-a50f-ff94e8dc7390',
    app: 'havlund_scrivo',
    hotwords: ['/new scrivo'],
  },
  {
    ...createNew('google_sheet', googleDocument('spreadsheets'), 'google_sheet', ['googledrive']),
    uuid: '5cea42f2-afe2-497d-a50f-ff94e8dc7391',
    app: 'google_sheets',
    hotwords: ['/new google sheet', '/new google sheets', '/new sheet', '/new sheets'],
  },
  {
    ...createNew('google_slide', googleDocument('presentation'), 'google_slide', ['googledrive']),
    uuid: '5cea42f2-afe2-497d-a50f-ff94e8dc7392',
    app: 'google_slides',
    hotwords: ['/new google slide', '/new google slides', '/new slide', '/new slides'],
  },
  {
    ...createNew('google_doc', googleDocument('document'), 'google_doc', ['googledrive']),
    uuid: '5cea42f2-afe2-497d-a50f-ff94e8dc7393',
    app: 'google_docs',
    hotwords: ['/new google doc', '/new google docs', '/new doc', '/new docs'],
  },
  {
    ...createNew('stack', new URL('/stacks/new', veskConnectorsUrl).href),
    uuid: '59bb3fac-59f3-445e-b0d9-2374d2860d07',
    hotwords: ['/new stack'],
  },
  {
    ...createNew('microsoft_word_document', 'https://word.new/', 'ms_word', microsoft),
    uuid: newWordDocumentShortcut,
    hotwords: ['/new word', '/new ms word', '/new microsoft word'],
  },
  {
    ...createNew('microsoft_excel_spreadsheet', 'https://excel.new/', 'ms_excel', microsoft),
    uuid: newExcelWorkbookShortcut,
    hotwords: ['/new excel', '/new ms excel', '/new microsoft excel'],
  },
  {
    ...createNew(
      'microsoft_powerpoint_presentation',
      'https://powerpoint.new/',
      'ms_powerpoint',
      microsoft,
    ),
    uuid: newPowerPointPresentationShortcut,
    hotwords: ['/new powerpoint', '/new ppt', '/new ms ppt', '/new microsoft powerpoint'],
  },
  {
    uuid: '11cced79-f35d-40d3-9348-2670958caf39',
    hotwords: ['/g', '/google'],
    urlTemplate: 'https://www.google.com/search?q={{q}}',
    titleTemplate: 'google_shortcut_title_template',
    havlundersOnly: false,
    iconFiles: ['google.svg', 'google_dark.svg'],
  },
  {
    uuid: 'ddcb550d-ccc2-4210-87cb-ad7ba0482f80',
    hotwords: ['/b', '/bing'],
    urlTemplate: 'https://www.bing.com/search?q={{q}}',
    titleTemplate: 'bing_shortcut_title_template',
    havlundersOnly: false,
    iconFiles: ['microsoft.svg', 'microsoft.svg'],
  },
];

/**
 * The names are spelled out so that the title key built from them can be checked against the known
 * messages. A new tool needs its message first.
 */
type StaffTool =
  'jira' | 'code' | 'sl' | 'hs' | 'hvkl' | 'hvkp' | 'hvkw' | 'irond' | 'ironr' | 'ns';

function staff(id: string, hotword: string, address: string, tool: StaffTool): UrlShortcut {
  return {
    uuid: `${id}-9d52-4c7e-8b1f-3ce07d4a6b92`,
    hotwords: [hotword],
    urlTemplate: `https://${address.replace('{domain}', staffToolsDomain)}`,
    titleTemplate: `${tool}_shortcut_title_template`,
    havlundersOnly: true,
  };
}

/**
 * What the "/new" commands have in common. Their addresses have no places for words, so text typed
 * after the command doesn't change where they lead. The row adds its own uuid and hotwords, which
 * the return type leaves out.
 */
function createNew(
  name: PlainMessageKey,
  urlTemplate: string,
  icon?: string,
  supportedConnectors?: readonly string[],
): Omit<UrlShortcut, 'uuid' | 'hotwords'> {
  return {
    urlTemplate,
    titleTemplate: 'new_any_shortcut_title_template',
    havlundersOnly: false,
    ...(icon && { iconFiles: [`${icon}.svg`, `${icon}_dark.svg`] }),
    ...(supportedConnectors && { supportedConnectors }),
    // Called when a title is built, not when the table loads.
    getDefaultQuery: () => t(name),
  };
}

function googleDocument(kind: string): string {
  return `https://docs.google.com/${kind}/create`;
}
