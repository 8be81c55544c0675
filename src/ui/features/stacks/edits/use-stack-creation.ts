/*
 * Gathers what is known of a stack while its first edit is making it. The hook subscribes to the
 * service's stream of mutation events, drops those of other request ids and merges the rest into
 * one state. The provisional stack and the created namespace id arrive in separate events, so each
 * updates only its own fields.
 */
import { useCallback, useEffect, useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { get } from '#mesh/services.ts';
import { followStream } from '#runtime/follow-stream.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { StackMutationEvent } from '#services/stacks/contract.ts';

const log = tagged('stacks-hooks');

interface Creation {
  /** What there is to show until the cloud has made the stack. */
  tempStack: Extract<StackMutationEvent, { eventType: 'optimisticEdit' }>['stack'] | undefined;
  tempStackItems: readonly StackItem[];
  createdNamespaceId: string | undefined;
}

/**
 * Serves as both the first state and the one after a reset.
 */
const nothing: Creation = {
  tempStack: undefined,
  tempStackItems: [],
  createdNamespaceId: undefined,
};

/** Follows a stack that is made by the first edit under a request id. */
export function useStackCreationMutationState(requestId: string) {
  const [creation, setCreation] = useState(nothing);
  useEffect(() => {
    const following = followStream(() => get('stacks').stackMutationEvents()).subscribe({
      next(event) {
        if (event.requestId !== requestId) return;
        if (event.eventType === 'stackCreated') {
          const { namespaceId: createdNamespaceId } = event;
          // Builds on the state before, so the provisional stack stays to be shown after the id
          // has come.
          setCreation((before) => ({ ...before, createdNamespaceId }));
        } else {
          const { stack: tempStack, stackItemsForStack: tempStackItems } = event;
          setCreation((before) => ({ ...before, tempStack, tempStackItems }));
        }
      },
      error: (error: unknown) => log.errorRemoteNoPii('Failed to follow new stacks', error),
    });
    // Runs on unmount and before following another request id, so an old subscription can't write
    // into the state.
    return () => following.unsubscribe();
  }, [requestId]);
  return { ...creation, resetMutationState: useCallback(() => setCreation(nothing), []) };
}
