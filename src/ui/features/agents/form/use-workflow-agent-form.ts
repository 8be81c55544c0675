import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useMemo, useRef, useState } from 'react';
import {
  type ChatSource,
  chatSourceToDocument,
  getChatSourceUuid,
} from '#chat-model/chat-source.ts';
import { t } from '#i18n/i18n.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { WorkflowAgent } from '#services/conversation/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useWorkflowAgents } from '#ui/features/omnibox/entry.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { useIsHere } from '#ui/page/use-is-here.ts';
import { workflowAgentsKey } from '../model/form-agents.ts';
import {
  emptyForm,
  toFormValues,
  toWorkflow,
  type WorkflowAgentFormValues,
} from './form-values.ts';
import { joinFormValues } from './join-form-values.ts';
import { useKeptChanges } from './use-kept-changes.ts';

const log = tagged('workflow-agent-form');
const conversations = getp('conversation');

export type UpdateField = <Name extends keyof WorkflowAgentFormValues>(
  name: Name,
  value: WorkflowAgentFormValues[Name],
) => void;

export interface WorkflowAgentForm {
  values: WorkflowAgentFormValues;
  updateField: UpdateField;
  /** "failed" agents can't be published: the blank form would take their place. */
  loading: 'loading' | 'ready' | 'failed';
  retry: () => void;
  isValid: boolean;
  isSubmitting: boolean;
  /** Whether something would be lost with the form. */
  hasEdits: () => boolean;
  publish: () => Promise<void>;
  /** Deletes the agent when the user has agreed. Absent for a new one. */
  remove: (() => void) | undefined;
}

/**
 * The form of an agent.
 *
 * @param agentId absent for a new one.
 * @param onDone the agent is published, or gone.
 */
export function useWorkflowAgentForm(
  agentId: string | undefined,
  onDone: () => void,
): WorkflowAgentForm {
  const client = useQueryClient();
  const { createAgent, deleteAgent } = useWorkflowAgents();
  const { logComposeEvent } = useComposeAnalyticsContext({
    actionSurfaceComponent: 'ai_tool_creation',
  });
  /** Stays the same, so that a second try to publish makes no second agent. */
  const [id] = useState(() => agentId ?? crypto.randomUUID());
  const {
    data: agent,
    isError,
    refetch,
  } = useQuery({
    queryKey: [...workflowAgentsKey, 'form', agentId],
    queryFn: () => loadAgent(agentId ?? ''),
    enabled: agentId !== undefined,
    // What the user is writing must not be replaced.
    staleTime: Number.POSITIVE_INFINITY,
    gcTime: 0,
    retry: false,
  });
  const [changes, setChanges] = useState<Partial<WorkflowAgentFormValues>>({});
  const [isSubmitting, setIsSubmitting] = useState(false);
  const loaded = useMemo(() => (agent ? toFormValues(agent.workflow) : emptyForm), [agent]);
  const values = useMemo(() => ({ ...loaded, ...changes }), [loaded, changes]);
  const isReady = agentId === undefined || agent !== undefined;
  const fieldId = agentId === undefined ? 'new-agent-form' : `agent-form ${agentId}`;
  useKeptChanges(fieldId, isReady ? loaded : undefined, changes, (kept) =>
    setChanges((before) => ({ ...kept, ...before })),
  );
  const refresh = () => client.invalidateQueries({ queryKey: workflowAgentsKey });
  const isDone = useRef(false);
  const isHere = useIsHere();
  const finish = () => {
    isDone.current = true;
    // Whoever has left the form meanwhile stays where they are.
    if (isHere.current) onDone();
  };
  const isValid = [values.name, values.description, values.prompt].every((text) => text.trim());

  return {
    values,
    updateField: (name, value) => setChanges((before) => ({ ...before, [name]: value })),
    loading: isReady ? 'ready' : isError ? 'failed' : 'loading',
    retry: () => void refetch(),
    isValid: isReady && isValid,
    isSubmitting,
    hasEdits: () => !isDone.current && JSON.stringify(values) !== JSON.stringify(loaded),
    async publish() {
      setIsSubmitting(true);
      try {
        const published = agent && (await loadPublished(agent));
        const whole = published
          ? joinFormValues(loaded, values, toFormValues(published.workflow))
          : values;
        // Colleagues read the contents: what the agent doesn't use any more stays with its owner.
        const used = whole.hasCustomSources ? whole.sources : [];
        const contents = await loadContents(used, published);
        const workflow = toWorkflow(whole, published?.workflow);
        const changed = await conversations.setWorkflowAgent(id, workflow, contents);
        try {
          await createAgent(changed);
        } catch (error) {
          await takeBack(id, published);
          throw error;
        }
        logComposeEvent({
          class: 'vesk_assist',
          action: 'create',
          object: 'ai_tool',
          properties: {
            veskActionSurface: 'conversation_page',
            aiToolCreationFlow: 'publish_success',
            aiToolAccess: whole.publish === 'private' ? 'only_me' : 'entire_company',
          },
        });
        finish();
        void refresh();
      } catch (error) {
        log.errorRemoteNoPii('Error publishing agent', error);
        showSnackbar({ title: t('apps_v3_publish_error') });
      } finally {
        setIsSubmitting(false);
      }
    },
    remove:
      agent &&
      (() =>
        askBeforeDeletion(
          {
            title: t('apps_v3_delete_app_title'),
            description: t('apps_v3_delete_app_confirm', { name: agent.name }),
          },
          async () => {
            try {
              await deleteAgent(agent);
              finish();
              void refresh();
            } catch (error) {
              log.errorRemoteNoPii('Error deleting agent', error);
              showSnackbar({ title: t('apps_v3_delete_error') });
            }
          },
        )),
  };
}

/** The agent as it would be, to be tried beside its form. It is gone with the form. */
export function usePreviewAgent(
  values: WorkflowAgentFormValues,
  isReady: boolean,
): WorkflowAgent | undefined {
  const [preview, setPreview] = useState<WorkflowAgent>();
  useEffect(() => {
    if (!isReady) return;
    let isCurrent = true;
    const show = async () => {
      // The user can open their sources themselves.
      const workflow = toWorkflow({ ...values, publish: 'private' });
      const stored = await conversations.setWorkflowAgent('preview', workflow);
      if (isCurrent) setPreview(stored);
    };
    const timer = setTimeout(() => {
      show().catch((error: unknown) => log.errorLocal('Error updating preview', error));
    }, previewDelayMs);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
    };
  }, [values, isReady]);
  useEffect(
    () => () => {
      conversations.removeWorkflowAgentLocal('preview').catch((error: unknown) => {
        log.errorLocal('The preview could not be removed', error);
      });
    },
    [],
  );
  return preview;
}

/** Each preview begins a new chat: it waits until the user has written a little. */
const previewDelayMs = 600;

async function loadAgent(id: string): Promise<WorkflowAgent> {
  try {
    // Another machine may have changed it. Without the cloud, what is known here can still be read.
    await conversations.loadApiWorkflowAgents().catch(() => {});
    const agent = await conversations.getWorkflowAgent(id);
    if (!isWhole(agent)) throw new Error('Unknown agent');
    return agent;
  } catch (error) {
    log.errorRemoteNoPii('Error loading agent', error);
    throw error;
  }
}

/** As the cloud has it by now. One that was deleted elsewhere is published anew. */
async function loadPublished(known: WorkflowAgent): Promise<WorkflowAgent> {
  await conversations.loadApiWorkflowAgents();
  const agent = await conversations.getWorkflowAgent(known.id);
  return isWhole(agent) ? agent : known;
}

function isWhole(agent: Partial<WorkflowAgent>): agent is WorkflowAgent {
  return agent.id !== undefined && agent.workflow !== undefined;
}

/** What the sources say, for colleagues who can't open them. What can't be read now stays as it was. */
async function loadContents(ids: string[], agent: WorkflowAgent | undefined): Promise<unknown[]> {
  if (ids.length === 0) return [];
  const found = await conversations.getChatSourcesByIds(ids);
  const byId = new Map(found.map((source: ChatSource) => [getChatSourceUuid(source), source]));
  return ids.flatMap((id) => {
    const source = byId.get(id);
    if (source) return chatSourceToDocument(source);
    return (agent?.sourceContents ?? []).filter((it) => isRecord(it) && it.uuid === id);
  });
}

/** This machine goes on with the agent that the cloud has. */
async function takeBack(id: string, agent: WorkflowAgent | undefined): Promise<void> {
  if (agent) await conversations.setWorkflowAgent(id, agent.workflow, agent.sourceContents);
  else await conversations.removeWorkflowAgentLocal(id);
}
