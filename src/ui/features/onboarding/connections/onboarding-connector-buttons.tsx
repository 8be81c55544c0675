/*
 * Draws a row for those apps whose display name is on the list for the user's company size, and
 * lets the user connect or disconnect there. useApps yields connectors as well as existing
 * connections; the kind of entry decides whether a row shows as connected and which action it may
 * start.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { useProfilingCompanySize } from '#ui/features/chat/entry.ts';
import {
  AppIcon,
  getConnectionInfo,
  isConnectorConnection,
  typeOfEntry,
  useRowActions,
} from '#ui/features/connectors/entry.ts';
import { OnboardingConnectionRow } from '../apps/onboarding-connection-row.tsx';
import { useApps } from '../apps/use-apps.ts';
import { appsForCompanySize } from './apps-for-company-size.ts';

const options = { eventProps: { featureLine: 'onboarding' } } as const;

/** The accounts that companies like the user's work with. */
export function OnboardingConnectorButtons() {
  const { t } = useTranslation();
  const { apps } = useApps();
  const { companySize } = useProfilingCompanySize();
  const { prompts, onConnect, onDisconnect } = useRowActions(options);
  // Entries are matched by display name, not by type, so a connector whose branding is renamed
  // drops off the page until the list follows.
  const offered = appsForCompanySize(companySize);
  return (
    <>
      {apps
        .filter(({ branding }) => offered.includes(branding?.display_name ?? ''))
        .map((entry) => {
          const type = typeOfEntry(entry) ?? '';
          // Set for entries that are connections already. A team connector counts as connected but
          // can't be disconnected here.
          const connection = isConnectorConnection(entry) ? entry : undefined;
          return (
            <OnboardingConnectionRow
              key={type}
              type={type}
              name={entry.branding?.display_name ?? ''}
              description={t('onboarding_connectors_your_work_account')}
              icon={<AppIcon type={type} branding={entry.branding} size={24} />}
              isConnected={connection !== undefined}
              canDisconnect={connection && !getConnectionInfo(connection).teamConnector}
              isLoading={entry.loading === true}
              onConnect={() => {
                // An entry that is connected already must not start a second connection; void lets
                // the promise run on its own.
                if (!isConnectorConnection(entry)) void onConnect(entry);
              }}
              onDisconnect={() => connection && onDisconnect(connection)}
            />
          );
        })}
      {prompts}
    </>
  );
}
