/*
 * Edits the list of source ids that a form holds, while showing them as whole sources. The form
 * owns the ids; this field finds the source for each one among those fetched by id and those added
 * here, and hands every change back as a complete new list.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { nameOfSource, SourcesPicker } from '#ui/features/sources/entry.ts';
import { useComposeAnalyticsContext } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { workflowAgentsKey } from '../model/form-agents.ts';

export interface WorkflowAgentSourcesFieldProps {
  /** Ids of the chosen sources. */
  value: readonly string[];
  onChange: (ids: string[]) => void;
  agentId: string | undefined;
}

/** What an agent of a form always reads. */
export function WorkflowAgentSourcesField({
  value,
  onChange,
  agentId,
}: WorkflowAgentSourcesFieldProps) {
  const { t } = useTranslation();
  const { logComposeEvent } = useComposeAnalyticsContext();
  const [added, setAdded] = useState<readonly ChatSource[]>([]);
  // Stays at the ids of the first render, so that adding or removing one doesn't change the query
  // key and fetch again.
  const [first] = useState(value);
  const { data: found = [] } = useQuery({
    queryKey: [...workflowAgentsKey, 'sources', first],
    queryFn: () => getp('conversation').getChatSourcesByIds([...first]),
    enabled: first.length > 0,
  });
  // Later entries win: a source added here replaces the fetched one with the same id.
  const known = new Map([...found, ...added].map((source) => [getChatSourceUuid(source), source]));
  // One that can't be had now belongs to the agent all the same.
  const unknown = (uuid: string): ChatSource => ({
    type: 'transient',
    uuid,
    title: t('apps_v3_source'),
    url: '',
  });
  return (
    <SourcesPicker
      sources={value.map((id) => known.get(id) ?? unknown(id))}
      onAdd={(source) => {
        const id = getChatSourceUuid(source);
        // A source without an id can't be kept in the form, and a second pick would list the same
        // id twice.
        if (!id || value.includes(id)) return;
        setAdded([...added, source]);
        onChange([...value, id]);
        // `value` is still the list from before this addition, so with two sources chosen the
        // third is logged with a `sourceCount` of 3.
        logComposeEvent({
          class: 'vesk_assist',
          action: 'add',
          object: 'ai_tool_source',
          properties: {
            ...(agentId && { assistantAiToolId: agentId }),
            isNew: agentId === undefined,
            sourceName: nameOfSource(source),
            sourceCount: value.length + 1,
          },
        });
      }}
      onRemove={(id) => onChange(value.filter((it) => it !== id))}
      logComposeEvent={() => {}}
    />
  );
}
