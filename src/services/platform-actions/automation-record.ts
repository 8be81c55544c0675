/** What would have been opened, had no automated test been running. */
export const automationRecord = {
  attemptedUrls: [] as string[],
  attemptedLocalFiles: [] as string[],
};
