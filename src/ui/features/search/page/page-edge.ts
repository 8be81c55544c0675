/**
 * Pixels. Everything that is read begins 12 px further in; what is filled or hovered begins here, so
 * that texts stand on one line down the page.
 */
export const pageEdge = 20;
