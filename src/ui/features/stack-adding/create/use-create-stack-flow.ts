/*
 * Stores a wanted stack and takes the user to its page. The returned function turns the items into
 * links, hands them with the stack's fields to createFilledStack, reports the event, and then
 * shows a snackbar and navigates. isHere is read after the wait, so a user who has left meanwhile
 * gets a button instead of a jump. What is thrown on the way ends in one catch, which offers the
 * same call again.
 */
import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import type { StackItem } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { isShortcutItem } from '#stack-model/stack.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { isTemporaryId } from '#stack-model/temporary-ids.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import {
  createStackEvent,
  noteStacksStep,
  useStackRoutes,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { createFilledStack } from '../add/create-filled-stack.ts';
import { toWebLink } from '../links/web-link.ts';

const log = tagged('create-stack-flow');

export interface StackToCreate {
  name: string;
  emoji?: string | undefined;
  colorIndex?: number | undefined;
  description?: string | undefined;
  /** Links for the stack. Items of other kinds are left out. */
  items: readonly StackItem[];
  /** Names the suggestion that the stack comes from. */
  predictionIdHash?: string | undefined;
  creationTypeTag: string;
}

/**
 * Gives what makes a stack with links in it and opens its page. The user learns of failures and goes
 * home then; who has left meanwhile stays where they are. `sessionId` joins the events of its making.
 */
export function useCreateStackFlow(sessionId: string) {
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const useV2 = useStacksV2Apis();
  const { reportQepEvent } = useAnalytics();
  const isHere = useIsHere();
  // useCreateFromNavigation has this function among the dependencies of its effect, so its
  // identity changes only with what it uses.
  return useCallback(
    async function create(wanted: StackToCreate, onCreated?: () => void): Promise<void> {
      try {
        const { name, emoji, colorIndex = 0, description = '', items, creationTypeTag } = wanted;
        const newStack = {
          name,
          description,
          colorIndex,
          creationTypeTag,
          isPinned: false,
          ...(emoji && { emoji }),
        };
        // toNewLink gives an empty array for an address that toWebLink refuses, and flatMap drops
        // it: three shortcuts, one of them with an unusable url, become two links.
        const links = items.filter(isShortcutItem).flatMap(toNewLink);
        const { stack, itemsAdded, totalCount } = await createFilledStack({
          newStack,
          links,
          useV2,
        });
        const { sharing_id: shareId, namespace_id: stackId } = stack;
        noteStacksStep('createdStack');
        const isSuggested = creationTypeTag === 'suggested_stack';
        const event = createStackEvent({
          createStackSessionId: sessionId,
          isOwner: true,
          isShared: false,
          stackId,
          numSuggestions: items.length,
          numberOfLinks: items.length,
          predictionIdHashes: wanted.predictionIdHash ?? '',
          actionSurfaceComponent: isSuggested ? 'suggested_auto_stacks' : 'sidebar',
          featureLine: isSuggested ? 'suggested_auto_stacks' : 'stacks',
        });
        reportQepEvent(event);
        onCreated?.();
        // Without a share id there is no page to open, so this goes the way of other failures: a
        // snackbar, and home for who is still here.
        if (!shareId) throw new Error('The new stack has no share id');
        const address = routes.stack({ shareId });
        // Of links that are missing the user has been told.
        if (itemsAdded === totalCount) {
          // The button to open the stack is only for who has left; who is still here is taken
          // there below.
          showSnackbar({
            title: t(
              isTemporaryId(stackId) ? 'stack_created_later' : 'stack_successfully_created',
              {
                stackName: name,
              },
            ),
            ...(!isHere.current && {
              buttons: [{ label: t('open_stack'), onClick: () => void navigate(address) }],
            }),
          });
        }
        // The new page takes the place of the present history entry, so going back doesn't return
        // to it.
        if (isHere.current) void navigate(address, { replace: true });
      } catch (error) {
        log.errorRemoteNoPii('Failed to create stack due to exception', error);
        showSnackbar({
          title: t('failed_to_create_stack'),
          // What was chosen for it stands nowhere else.
          buttons: [{ label: t('try_again'), onClick: () => void create(wanted, onCreated) }],
        });
        if (isHere.current) void navigate('/');
      }
    },
    [navigate, routes, useV2, reportQepEvent, sessionId, isHere],
  );
}

/**
 * Gives a link or an empty array, both of which flatMap takes. An empty metadata_title counts as
 * none and falls back to the name. Optional fields are left out when empty.
 */
function toNewLink({ url = '', metadata_title, name, branded_type, id_3p }: StackItem) {
  if (!toWebLink(url)) return [];
  const link: NewStackLink = {
    url,
    metadata_title: metadata_title || name || '',
    ...(branded_type && { branded_type }),
    ...(id_3p && { id_3p }),
  };
  return link;
}
