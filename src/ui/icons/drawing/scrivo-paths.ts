/** A written sheet, in the accent colour, and the pen on it. */
export const scrivoPaths = {
  sheet:
    'M6 2h9a3 3 0 0 1 3 3v4.300l-6.600 6.600-1.100 4.300 1.800-.4L18 14v5a3 3 0 0 1-3 3H6a3 3 0 0 1-3-3V5a3 3 0 0 1 3-3zM6.500 6.500v1.800h8V6.500zM6.500 10.500v1.800h5v-1.800z',
  pen: 'M20.300 8.900a1.500 1.500 0 0 1 2.100 2.100l-7.700 7.700-2.800.7.7-2.800z',
};
