/*
 * Joins the separate abilities of the cloud into one list of parts. Parts that work on live state
 * are built by a function that takes the `CloudState`, while the others are ready-made values that
 * go in as they are. A few loose pages share one part that is written out in place.
 */
import { agentsPart } from './agents/agents-part.ts';
import { answerAsset, answerConfirmation } from './apps/confirm-page.ts';
import { answerConsent } from './apps/consent.ts';
import type { CloudPart } from './cloud-part.ts';
import type { CloudState } from './cloud-state.ts';
import { contentParts } from './content-parts.ts';
import { coworkPart } from './cowork/cowork-part.ts';
import { flagPages } from './flags/flag-pages.ts';
import { subscribe } from './notifications/subscribe.ts';
import { oauthPart } from './oauth/oauth-part.ts';
import { accounts } from './routes/accounts.ts';
import { mailbox } from './routes/mailbox.ts';
import { onboarding } from './routes/onboarding.ts';
import { settings } from './routes/settings.ts';
import { telemetry } from './routes/telemetry.ts';
import { startBrowserSession } from './server/browser-session.ts';
import { updates } from './updates/update-part.ts';

/** All that a cloud can do, in the order in which it is prepared. */
export function partsOf(state: CloudState): readonly CloudPart[] {
  // Preparation runs from top to bottom, so a part whose `prepare` reads what another has stored
  // must come after it. The content parts keep their own order where they are spread in.
  return [
    oauthPart(state),
    {
      pages: {
        ...flagPages(state.flags),
        '/2/notify/subscribe': subscribe,
        '/connect/': answerConsent((accountId) => startBrowserSession(state.grants, accountId)),
        '/authconfirm': answerConfirmation,
        '/assets/': answerAsset,
        /** For measuring how far away the cloud is. */
        '/health': () => new Response(null, { status: 204 }),
      },
    },
    accounts,
    settings,
    onboarding,
    mailbox,
    telemetry,
    updates,
    ...contentParts,
    coworkPart(state),
    agentsPart(state),
  ];
}
