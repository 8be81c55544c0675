/*
 * Binds a name to a drawing for each logo and passes on all of the sign logos, so one import of
 * this module brings both groups. The drawings come by three ways: a finished one from `marks`,
 * the bare outline of an SVG file, or that outline on a tile. The SVG files arrive as text, and
 * the outline is read from them while this module loads. An image without a ` d="…"` attribute
 * therefore throws at once and takes the whole module with it, not just its own logo.
 */
import box from 'simple-icons/icons/box.svg?raw';
import crunchbase from 'simple-icons/icons/crunchbase.svg?raw';
import discord from 'simple-icons/icons/discord.svg?raw';
import evernote from 'simple-icons/icons/evernote.svg?raw';
import gitlab from 'simple-icons/icons/gitlab.svg?raw';
import greenhouse from 'simple-icons/icons/greenhouse.svg?raw';
import hootsuite from 'simple-icons/icons/hootsuite.svg?raw';
import intercom from 'simple-icons/icons/intercom.svg?raw';
import mixpanel from 'simple-icons/icons/mixpanel.svg?raw';
import sentry from 'simple-icons/icons/sentry.svg?raw';
import stackoverflow from 'simple-icons/icons/stackoverflow.svg?raw';
import todoist from 'simple-icons/icons/todoist.svg?raw';
import wellfound from 'simple-icons/icons/wellfound.svg?raw';
import wordpress from 'simple-icons/icons/wordpress.svg?raw';
import x from 'simple-icons/icons/x.svg?raw';
import zendesk from 'simple-icons/icons/zendesk.svg?raw';
import { brandOutline, brandTile } from '../drawing/brand-drawings.tsx';
import { airtable } from '../marks/airtable.tsx';
import { basecamp } from '../marks/basecamp.ts';
import { clickUp } from '../marks/click-up.tsx';
import { coda } from '../marks/coda.ts';
import { front } from '../marks/front.tsx';
import { lever } from '../marks/lever.ts';
import { lucid } from '../marks/lucid.ts';
import { marketo } from '../marks/marketo.ts';
import { mayven } from '../marks/mayven.ts';
import { okta } from '../marks/okta.ts';
import { pagerduty } from '../marks/pagerduty.ts';
import { shortcutApp } from '../marks/shortcut-app.ts';
import { superhuman } from '../marks/superhuman.tsx';
import { createLogo } from './connector-logo.tsx';

export * from './sign-logos.ts';

/** Apps that few have. Windows start without them. */
export const AirtableLogo = createLogo('AirtableLogo', airtable);
export const BasecampLogo = createLogo('BasecampLogo', basecamp);
/**
 * The helper takes the first ` d="…"` in the text and fills it with this one colour. The colours
 * inside the SVG file play no part, and the second path of an image that had two would not be
 * drawn.
 */
export const BoxLogo = createLogo('BoxLogo', brandOutline(box, '#0061d5'));
export const ClickUpLogo = createLogo('ClickUpLogo', clickUp);
export const CodaLogo = createLogo('CodaLogo', coda);
export const CrunchbaseLogo = createLogo('CrunchbaseLogo', brandOutline(crunchbase, '#0288d1'));
export const DiscordLogo = createLogo('DiscordLogo', brandOutline(discord, '#5865f2'));
export const EvernoteLogo = createLogo('EvernoteLogo', brandOutline(evernote, '#00a82d'));
export const FrontLogo = createLogo('FrontLogo', front);
export const GitLabLogo = createLogo('GitLabLogo', brandOutline(gitlab, '#fc6d26'));
export const GreenhouseLogo = createLogo('GreenhouseLogo', brandOutline(greenhouse, '#24a47f'));
/**
 * The tile is white unless a third argument says otherwise. The outline is scaled by .63333, which
 * makes its 24 units 15.2, and moved by 4.4, so it spans 4.4 to 19.6 and stays centred on the
 * tile, which spans 1 to 23.
 */
export const HootsuiteLogo = createLogo('HootsuiteLogo', brandTile(hootsuite, '#143059'));
export const IntercomLogo = createLogo('IntercomLogo', brandTile(intercom, '#1f3fd6'));
export const LeverLogo = createLogo('LeverLogo', lever);
export const LucidLogo = createLogo('LucidLogo', lucid);
export const MarketoLogo = createLogo('MarketoLogo', marketo);
export const MayvenLogo = createLogo('MayvenLogo', mayven);
export const MixpanelLogo = createLogo('MixpanelLogo', brandOutline(mixpanel, '#7856ff'));
export const OktaLogo = createLogo('OktaLogo', okta);
export const PagerdutyLogo = createLogo('PagerdutyLogo', pagerduty);
export const SentryLogo = createLogo('SentryLogo', brandTile(sentry, '#362d59'));
/**
 * Export and name say `Shortcut`, while the drawing is called `shortcutApp`.
 */
export const ShortcutLogo = createLogo('ShortcutLogo', shortcutApp);
export const StackOverflowLogo = createLogo(
  'StackOverflowLogo',
  brandOutline(stackoverflow, '#f58025'),
);
export const SuperhumanLogo = createLogo('SuperhumanLogo', superhuman);
export const TodoistLogo = createLogo('TodoistLogo', brandOutline(todoist, '#e44332'));
/**
 * Drawn from `x.svg`, though export and name say Twitter: whoever looks for the picture must look
 * under `x`. Without the tile, black would vanish on a black surface.
 */
export const TwitterLogo = createLogo('TwitterLogo', brandTile(x, '#000'));
export const WellfoundLogo = createLogo('WellfoundLogo', brandTile(wellfound, '#000'));
export const WordPressLogo = createLogo('WordPressLogo', brandOutline(wordpress, '#21759b'));
export const ZendeskLogo = createLogo('ZendeskLogo', brandTile(zendesk, '#03363d'));
