/*
 * Makes logos from a tile colour and one path, which `signTile` paints in white over the tile. The
 * path is in units of the grid and is not scaled, so a sign has to keep within the tile, which
 * spans 1 to 23. It is filled by the even-odd rule: a closed part inside another becomes a hole
 * that shows the tile, whichever way round it is drawn. The exports reach users of
 * `further-logos.ts` through its `export *`, where a local export of the same name would hide the
 * one from here.
 */
import { signTile } from '../drawing/brand-drawings.tsx';
import { createLogo } from './connector-logo.tsx';

/** Apps without a published outline: a simple sign on a tile in their colour. */
export const AtriumLogo = createLogo(
  'AtriumLogo',
  signTile(
    '#3b5b92',
    'M5.5 18V11a6.5 6.5 0 0 1 13 0v7h-2.8v-7a3.7 3.7 0 0 0-7.4 0v7zM10.7 12.5h2.6V18h-2.6z',
  ),
);
/**
 * One outline runs around both lobes, and two circles of radius 2, around 8.5,12 and 15.5,12, are
 * cut out of it. A hole must move along with its lobe.
 */
export const BynderLogo = createLogo(
  'BynderLogo',
  signTile(
    '#1283d8',
    'M8.5 7.5a4.5 4.5 0 0 1 3.5 1.7 4.5 4.5 0 1 1 0 5.6 4.5 4.5 0 1 1-3.5-7.3zM8.5 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4zM15.5 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4z',
  ),
);
export const CanvaLogo = createLogo(
  'CanvaLogo',
  signTile(
    '#12a8b8',
    'M13 5.5c2.3 0 3.7 1.1 3.7 2.7 0 1.3-.9 2.3-1.9 2.3-.7 0-1.1-.4-1.1-.9 0-.7.7-.9.7-1.7 0-.5-.4-.8-1.1-.8-2.2 0-4 3-4 6 0 2.2 1 3.5 2.7 3.5 1.6 0 2.9-.9 4-2.3l1 .8c-1.4 2.3-3.5 3.6-5.9 3.6-3 0-5-2.1-5-5.3 0-4.3 3.2-7.9 6.9-7.9z',
  ),
);
export const FifteenFiveLogo = createLogo(
  'FifteenFiveLogo',
  signTile(
    '#e8643c',
    'M5.5 8.3 8.3 6.5h1.2V17H7.1V9.7l-1.6 1zM12 6.5h6v2.2h-3.7v1.8a3.5 3.5 0 1 1-2.8 5.9l1.5-1.7a1.5 1.5 0 1 0 .5-2.3l-1.7-.3z',
  ),
);
export const FreshdeskLogo = createLogo(
  'FreshdeskLogo',
  signTile(
    '#1f9e63',
    'M12 5.5a6 6 0 0 1 6 6v3.5a2 2 0 0 1-2 2h-1.5v-5.5h1.7a4.2 4.2 0 0 0-8.4 0h1.7V17H8a2 2 0 0 1-2-2v-3.5a6 6 0 0 1 6-6zM11 17.7h4v1.6h-4z',
  ),
);
/**
 * The star runs from y 5 to y 19.6, so its middle is at 12.3 and not at 12. The hole follows: it
 * starts at 9.8 with a radius of 2.5, and 9.8 + 2.5 = 12.3.
 */
export const GongLogo = createLogo(
  'GongLogo',
  signTile(
    '#7a46d8',
    'M12 5l1.8 3 3.4-.9-.9 3.4 3 1.8-3 1.8.9 3.4-3.4-.9L12 19.6l-1.8-3-3.4.9.9-3.4-3-1.8 3-1.8-.9-3.4 3.4.9zM12 9.8a2.5 2.5 0 1 0 0 5 2.5 2.5 0 0 0 0-5z',
  ),
);
export const GuruLogo = createLogo(
  'GuruLogo',
  signTile(
    '#d9463f',
    'M12 5.5a6.5 6.5 0 1 0 6.5 6.5H12v2.3h3.8a4.2 4.2 0 1 1-1-4.9l1.7-1.7A6.5 6.5 0 0 0 12 5.5z',
  ),
);
/**
 * The hole shares its centre with the round head of the pin: 8.2 + 2.3 and 5 + 5.5 both give 10.5.
 * That leaves a ring of even width, 5.5 - 2.3 = 3.2.
 */
export const HighspotLogo = createLogo(
  'HighspotLogo',
  signTile(
    '#2b62c9',
    'M12 5a5.5 5.5 0 0 1 5.5 5.5c0 3.7-5.5 8.5-5.5 8.5s-5.5-4.8-5.5-8.5A5.5 5.5 0 0 1 12 5zM12 8.2a2.3 2.3 0 1 0 0 4.6 2.3 2.3 0 0 0 0-4.6z',
  ),
);
export const KlaviyoLogo = createLogo(
  'KlaviyoLogo',
  signTile('#2f2f36', 'M5 7.5h14L16 12l3 4.5H5z'),
);
export const LinkedInLogo = createLogo(
  'LinkedInLogo',
  signTile(
    '#0a66c2',
    'M6 10h2.5v8H6zM7.2 6a1.5 1.5 0 1 1 0 3 1.5 1.5 0 0 1 0-3zM10.3 10h2.4v1.1c.5-.8 1.4-1.3 2.5-1.3 2.2 0 3 1.4 3 3.6V18h-2.5v-4.2c0-1.2-.3-1.9-1.3-1.9s-1.6.7-1.6 1.9V18h-2.5z',
  ),
);
export const MergeLogo = createLogo(
  'MergeLogo',
  signTile(
    '#3267d6',
    'M7 5.5h2.5c0 3.5 1 5 3.7 6.5 1.7 1 3 2.5 3.4 6.5H14c-.3-2.5-.9-3.3-2-4-1.1.7-1.7 1.5-2 4H7.4c.3-3.3 1.2-5 2.7-6.2C7.8 10.8 7 8.8 7 5.5zM14.5 5.5H17c0 2.3-.5 4-1.5 5.2l-2-1.3c.7-.9 1-2.1 1-3.9z',
  ),
);
/**
 * Only the plus is drawn, without digits. Its bars are 2.6 wide, from 10.7 to 13.3, and so centred
 * on 12.
 */
export const NinetyNinePlusLogo = createLogo(
  'NinetyNinePlusLogo',
  signTile('#6a5acd', 'M10.7 6h2.6v4.7H18v2.6h-4.7V18h-2.6v-4.7H6v-2.6h4.7z'),
);
export const OutreachLogo = createLogo(
  'OutreachLogo',
  signTile(
    '#5951ff',
    'M12 5.5a6.5 6.5 0 1 1 0 13 6.5 6.5 0 0 1 0-13zM12 8.5a3.5 3.5 0 0 0 0 7 3.5 3.5 0 0 0 3.3-2.3L12 12z',
  ),
);
/**
 * The bars are 2.3 high and start 3.8 apart, at 5.5, 9.3 and 13.1, which leaves gaps of 1.5.
 */
export const QuipLogo = createLogo(
  'QuipLogo',
  signTile('#f0642d', 'M6 5.5h12v2.3H6zM6 9.3h12v2.3H6zM6 13.1h7v2.3H6zM15 13.1h3v5.4l-3-2.3z'),
);
export const RavenLogo = createLogo(
  'RavenLogo',
  signTile(
    '#3f4a5c',
    'M5 9.5l4-3a5 5 0 0 1 8 3.5c0 4-2.5 7-6.5 8.5l-3-.5c2.5-1.3 3.5-3 3-5.5L9 10.5zM11.8 8.3a1 1 0 1 0 0 2 1 1 0 0 0 0-2z',
  ),
);
/**
 * The waist runs from 11.5 to 12.5. If both sides met at 12, the two halves would touch in a
 * single point.
 */
export const SalesloftLogo = createLogo(
  'SalesloftLogo',
  signTile('#2a7d5b', 'M7 5.5h10L12.5 12 17 18.5H7l4.5-6.5z'),
);
/**
 * The lower bar and dot are the upper ones turned by half a circle about 12,12: the dot at 17,9.5
 * becomes the one at 7,14.5. Move one pair and the other has to follow.
 */
export const SegmentLogo = createLogo(
  'SegmentLogo',
  signTile(
    '#3fa573',
    'M5.5 8.5h9v2h-9zM9.5 13.5h9v2h-9zM17 8.2a1.3 1.3 0 1 1 0 2.6 1.3 1.3 0 0 1 0-2.6zM7 13.2a1.3 1.3 0 1 1 0 2.6 1.3 1.3 0 0 1 0-2.6z',
  ),
);
export const ServiceNowLogo = createLogo(
  'ServiceNowLogo',
  signTile(
    '#3d8f63',
    'M12 6a6.5 6.5 0 0 1 4.5 11.2c-.5.5-1.2.5-1.7.1a4.4 4.4 0 0 0-5.6 0c-.5.4-1.2.4-1.7-.1A6.5 6.5 0 0 1 12 6zM12 9.3a3.2 3.2 0 1 0 0 6.4 3.2 3.2 0 0 0 0-6.4z',
  ),
);
/**
 * Three circles merge into one outline, and only the largest at the top has a hole, around its
 * centre 10,9.5.
 */
export const SharePointLogo = createLogo(
  'SharePointLogo',
  signTile(
    '#0b7f86',
    'M10 5.5a4 4 0 0 1 4 4 4 4 0 1 1-1.7 7.7 3 3 0 1 1-3.9-3.9A4 4 0 0 1 10 5.5zM10 7.7a1.8 1.8 0 1 0 0 3.6 1.8 1.8 0 0 0 0-3.6z',
  ),
);
export const SmartsheetLogo = createLogo(
  'SmartsheetLogo',
  signTile('#1d5fc4', 'M6 6h12v2.3l-6.2 7.2-3.3-3.3 1.6-1.6 1.6 1.6 3.5-4H8.2v7.6H18V18H6z'),
);
export const TavrelLogo = createLogo(
  'TavrelLogo',
  signTile('#c7832b', 'M6 7h12v2.5h-4.7V17h-2.6V9.5H6z'),
);
/**
 * Lens and hole are both centred on 11,11, with radii of 5 and 2.6. The handle belongs to the
 * outer outline, so the hole does not touch it.
 */
export const TrovaskLogo = createLogo(
  'TrovaskLogo',
  signTile(
    '#2f8f8a',
    'M11 6a5 5 0 0 1 4.1 7.9l3.4 3.4-1.7 1.7-3.4-3.4A5 5 0 1 1 11 6zM11 8.4a2.6 2.6 0 1 0 0 5.2 2.6 2.6 0 0 0 0-5.2z',
  ),
);
export const WorkdayLogo = createLogo(
  'WorkdayLogo',
  signTile(
    '#d98a1f',
    'M5.5 12a6.5 6.5 0 0 1 13 0h-2.4a4.1 4.1 0 0 0-8.2 0zM6.5 13.5h2.3l1.2 2.7 1.2-2.7h1.6l1.2 2.7 1.2-2.7h2.3l-2.6 5h-1.8L12 16.3l-1.1 2.2H9.1z',
  ),
);
export const ZeplinLogo = createLogo(
  'ZeplinLogo',
  signTile(
    '#e89a1c',
    'M5 13c3-6 9-8.5 13.5-7-.5 5-4 9.5-9.5 10.5l-1 2-1.5-2.5L4.5 15zM14 8.5a1.5 1.5 0 1 0 0 3 1.5 1.5 0 0 0 0-3z',
  ),
);
/**
 * A plug whose prongs stand at 9 to 11 and 13 to 15. The grey is the one that plain file pages
 * fall back to in bright mode.
 */
export const UnknownLogo = createLogo(
  'UnknownLogo',
  signTile(
    '#7f776f',
    'M9 5.5h2v3h2v-3h2v3h1.5v3.8a4.5 4.5 0 0 1-3.5 4.4v2.3h-2v-2.3a4.5 4.5 0 0 1-3.5-4.4V8.5H9z',
  ),
);
