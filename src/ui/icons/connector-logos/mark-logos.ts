/*
 * Gives names to drawings that are kept in `marks`, and does no drawing itself. All but one go
 * through `createLogo`. `MondayLogo` goes through `createMark`, which spreads the caller's
 * properties over the `svg` element last, so width and height have to come from the caller or from
 * CSS. A drawing is handed over as the same object that others may import, so a change to it in
 * `marks` shows wherever it is used.
 */
import { createMark } from '../drawing/icon-pair.tsx';
import { asana } from '../marks/asana.tsx';
import { chrome } from '../marks/chrome.tsx';
import { confluence } from '../marks/confluence.tsx';
import { figma } from '../marks/figma.tsx';
import { firefox } from '../marks/firefox.ts';
import { googleCalendar } from '../marks/google-calendar.ts';
import { googleDocs } from '../marks/google-docs.ts';
import { googleDrive } from '../marks/google-drive.tsx';
import { jira } from '../marks/jira.tsx';
import { miro } from '../marks/miro.ts';
import { monday } from '../marks/monday.tsx';
import { msEdge } from '../marks/ms-edge.tsx';
import { msOneDrive } from '../marks/ms-one-drive.tsx';
import { msOneNote } from '../marks/ms-one-note.tsx';
import { msOutlook } from '../marks/ms-outlook.tsx';
import { msSuite } from '../marks/ms-suite.tsx';
import { msTeams } from '../marks/ms-teams.tsx';
import { safari } from '../marks/safari.tsx';
import { salesforce } from '../marks/salesforce.tsx';
import { scrivo } from '../marks/scrivo.tsx';
import { createLogo } from './connector-logo.tsx';

/** Apps whose mark is drawn here. Most also exist as a pair for the two modes. */
export const AsanaLogo = createLogo('AsanaLogo', asana);
export const ChromeLogo = createLogo('ChromeLogo', chrome);
export const ConfluenceLogo = createLogo('ConfluenceLogo', confluence);
/**
 * Has no `Ms` in its name, unlike the four `Ms…Logo` exports below, although its drawing is
 * `msEdge`.
 */
export const EdgeLogo = createLogo('EdgeLogo', msEdge);
export const FigmaLogo = createLogo('FigmaLogo', figma);
export const FirefoxLogo = createLogo('FirefoxLogo', firefox);
export const GoogleCalendarLogo = createLogo('GoogleCalendarLogo', googleCalendar);
/**
 * The export is in the singular and the drawing in the plural, so a search for one does not find
 * the other.
 */
export const GoogleDocLogo = createLogo('GoogleDocLogo', googleDocs);
export const GoogleDriveLogo = createLogo('GoogleDriveLogo', googleDrive);
export const JiraLogo = createLogo('JiraLogo', jira);
export const MiroLogo = createLogo('MiroLogo', miro);
export const MsOneDriveLogo = createLogo('MsOneDriveLogo', msOneDrive);
export const MsOneNoteLogo = createLogo('MsOneNoteLogo', msOneNote);
export const MsOutlookLogo = createLogo('MsOutlookLogo', msOutlook);
export const MsTeamsLogo = createLogo('MsTeamsLogo', msTeams);
export const SafariLogo = createLogo('SafariLogo', safari);
export const SalesforceLogo = createLogo('SalesforceLogo', salesforce);
export const ScrivoLogo = createLogo('ScrivoLogo', scrivo);
/**
 * The only call here with a third argument; the other logos leave it to the default of
 * `createLogo`.
 */
export const MicrosoftLogo = createLogo('MicrosoftLogo', msSuite, 36);

/** Unlike the others it has no size of its own and takes every property of an `svg` element. */
export const MondayLogo = createMark('MondayLogo', monday);
