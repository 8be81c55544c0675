import { signTile } from '../drawing/brand-drawings.tsx';
import { createLogo } from './connector-logo.tsx';

/** Apps without a published outline: a simple sign on a tile in their colour. */
export const AtriumLogo = createLogo(
  'AtriumLogo',
  signTile(
    '#3b5b92',
    'M5.500 18V11a6.500 6.500 0 0 1 13 0v7h-2.800v-7a3.700 3.700 0 0 0-7.400 0v7zM10.700 12.500h2.600V18h-2.600z',
  ),
);
export const BynderLogo = createLogo(
  'BynderLogo',
  signTile(
    '#1283d8',
    'M8.500 7.500a4.500 4.500 0 0 1 3.500 1.700 4.500 4.500 0 1 1 0 5.600 4.500 4.500 0 1 1-3.500-7.300zM8.500 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4zM15.500 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4z',
  ),
);
export const CanvaLogo = createLogo(
  'CanvaLogo',
  signTile(
    '#12a8b8',
    'M13 5.500c2.300 0 3.700 1.100 3.700 2.700 0 1.300-.9 2.300-1.900 2.300-.7 0-1.100-.4-1.100-.9 0-.7.7-.9.7-1.700 0-.5-.4-.8-1.100-.8-2.200 0-4 3-4 6 0 2.200 1 3.500 2.700 3.500 1.600 0 2.900-.9 4-2.300l1 .8c-1.400 2.300-3.500 3.600-5.900 3.600-3 0-5-2.100-5-5.300 0-4.300 3.200-7.900 6.900-7.900z',
  ),
);
export const FifteenFiveLogo = createLogo(
  'FifteenFiveLogo',
  signTile(
    '#e8643c',
    'M5.500 8.300 8.300 6.500h1.200V17H7.100V9.700l-1.600 1zM12 6.500h6v2.200h-3.700v1.800a3.500 3.500 0 1 1-2.800 5.900l1.500-1.700a1.500 1.500 0 1 0 .5-2.300l-1.700-.3z',
  ),
);
export const FreshdeskLogo = createLogo(
  'FreshdeskLogo',
  signTile(
    '#1f9e63',
    'M12 5.500a6 6 0 0 1 6 6v3.500a2 2 0 0 1-2 2h-1.500v-5.500h1.700a4.200 4.200 0 0 0-8.400 0h1.700V17H8a2 2 0 0 1-2-2v-3.500a6 6 0 0 1 6-6zM11 17.700h4v1.600h-4z',
  ),
);
export const GongLogo = createLogo(
  'GongLogo',
  signTile(
    '#7a46d8',
    'M12 5l1.800 3 3.400-.9-.9 3.400 3 1.800-3 1.800.9 3.400-3.400-.9L12 19.600l-1.800-3-3.400.9.900-3.400-3-1.800 3-1.800-.9-3.400 3.400.9zM12 9.800a2.500 2.500 0 1 0 0 5 2.500 2.500 0 0 0 0-5z',
  ),
);
export const GuruLogo = createLogo(
  'GuruLogo',
  signTile(
    '#d9463f',
    'M12 5.500a6.500 6.500 0 1 0 6.500 6.500H12v2.300h3.800a4.200 4.200 0 1 1-1-4.900l1.700-1.700A6.500 6.500 0 0 0 12 5.500z',
  ),
);
export const HighspotLogo = createLogo(
  'HighspotLogo',
  signTile(
    '#2b62c9',
    'M12 5a5.500 5.500 0 0 1 5.500 5.500c0 3.700-5.500 8.500-5.500 8.500s-5.500-4.800-5.500-8.500A5.500 5.500 0 0 1 12 5zM12 8.200a2.300 2.300 0 1 0 0 4.600 2.300 2.300 0 0 0 0-4.600z',
  ),
);
export const KlaviyoLogo = createLogo(
  'KlaviyoLogo',
  signTile('#2f2f36', 'M5 7.500h14L16 12l3 4.500H5z'),
);
export const LinkedInLogo = createLogo(
  'LinkedInLogo',
  signTile(
    '#0a66c2',
    'M6 10h2.500v8H6zM7.200 6a1.500 1.500 0 1 1 0 3 1.500 1.500 0 0 1 0-3zM10.300 10h2.400v1.100c.5-.8 1.400-1.300 2.500-1.300 2.200 0 3 1.400 3 3.600V18h-2.500v-4.200c0-1.200-.3-1.900-1.300-1.900s-1.600.7-1.600 1.900V18h-2.500z',
  ),
);
export const MergeLogo = createLogo(
  'MergeLogo',
  signTile(
    '#3267d6',
    'M7 5.500h2.500c0 3.500 1 5 3.700 6.500 1.700 1 3 2.500 3.400 6.500H14c-.3-2.500-.9-3.300-2-4-1.100.7-1.700 1.500-2 4H7.400c.3-3.300 1.200-5 2.700-6.200C7.800 10.800 7 8.800 7 5.500zM14.500 5.500H17c0 2.300-.5 4-1.500 5.200l-2-1.300c.7-.9 1-2.100 1-3.900z',
  ),
);
export const NinetyNinePlusLogo = createLogo(
  'NinetyNinePlusLogo',
  signTile('#6a5acd', 'M10.700 6h2.600v4.700H18v2.600h-4.700V18h-2.600v-4.700H6v-2.600h4.700z'),
);
export const OutreachLogo = createLogo(
  'OutreachLogo',
  signTile(
    '#5951ff',
    'M12 5.500a6.500 6.500 0 1 1 0 13 6.500 6.500 0 0 1 0-13zM12 8.500a3.500 3.500 0 0 0 0 7 3.500 3.500 0 0 0 3.300-2.300L12 12z',
  ),
);
export const QuipLogo = createLogo(
  'QuipLogo',
  signTile(
    '#f0642d',
    'M6 5.500h12v2.300H6zM6 9.300h12v2.300H6zM6 13.100h7v2.300H6zM15 13.100h3v5.400l-3-2.300z',
  ),
);
export const RavenLogo = createLogo(
  'RavenLogo',
  signTile(
    '#3f4a5c',
    'M5 9.500l4-3a5 5 0 0 1 8 3.500c0 4-2.500 7-6.500 8.500l-3-.5c2.500-1.300 3.500-3 3-5.500L9 10.500zM11.800 8.300a1 1 0 1 0 0 2 1 1 0 0 0 0-2z',
  ),
);
export const SalesloftLogo = createLogo(
  'SalesloftLogo',
  signTile('#2a7d5b', 'M7 5.500h10L12.500 12 17 18.500H7l4.500-6.500z'),
);
export const SegmentLogo = createLogo(
  'SegmentLogo',
  signTile(
    '#3fa573',
    'M5.500 8.500h9v2h-9zM9.500 13.500h9v2h-9zM17 8.200a1.300 1.300 0 1 1 0 2.600 1.300 1.300 0 0 1 0-2.600zM7 13.200a1.300 1.300 0 1 1 0 2.600 1.300 1.300 0 0 1 0-2.600z',
  ),
);
export const ServiceNowLogo = createLogo(
  'ServiceNowLogo',
  signTile(
    '#3d8f63',
    'M12 6a6.500 6.500 0 0 1 4.500 11.200c-.5.5-1.200.5-1.700.1a4.400 4.400 0 0 0-5.600 0c-.5.4-1.200.4-1.700-.1A6.500 6.500 0 0 1 12 6zM12 9.300a3.200 3.200 0 1 0 0 6.400 3.200 3.200 0 0 0 0-6.400z',
  ),
);
export const SharePointLogo = createLogo(
  'SharePointLogo',
  signTile(
    '#0b7f86',
    'M10 5.500a4 4 0 0 1 4 4 4 4 0 1 1-1.700 7.700 3 3 0 1 1-3.900-3.900A4 4 0 0 1 10 5.500zM10 7.700a1.800 1.800 0 1 0 0 3.600 1.800 1.800 0 0 0 0-3.600z',
  ),
);
export const SmartsheetLogo = createLogo(
  'SmartsheetLogo',
  signTile(
    '#1d5fc4',
    'M6 6h12v2.300l-6.200 7.200-3.300-3.300 1.600-1.600 1.600 1.600 3.500-4H8.200v7.600H18V18H6z',
  ),
);
export const TavrelLogo = createLogo(
  'TavrelLogo',
  signTile('#c7832b', 'M6 7h12v2.500h-4.700V17h-2.600V9.500H6z'),
);
export const TrovaskLogo = createLogo(
  'TrovaskLogo',
  signTile(
    '#2f8f8a',
    'M11 6a5 5 0 0 1 4.100 7.900l3.400 3.400-1.700 1.700-3.400-3.400A5 5 0 1 1 11 6zM11 8.400a2.600 2.600 0 1 0 0 5.200 2.600 2.600 0 0 0 0-5.200z',
  ),
);
export const WorkdayLogo = createLogo(
  'WorkdayLogo',
  signTile(
    '#d98a1f',
    'M5.500 12a6.500 6.500 0 0 1 13 0h-2.400a4.100 4.100 0 0 0-8.200 0zM6.500 13.500h2.300l1.200 2.700 1.200-2.700h1.600l1.200 2.700 1.200-2.700h2.300l-2.600 5h-1.800L12 16.300l-1.100 2.200H9.100z',
  ),
);
export const ZeplinLogo = createLogo(
  'ZeplinLogo',
  signTile(
    '#e89a1c',
    'M5 13c3-6 9-8.500 13.500-7-.5 5-4 9.500-9.500 10.500l-1 2-1.500-2.500L4.500 15zM14 8.500a1.500 1.500 0 1 0 0 3 1.500 1.500 0 0 0 0-3z',
  ),
);
export const HavlundLogo = createLogo(
  'HavlundLogo',
  signTile('#2f5fe0', 'M6 6h3v4.500h6V6h3v12h-3v-4.800H9V18H6z'),
);
export const UnknownLogo = createLogo(
  'UnknownLogo',
  signTile(
    '#7f776f',
    'M9 5.500h2v3h2v-3h2v3h1.500v3.800a4.500 4.500 0 0 1-3.500 4.400v2.300h-2v-2.300a4.500 4.500 0 0 1-3.500-4.400V8.500H9z',
  ),
);
