import type { Stack, StackItem } from '#api/records/stack.ts';
import { membersOf, stackLogoUrl } from '#stack-model/stack.ts';

/** An item with what its link has told of itself. */
export interface DescribedStackItem extends StackItem {
  uuid?: string | undefined;
  /** "ok" when the assistant can read it. */
  summarizableStatus?: string | undefined;
}

export interface SummarizableItem<Type extends string = string> {
  type: Type;
  summarizableTag?: 'yes_summarizable';
  uuid: string | undefined;
  url: string;
  title: string;
  /** Address of the link's icon. */
  icon: string;
}

/** @param getIcon gives the address of a link's icon, as large as the caller shows it. */
export function toSummarizableItem<Type extends string>(
  item: DescribedStackItem,
  type: Type,
  getIcon: (url: string) => string,
): SummarizableItem<Type> {
  const { url, uuid, metadata_title, custom_name, name } = item;
  if (!url) throw new Error('URL is required for StackItemShortcutWithMetadata');
  return {
    type,
    ...(item.summarizableStatus === 'ok' && { summarizableTag: 'yes_summarizable' }),
    uuid,
    url,
    title: metadata_title || custom_name || name || '',
    icon: getIcon(url),
  };
}

/** How a chat shows the stack that it belongs to. */
export interface StackSummary {
  colorIndex: number | undefined;
  customColor: string | undefined;
  emoji: string | undefined;
  iconUrl: string | undefined;
  name: string;
  memberCount: number;
  /** Name of the owner, when that is a person. */
  creatorDisplayName: string | undefined;
  creatorProfileImgUrl: string | undefined;
}

export function getStackSummary(stack: Stack | null | undefined): StackSummary | null {
  if (!stack) return null;
  const members = membersOf(stack);
  const owner = members.find(({ permission }) => permission?.['.tag'] === 'owner')?.subject;
  const person = owner?.['.tag'] === 'user' ? owner : undefined;
  const { color_index, custom_color, emoji, name = '' } = stack.stack_data ?? {};
  return {
    colorIndex: color_index,
    customColor: custom_color,
    emoji,
    iconUrl: stackLogoUrl(stack),
    name,
    memberCount: members.length,
    creatorDisplayName: person?.display_name,
    creatorProfileImgUrl: person?.profile_photo_url,
  };
}
