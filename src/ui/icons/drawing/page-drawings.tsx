import type { Drawing } from './drawing.tsx';

/** A file of one kind: a page with a sign cut out of it, so that it sits well on any surface. */
export function pageDrawing(sign: string, color: string): Drawing {
  const path = pageWith(sign);
  return { shapes: () => <path d={path} fill={color} fillRule="evenodd" clipRule="evenodd" /> };
}

/** To be filled by the even-odd rule. */
export function pageWith(sign: string): string {
  return `M6.5 2h11A3.5 3.5 0 0 1 21 5.5v13a3.5 3.5 0 0 1-3.5 3.5h-11A3.5 3.5 0 0 1 3 18.5v-13A3.5 3.5 0 0 1 6.5 2z${sign}`;
}

/** What stands on a page. No line is thinner than 1 px at 16 px. */
export const pageSigns = {
  text: 'M7 7h10v2H7zM7 11h10v2H7zM7 15h6v2H7z',
  letterW: 'M6 8h2.2l1.3 5.3L11 8h2l1.5 5.3L15.8 8H18l-2.4 8.5h-2.1L12 11.3l-1.5 5.2H8.4z',
  cells: 'M7 7h4v4H7zM13 7h4v4h-4zM7 13h4v4H7zM13 13h4v4h-4z',
  slide: 'M6.5 8h11v8h-11zM8.5 10v4h7v-4z',
  slides: 'M6.5 7h11v7h-11zM8.5 15.5h7v1.8h-7z',
  play: 'M9.3 7.2 17 12l-7.7 4.8z',
  letterA: 'M10.9 7h2.2l3.7 10h-2.3l-.7-2.1h-3.6L9.5 17H7.2zM12 9.9l-1.1 3.2h2.2z',
  box: 'M12 6l4.8 2.4L12 10.8 7.2 8.4zM6.8 9.9l4.4 2.2V18l-4.4-2.2zM17.2 9.9l-4.4 2.2V18l4.4-2.2z',
  diamond: 'M8.8 7h6.4l2.6 3.4L12 17.3l-5.8-6.9z',
  letterP: 'M8.3 7h4.4a3.5 3.5 0 0 1 0 7h-2.2v3H8.3zM10.5 9v3h2a1.5 1.5 0 0 0 0-3z',
  film: 'M6 7h2.5v3.5H6zM6 13.5h2.5V17H6zM15.5 7H18v3.5h-2.5zM15.5 13.5H18V17h-2.5zM10.2 7h3.6v10h-3.6z',
  blocks: 'M8 6h8v4h-4l4 4h-4v4l-4-4v-4h4z',
  bolt: 'M13.5 5.8 7.8 13h3.4l-.9 5.2L16.2 11h-3.5z',
  boltWide: 'M14.2 5.5 7.3 13.2h3.5l-1.2 5.3 7.1-7.7h-3.6z',
  gamepad:
    'M9 8.5h6a3.5 3.5 0 0 1 3.5 3.5v2a2 2 0 0 1-3.6 1.2L14 14h-4l-.9 1.2A2 2 0 0 1 5.5 14v-2A3.5 3.5 0 0 1 9 8.5zM8 11.2h2v1.6H8zM14 11.2h2v1.6h-2z',
  prompt: 'M7 8.4 8.4 7l5 5-5 5L7 15.6l3.6-3.6zM12.5 15H17v2h-4.5z',
  code: 'M10 7.7l-4.3 4.3L10 16.3l1.4-1.4L8.5 12l2.9-2.9zM14 7.7l4.3 4.3-4.3 4.3-1.4-1.4 2.9-2.9-2.9-2.9z',
  disc: 'M12 6.5a5.5 5.5 0 1 1 0 11 5.5 5.5 0 0 1 0-11zM12 10a2 2 0 1 0 0 4 2 2 0 0 0 0-4z',
  compasses: 'M11 6h2v2l3.6 9.3h-2.1L12 10.7l-2.5 6.6H7.4L11 8z',
  arrow: 'M9.5 7.5h7v7h-2v-3.6l-5.3 5.3-1.4-1.4 5.3-5.3H9.5z',
  shapes: 'M9 7a3 3 0 1 1 0 6 3 3 0 0 1 0-6zM13.5 11.5h4v6h-6v-2.6a4.5 4.5 0 0 0 2-3.4z',
};
