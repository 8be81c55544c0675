/*
 * Flips the user's subscription to a stack's notifications. The new value is shown at once, then
 * sent by one of two routes, depending on whether the stack has a namespace_id. A refusal takes
 * the shown value back and ends with an alert. Only a success goes on to the success snackbar and
 * the event.
 */
import { useCallback } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { SnackbarTone } from '#ui/design/snackbar/snackbar-parts.tsx';
import { stackDetails } from '../detail/stack-details.ts';
import {
  stackNotificationsDisabledEvent,
  stackNotificationsEnabledEvent,
} from '../events/stack-events.ts';
import { useStackEventReporter } from '../events/use-stack-event-reporter.ts';
import { useCurrentStack } from '../page/current-stack.ts';
import { useStacksV2Apis } from '../use-stack-switches.ts';

/** Turns the notifications about a stack on or off. */
export function useToggleStackSubscription(): (
  stack: Stack | null | undefined,
  actionSurfaceComponent: string,
) => Promise<void> {
  const useV2 = useStacksV2Apis();
  const report = useStackEventReporter(useCurrentStack());
  return useCallback(
    async (stack, actionSurfaceComponent) => {
      const { namespace_id, sharing_id, user_data } = stack ?? {};
      // The share id is needed on both routes, and it also finds the stack whose data is shown. A
      // missing namespace_id is accepted only with useV2.
      if (!sharing_id || (!namespace_id && !useV2)) return;
      // Missing user data counts as not subscribed, so the first call then turns notifications on.
      const isSubscribed = !user_data?.is_subscribed;
      const shown = stackDetails.showUserData(sharing_id, { is_subscribed: isSubscribed });
      try {
        // The namespace_id decides the route, even when useV2 is set; the call by share id alone
        // is for stacks without one.
        if (namespace_id) {
          await getp('stacks').setStackSubscription(namespace_id, sharing_id, isSubscribed);
        } else {
          const argument = { sharing_id, is_subscribed: isSubscribed };
          await getp('hvk-api').callApiV2('stacksUpdateSubscription', argument);
        }
        shown.confirm();
      } catch {
        // Otherwise the page would go on showing a setting that the cloud hasn't taken.
        shown.undo();
        showSnackbar({
          title: isSubscribed
            ? t('enable_stack_notifications_failure')
            : t('disable_stack_notifications_failure'),
          accessory: <SnackbarTone tone="alert" />,
        });
        // Keeps a failed change from reaching the success message and the event below.
        return;
      }
      showSnackbar({
        title: isSubscribed
          ? t('enable_stack_notifications_success')
          : t('disable_stack_notifications_success'),
        accessory: <SnackbarTone tone="success" />,
      });
      const event = isSubscribed ? stackNotificationsEnabledEvent : stackNotificationsDisabledEvent;
      report(event({ actionSurfaceComponent, featureLine: 'stacks' }));
    },
    [useV2, report],
  );
}
