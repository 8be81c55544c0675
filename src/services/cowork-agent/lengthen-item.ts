import type { AgentNotification } from '#api/cowork-protocol/notifications.ts';
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';

/** Something that is added to an item. */
export type ItemDelta = Extract<AgentNotification, { params: { itemId: string } }>;

export function isDelta(notification: AgentNotification): notification is ItemDelta {
  return 'itemId' in notification.params;
}

/** The item with what has been added to it; the item itself when that doesn't fit its kind. */
export function lengthenItem(item: CoworkItem, { method, params }: ItemDelta): CoworkItem {
  switch (method) {
    case 'item/agentMessage/delta':
      return item.type === 'agentMessage' ? { ...item, text: item.text + params.delta } : item;
    case 'item/plan/delta':
      return item.type === 'plan' ? { ...item, text: item.text + params.delta } : item;
    case 'item/commandExecution/outputDelta':
      return item.type === 'commandExecution'
        ? { ...item, aggregatedOutput: item.aggregatedOutput + params.delta }
        : item;
    case 'item/fileChange/outputDelta':
      return item.type === 'fileChange'
        ? { ...item, streamingDiff: item.streamingDiff + params.delta }
        : item;
    case 'item/reasoning/textDelta':
      return item.type === 'reasoning'
        ? { ...item, content: lengthenPart(item.content, params.contentIndex, params.delta) }
        : item;
    case 'item/reasoning/summaryTextDelta':
      return item.type === 'reasoning'
        ? { ...item, summary: lengthenPart(item.summary, params.summaryIndex, params.delta) }
        : item;
    case 'item/reasoning/summaryPartAdded':
      return item.type === 'reasoning'
        ? { ...item, summary: lengthenPart(item.summary, params.summaryIndex, '') }
        : item;
  }
}

/** Parts that the agent has skipped are there, too: a list with holes can't be drawn. */
function lengthenPart(parts: readonly string[], index: number, more: string): string[] {
  const last = Math.min(Math.max(0, Math.trunc(index)), parts.length + mostSkippedParts);
  const all = [...parts, ...Array<string>(Math.max(0, last + 1 - parts.length)).fill('')];
  return all.with(last, (all[last] ?? '') + more);
}

/** A wrong index must not fill the memory. */
const mostSkippedParts = 100;
