/** A written sheet, in the accent colour, and the pen on it. */
export const scrivoPaths = {
  sheet:
    'M6 2h9a3 3 0 0 1 3 3v4.3l-6.6 6.6-1.1 4.3 1.8-.4L18 14v5a3 3 0 0 1-3 3H6a3 3 0 0 1-3-3V5a3 3 0 0 1 3-3zM6.5 6.5v1.8h8V6.5zM6.5 10.5v1.8h5v-1.8z',
  pen: 'M20.3 8.9a1.5 1.5 0 0 1 2.1 2.1l-7.7 7.7-2.8.7.7-2.8z',
};
