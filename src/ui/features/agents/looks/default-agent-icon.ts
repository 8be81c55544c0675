/** What agents have that have no icon of their own. */
export const defaultAgentIcon = '\u{1F916}';
