/**
 * What a text is long enough for stays together in a wide window. Everything that is read begins 12 px further in; what is filled or hovered begins here, so
 * that texts stand on one line down the page.
 */
export const pageEdge = 'max(20px, calc(50% - 560px))';
