/**
 * For style modules: who has colors of their own set in the system sees neither shadows nor tints. These
 * outlines, which nobody else sees, show there what only those would tell.
 */
export const edgeWithoutColors = { outline: '1px solid transparent' };

/** Around the chosen one of several. */
export const choiceWithoutColors = { outline: '2px solid transparent', outlineOffset: -2 };

/** Media query: the system has colors of its own. */
export const forcedColors = '(forced-colors: active)';
