/*
 * Describes rows for stacks and for the items inside them. A stack opens by its sharing id on its
 * own page; an item opens by its address, which may itself lead to a stack. Both build their
 * second line from parts that can be missing, and leave falsy values in the list of details.
 */
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { stackIdOfLink } from '#stack-model/stack-link.ts';
import { nameOfRow } from '#typeahead/row-rules.ts';
import { Document, Stack } from '#ui/design/icons/glyphs.ts';
import { formatTimeAgo } from '#ui/features/results/entry.ts';
import { openOutside } from '../launch/launch-context.ts';
import { openStack } from '../launch/open-stack.ts';
import { glyph, highlighted } from './display-parts.tsx';
import type { RowKind } from './row-kind.ts';

export const stack: RowKind<'stack'> = {
  display(row, { query }) {
    // The time counts seconds and `formatTimeAgo` is given a thousand times that, here and in the
    // preview: 1700000000 becomes 1700000000000.
    const { stack_data: data, last_modified_time_utc_sec: changed } = row.result;
    // Values that begin with "tvm." or "emoji_cleared" aren't shown as they are. The test makes
    // `emoji` false for them, so the icon falls back to the stack glyph, as it does when there is
    // no emoji.
    const emoji = data?.emoji && !/^(tvm\.|emoji_cleared)/.test(data.emoji) && data.emoji;
    return {
      icon: emoji || glyph(Stack),
      title: highlighted(nameOfRow(row), query),
      details: [t('stack_content_type'), changed && formatTimeAgo(changed * 1000)],
    };
  },
  preview(row) {
    const { stack_data: data, last_modified_time_utc_sec: changed } = row.result;
    return {
      title: nameOfRow(row),
      subtitle: data?.description,
      attributes: changed
        ? [{ label: t('last_updated_label'), value: formatTimeAgo(changed * 1000) }]
        : [],
    };
  },
  callToAction: () => t('search_inline_cta_stack'),
  launch({ result: { sharing_id } }, context) {
    // `launch` has to fail when nothing opens. Thrown inside `launchRow`, which is async, this
    // reaches its caller as a rejection.
    if (!sharing_id) throw new Error('The stack has no page');
    openStack(sharing_id, context);
  },
  ending: 'opened',
};

export const stackItem: RowKind<'stack-item'> = {
  display({ result }, { query }) {
    const { name, creator, lastModifiedTime, stackIds } = result;
    const [first] = stackIds;
    // One stack with a name shows that name. One without a name shows "1" and the badge text,
    // three show "3" and the badge text, and none gives false.
    const stacks =
      stackIds.length === 1 && first?.name
        ? first.name
        : stackIds.length > 0 && `${stackIds.length} ${t('stack_item_typeahead_subtitle_badge')}`;
    return {
      icon: glyph(Document),
      title: highlighted(name, query),
      details: [
        stacks,
        creator?.displayName,
        lastModifiedTime && formatTimeAgo(lastModifiedTime * 1000),
      ],
    };
  },
  preview: ({ result }) => ({ title: result.name, subtitle: result.description?.content }),
  callToAction: () => t('search_inline_cta_stack_item'),
  launch({ result: { url } }, context) {
    // An item that links to a stack stays in the application; only other addresses go through
    // `openOutside`.
    const stackId = stackIdOfLink(url);
    if (stackId) return openStack(stackId, context);
    return openOutside(context, () => getp('result-actions').openURL(url));
  },
  ending: 'opened',
};
