/*
 * Opens the stack picker for links found elsewhere and carries out what the user decides. A chosen
 * stack gets the links at once, while a new one is left to the page for new stacks, which receives
 * links and name as navigation state. Both the picker and the code that adds are loaded only when
 * needed.
 */
import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { titleForLink } from '#stack-model/link-titles.ts';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';
import type { AddLinkToStack } from '#ui/features/omnibox/entry.ts';
import { useStackRoutes, useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { newStackState } from '../create/new-stack-state.ts';
import { toWebLink } from '../links/web-link.ts';

const StackPickerModal = latePart(
  async () => (await import('./stack-picker-modal.tsx')).StackPickerModal,
);

type Request = Parameters<AddLinkToStack>[0] & {
  /** Lets the user collect more links first. */
  onAddMore?: () => void;
};

/** Gives what asks the user for a stack that links from elsewhere shall go into. */
export function useAddLinkToStackModal(): (request: Request) => void {
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const useV2 = useStacksV2Apis();
  return useCallback(
    ({ url, metadataTitle, items, searchTerm, onEnd, onNewStack, onAddMore }) => {
      // A given `items` wins over the single link, even when it is empty.
      const found = items ?? [{ url, metadata_title: titleForLink(url, metadataTitle) }];
      // Others may have put anything there.
      const links = found.filter((link) => toWebLink(link.url));
      // The dialog is hidden first because `goOn` may open another one, which would otherwise be
      // closed. `onEnd` gets no stack on these ways out.
      const leave = (goOn: () => void) => () => {
        hideModal();
        onEnd();
        goOn();
      };
      showModal(
        <StackPickerModal
          onChoose={(stack) => {
            // The dialog goes before the adding starts, but `onEnd` waits for the result, so that
            // it names the stack only if something was added.
            hideModal();
            const openStack = () =>
              void navigate(routes.stack({ shareId: stack.sharing_id ?? '' }));
            const add = async () => {
              const { addToExistingStack } = await import('./add-to-existing-stack.ts');
              const isAdded = await addToExistingStack({ stack, links, useV2, openStack });
              onEnd(isAdded ? stack : undefined);
            };
            void add();
          }}
          onCreate={(name) => {
            onNewStack?.();
            leave(() => {
              // A typed name comes first, then the search term that led to the links.
              const state = newStackState(links, name || searchTerm);
              void navigate(routes.newStack(), { state });
            })();
          }}
          onAddMore={onAddMore && leave(onAddMore)}
          onClose={leave(() => {})}
        />,
      );
    },
    [navigate, routes, useV2],
  );
}
