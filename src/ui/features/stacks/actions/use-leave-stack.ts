/*
 * Lets a member who isn't the owner give up access to a stack. The hook first decides whether
 * leaving applies at all, then offers a callback that picks the fitting cloud operation, reports
 * the event, moves away from the stack's page, and only then sends the request. A failure is shown
 * and reported but not thrown, and the lists are refreshed either way.
 */
import { useLocation, useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import type { Account } from '#services/vesk-auth/contract.ts';
import { isDirectMemberEmail, isStackOwner } from '#stack-model/stack.ts';
import { stackAnalyticsProperties } from '#stack-model/stack-analytics.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { stackDetails } from '../detail/stack-details.ts';
import { showFailedAction } from '../edits/failed-action.ts';
import { reportStackFailure } from '../edits/report-failure.ts';
import { stackLeaveEvent } from '../events/stack-events.ts';
import { refreshStackLists } from '../lists/list-pages.ts';
import { useStackRoutes } from '../page/stack-routes.ts';

export interface LeaveStack {
  /**
   * Resolves even when the cloud refuses, so a caller can't tell success from failure by it.
   */
  onLeaveStack: () => Promise<void>;
  /** When false, the user has the stack by its link or through a group. */
  isDirectMember: boolean;
}

/** Undefined when the user can't leave: owners stay. */
export function useLeaveStack(
  stack: Stack | null | undefined,
  account: Account | undefined,
): LeaveStack | undefined {
  const navigate = useNavigate();
  const { pathname } = useLocation();
  const listPath = useStackRoutes().stacks();
  const { reportQepEvent } = useAnalytics();
  // Placed after all hooks, because React needs the same hooks in the same order on every render.
  if (!stack || !account || isStackOwner(stack)) return undefined;
  if (!stack.namespace_id && !stack.sharing_id) return undefined;
  const isDirectMember = isDirectMemberEmail(stack, account.email);

  async function onLeaveStack(): Promise<void> {
    // Only a direct member's email is passed on, which makes `chooseOperation` remove a member
    // instead of a visitor.
    const leave = stack && chooseOperation(stack, isDirectMember ? account?.email : undefined);
    // Reached by someone who isn't a direct member when the stack has a `namespace_id` but no
    // `sharing_id`: visitor access can't be removed without the share id.
    if (!leave) {
      const message = 'Cannot leave stack: no sharing_id for group-access member';
      reportLogOnlyError(new Error(message), 'leaveStack');
      return;
    }
    const event = stackLeaveEvent({
      ...stackAnalyticsProperties(stack),
      featureLine: 'stacks',
      actionSurfaceComponent: 'stacks_dropdown',
    });
    reportQepEvent(event);
    // On the home page or the list the user stays put, without this notice. From any other path,
    // such as the stack's own page, they are taken to the list before access is gone.
    if (!['/', '/home', listPath].includes(pathname)) {
      showSnackbar({ title: t('leave_stack') });
      navigate(listPath);
    }
    try {
      await leave();
    } catch (error) {
      showFailedAction('leave');
      reportStackFailure('Error leaving stack', error);
    } finally {
      void refreshStackLists(stackDetails.client);
    }
  }
  return { onLeaveStack, isDirectMember };
}

/** @param email of a member who was invited in person. */
function chooseOperation(
  { namespace_id, sharing_id }: Stack,
  email: string | undefined,
): (() => Promise<unknown>) | undefined {
  // Tried first, so a direct member is removed by `namespace_id` whenever there is one, even if a
  // share id exists too. The functions returned here send nothing until `leave()` is called.
  if (email && namespace_id) return () => getp('stacks').removeStackMember(namespace_id, email);
  if (!sharing_id) return undefined;
  if (email) {
    const members = [{ '.tag': 'email' as const, email }];
    const argument = { stack_id: sharing_id, members };
    return () => getp('hvk-api').callApiV2('stacksRemoveStackSharingMembers', argument);
  }
  // For a visitor the share id is needed in both cases; the `namespace_id` only decides which
  // service is asked.
  return namespace_id
    ? () => getp('stacks').removeVisitorAccess(namespace_id, sharing_id)
    : () => getp('hvk-api').callApiV2('stacksRemoveVisitorAccess', { sharing_id });
}
