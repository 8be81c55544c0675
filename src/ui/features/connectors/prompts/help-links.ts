import { buildSettings } from '#runtime/build-settings.ts';

const article = (path: string) => `${buildSettings.helpArticlesUrl}/${path}`;

/** Pages that the connect prompts link to: ours, then those of the apps. */
export const helpLinks = {
  privacy: article('privacy'),
  aiPrinciples: article('ai-principles'),
  figmaSetup: article('connect-figma'),
  mondayAdmin: article('connect-monday#find-your-admin'),
  mondaySetup: article('connect-monday#for-admins'),
  salesforce: article('connect-salesforce'),
  salesforceAdmin: article('connect-salesforce#find-your-admin'),
  salesforceSetup: article('connect-salesforce#for-admins'),
  figmaDeveloperApps: 'https://www.figma.com/developers/apps',
} as const;

/** Where an administrator allows us in the Monday workspace of their team. */
export function getMondayInstallUrl(): string {
  const query = new URLSearchParams({
    response_type: 'install',
    client_id: buildSettings.mondayClientId,
  });
  return `https://auth.monday.com/oauth2/authorize?${query}`;
}
