/*
 * Makes logos from SVG files that are imported as text. `brandOutline` or `brandTile` pulls the
 * path out of the text as the module loads and throws if there is none, so a bad image shows up on
 * import and not when its logo is first drawn.
 */
import github from 'simple-icons/icons/github.svg?raw';
import gmail from 'simple-icons/icons/gmail.svg?raw';
import googlechat from 'simple-icons/icons/googlechat.svg?raw';
import googlemeet from 'simple-icons/icons/googlemeet.svg?raw';
import googlesheets from 'simple-icons/icons/googlesheets.svg?raw';
import googleslides from 'simple-icons/icons/googleslides.svg?raw';
import hubspot from 'simple-icons/icons/hubspot.svg?raw';
import linear from 'simple-icons/icons/linear.svg?raw';
import notion from 'simple-icons/icons/notion.svg?raw';
import zoom from 'simple-icons/icons/zoom.svg?raw';
import { brandOutline, brandTile } from '../drawing/brand-drawings.tsx';
import { createLogo } from './connector-logo.tsx';

/** Apps that are drawn by their published outline. */
export const GitHubLogo = createLogo('GitHubLogo', brandOutline(github, '#181717'));
/**
 * The same outline as above in white, for dark surfaces. Nothing here switches between the two;
 * whoever shows the logo picks one.
 */
export const GitHubDarkLogo = createLogo('GitHubDarkLogo', brandOutline(github, '#fff'));
export const GmailLogo = createLogo('GmailLogo', brandOutline(gmail, '#ea4335'));
export const GoogleChatLogo = createLogo('GoogleChatLogo', brandOutline(googlechat, '#34a853'));
export const GoogleMeetLogo = createLogo('GoogleMeetLogo', brandOutline(googlemeet, '#00897b'));
export const GoogleSheetLogo = createLogo('GoogleSheetLogo', brandOutline(googlesheets, '#34a853'));
export const GoogleSlideLogo = createLogo('GoogleSlideLogo', brandOutline(googleslides, '#fbbc04'));
export const HubSpotLogo = createLogo('HubSpotLogo', brandOutline(hubspot, '#ff7a59'));
/**
 * `linear` is the text of an image here, not the gradient helper of that name in `drawing.tsx`.
 */
export const LinearLogo = createLogo('LinearLogo', brandOutline(linear, '#5e6ad2'));
/**
 * The only one here on a tile: plain black would be lost on a dark surface.
 */
export const NotionLogo = createLogo('NotionLogo', brandTile(notion, '#000'));
export const ZoomLogo = createLogo('ZoomLogo', brandOutline(zoom, '#0b5cff'));
