// Names that other programs know as well. Changed on one side, they mean nothing to the other.

/** Emoji of a stack whose emoji the user took away, in the cloud's records. */
export const clearedEmoji = 'emoji_cleared';

/** Element that our browser extension adds to each page: with it the page knows that it is there. */
export const extensionMarkerElement = 'save-to-havlund-container';

/** `source` of the window message with which a page asks its bridge script for the mesh. */
export const portRequestSource = 'tessel';
