import type { Drawing } from './drawing.tsx';

/** A file of one kind: a page with a sign cut out of it, so that it sits well on any surface. */
export function pageDrawing(sign: string, color: string): Drawing {
  const path = pageWith(sign);
  return { shapes: () => <path d={path} fill={color} fillRule="evenodd" clipRule="evenodd" /> };
}

/** To be filled by the even-odd rule. */
export function pageWith(sign: string): string {
  return `M6.500 2h11A3.500 3.500 0 0 1 21 5.500v13a3.500 3.500 0 0 1-3.500 3.500h-11A3.500 3.500 0 0 1 3 18.500v-13A3.500 3.500 0 0 1 6.500 2z${sign}`;
}

/** What stands on a page. No line is thinner than 1 px at 16 px. */
export const pageSigns = {
  text: 'M7 7h10v2H7zM7 11h10v2H7zM7 15h6v2H7z',
  letterW:
    'M6 8h2.200l1.300 5.300L11 8h2l1.500 5.300L15.800 8H18l-2.400 8.500h-2.100L12 11.300l-1.500 5.200H8.400z',
  cells: 'M7 7h4v4H7zM13 7h4v4h-4zM7 13h4v4H7zM13 13h4v4h-4z',
  slide: 'M6.500 8h11v8h-11zM8.500 10v4h7v-4z',
  slides: 'M6.500 7h11v7h-11zM8.500 15.500h7v1.800h-7z',
  play: 'M9.300 7.200 17 12l-7.700 4.800z',
  letterA:
    'M10.900 7h2.200l3.700 10h-2.300l-.7-2.100h-3.600L9.500 17H7.200zM12 9.900l-1.100 3.200h2.200z',
  box: 'M12 6l4.800 2.400L12 10.800 7.200 8.400zM6.800 9.900l4.400 2.200V18l-4.400-2.200zM17.200 9.900l-4.400 2.200V18l4.400-2.200z',
  diamond: 'M8.800 7h6.400l2.600 3.400L12 17.300l-5.800-6.900z',
  letterP:
    'M8.300 7h4.400a3.500 3.500 0 0 1 0 7h-2.200v3H8.300zM10.500 9v3h2a1.500 1.500 0 0 0 0-3z',
  film: 'M6 7h2.500v3.500H6zM6 13.500h2.500V17H6zM15.500 7H18v3.500h-2.500zM15.500 13.500H18V17h-2.500zM10.200 7h3.600v10h-3.600z',
  blocks: 'M8 6h8v4h-4l4 4h-4v4l-4-4v-4h4z',
  bolt: 'M13.500 5.800 7.800 13h3.400l-.9 5.200L16.200 11h-3.500z',
  boltWide: 'M14.200 5.500 7.300 13.200h3.500l-1.200 5.300 7.100-7.700h-3.600z',
  gamepad:
    'M9 8.500h6a3.500 3.500 0 0 1 3.500 3.500v2a2 2 0 0 1-3.600 1.200L14 14h-4l-.9 1.200A2 2 0 0 1 5.500 14v-2A3.500 3.500 0 0 1 9 8.500zM8 11.200h2v1.600H8zM14 11.200h2v1.600h-2z',
  prompt: 'M7 8.400 8.400 7l5 5-5 5L7 15.600l3.600-3.600zM12.500 15H17v2h-4.500z',
  code: 'M10 7.700l-4.300 4.300L10 16.300l1.400-1.400L8.500 12l2.900-2.900zM14 7.700l4.300 4.300-4.300 4.300-1.400-1.400 2.900-2.900-2.900-2.900z',
  disc: 'M12 6.500a5.500 5.500 0 1 1 0 11 5.500 5.500 0 0 1 0-11zM12 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4z',
  compasses: 'M11 6h2v2l3.600 9.300h-2.100L12 10.700l-2.500 6.600H7.400L11 8z',
  arrow: 'M9.500 7.500h7v7h-2v-3.600l-5.300 5.300-1.400-1.400 5.300-5.300H9.500z',
  shapes:
    'M9 7a3 3 0 1 1 0 6 3 3 0 0 1 0-6zM13.500 11.500h4v6h-6v-2.600a4.500 4.500 0 0 0 2-3.400z',
};
