/*
 * Shows the formatting buttons in the order given and applies them to the Lexical editor around
 * them. Each action finds its entry in formats, which says how the button looks, when it is active
 * and what it runs. The run function gets the same FormatState that the button was drawn with, so
 * a list or heading button undoes what it shows as active. The link has no run function: its
 * button swaps the whole row for a LinkField, and the end of that brings the buttons back. Clicks
 * on buttons are logged before they act.
 */
import { TOGGLE_LINK_COMMAND } from '@lexical/link';
import { INSERT_UNORDERED_LIST_COMMAND, REMOVE_LIST_COMMAND } from '@lexical/list';
import { useLexicalComposerContext } from '@lexical/react/LexicalComposerContext';
import { $createHeadingNode, type HeadingTagType } from '@lexical/rich-text';
import { $setBlocksType } from '@lexical/selection';
import { INSERT_TABLE_COMMAND } from '@lexical/table';
import {
  $createParagraphNode,
  $getSelection,
  $isParagraphNode,
  $isRangeSelection,
  type ElementNode,
  FORMAT_TEXT_COMMAND,
  type LexicalEditor,
} from 'lexical';
import { Heading1, Heading2, Heading3, Strikethrough, Underline } from 'lucide-react';
import { useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Bold, Italic, Link, List, Table } from '#ui/design/icons/glyphs.ts';
import { useInverseClass } from '#ui/design/theme/use-inverse-class.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { formatButtonClickEvent } from '#ui/page/compose-analytics/compose-events.ts';
import { type FormatState, useFormatState } from './format-state.ts';
import { $findSelectedLink, LinkField } from './link-field.tsx';
import { ToolbarButton } from './toolbar-button.tsx';
import * as styles from './toolbars.css.ts';

export type FormatAction =
  | 'bold'
  | 'italic'
  | 'underline'
  | 'strikethrough'
  | 'h1'
  | 'h2'
  | 'h3'
  | 'link'
  | 'list'
  | 'table'
  /** No button: a line between two groups. */
  | 'divider';

export interface FormatToolbarProps {
  /** The buttons, in their order. */
  formatActions: readonly FormatAction[];
  logComposeEvent: LogComposeEvent;
  /** The toolbar floats above the text, in the colours of the other mode. */
  inverse?: boolean;
  /**
   * Only passed along with the logged clicks.
   */
  assistRequestId?: string | undefined;
}

/** Buttons that format what is selected in the editor around them. */
export function FormatToolbar({
  formatActions,
  logComposeEvent,
  inverse = false,
  assistRequestId,
}: FormatToolbarProps) {
  const { t } = useTranslation();
  const [editor] = useLexicalComposerContext();
  const state = useFormatState();
  // Held here because LinkField is mounted anew each time it opens.
  const [link, setLink] = useState('');
  const [isLinking, setIsLinking] = useState(false);
  const inverseClass = useInverseClass(inverse);
  const className = joinClasses(inverseClass, styles.formats);

  // All hooks stand above this return, so their order is the same whether the field is open or
  // not.
  if (isLinking) {
    return (
      <div className={className}>
        <LinkField
          value={link}
          onChange={setLink}
          onEnd={(address, isByKey) => {
            setIsLinking(false);
            // An address sets the link and null removes it. With undefined no command is sent, and
            // the text keeps what it had.
            if (address !== undefined) editor.dispatchCommand(TOGGLE_LINK_COMMAND, address);
            // When the field was left without a key, the user has gone elsewhere, and focusing the
            // editor would pull them back.
            if (isByKey) editor.focus();
          }}
        />
      </div>
    );
  }

  const openLink = () => {
    const found = editor.getEditorState().read($findSelectedLink);
    // Without a range selection there is nothing to link, so the buttons stay.
    if (!found) return;
    if (found.url !== undefined) setLink(found.url);
    setIsLinking(true);
  };

  return (
    <div className={className}>
      {formatActions.map((action, index) => {
        // Has to be caught before the lookup below, as formats holds no entry for it.
        if (action === 'divider') {
          // biome-ignore lint/suspicious/noArrayIndexKey: the order of the buttons never changes
          return <span key={index} className={styles.separator} />;
        }
        const { glyph, label, shortcut, isActive, run } = formats[action];
        return (
          <ToolbarButton
            key={action}
            glyph={glyph}
            label={t(label)}
            shortcut={shortcut}
            isActive={isActive?.(state)}
            onClick={() => {
              logComposeEvent(formatButtonClickEvent({ actionType: action, assistRequestId }));
              if (run) run(editor, state);
              else openLink();
            }}
          />
        );
      })}
    </div>
  );
}

interface Format {
  glyph: Glyph;
  label: PlainMessageKey;
  /** The keys that the library has for it. */
  shortcut?: string;
  /**
   * Absent where there is nothing to switch off, as for the table; the button then gets undefined.
   */
  isActive?: (state: FormatState) => boolean;
  /** Absent for the link, whose address is asked for first. */
  run?: (editor: LexicalEditor, state: FormatState) => void;
}

/**
 * The type demands an entry for each action but the divider, so a new action doesn't compile until
 * it has one here.
 */
const formats: Record<Exclude<FormatAction, 'divider'>, Format> = {
  bold: {
    glyph: Bold,
    label: 'compose_editor_toolbar_action_format_bold',
    shortcut: 'Control+B',
    isActive: ({ isBold }) => isBold,
    // The command toggles, so this also turns bold off and needs no state. The other text formats
    // work alike.
    run: (editor) => editor.dispatchCommand(FORMAT_TEXT_COMMAND, 'bold'),
  },
  italic: {
    glyph: Italic,
    label: 'compose_editor_toolbar_action_format_italic',
    shortcut: 'Control+I',
    isActive: ({ isItalic }) => isItalic,
    run: (editor) => editor.dispatchCommand(FORMAT_TEXT_COMMAND, 'italic'),
  },
  underline: {
    glyph: createGlyph(Underline),
    label: 'compose_editor_toolbar_action_format_underline',
    shortcut: 'Control+U',
    isActive: ({ isUnderline }) => isUnderline,
    run: (editor) => editor.dispatchCommand(FORMAT_TEXT_COMMAND, 'underline'),
  },
  strikethrough: {
    glyph: createGlyph(Strikethrough),
    label: 'compose_editor_toolbar_action_format_strikethrough',
    isActive: ({ isStrikethrough }) => isStrikethrough,
    run: (editor) => editor.dispatchCommand(FORMAT_TEXT_COMMAND, 'strikethrough'),
  },
  h1: heading(1, Heading1, 'compose_editor_toolbar_action_format_heading1'),
  h2: heading(2, Heading2, 'compose_editor_toolbar_action_format_heading2'),
  h3: heading(3, Heading3, 'compose_editor_toolbar_action_format_heading3'),
  link: { glyph: Link, label: 'compose_editor_toolbar_action_format_link' },
  list: {
    glyph: List,
    label: 'compose_editor_toolbar_action_format_list',
    isActive: ({ isListItem }) => isListItem,
    run: (editor, { isListItem }) =>
      editor.update(() => {
        // Must come before the command, which makes an item of each selected block. In the same
        // update, the command already sees the blocks without the blank ones.
        if (!isListItem) $dropBlankLines();
        editor.dispatchCommand(
          isListItem ? REMOVE_LIST_COMMAND : INSERT_UNORDERED_LIST_COMMAND,
          undefined,
        );
      }),
  },
  table: {
    glyph: Table,
    label: 'compose_editor_toolbar_action_insert_table',
    run: (editor) =>
      editor.update(() => {
        // Below the paragraph, which would be cut in two, or in place of an empty one.
        const block = $getSelection()?.getNodes().at(-1)?.getTopLevelElement();
        // Of several selected blocks the last one counts: with two paragraphs selected, the table
        // comes after the second. Without a selection there is no block, and the caret isn't
        // moved.
        block?.selectEnd();
        // The command takes its counts as text.
        const size = { rows: '3', columns: '2', includeHeaders: false };
        editor.dispatchCommand(INSERT_TABLE_COMMAND, size);
        // Comes last because the caret stands in this paragraph until the table is in, and the
        // table needs that place to go to.
        if ($isParagraphNode(block) && block.isEmpty()) block.remove();
      }),
  },
};

/**
 * Tag and active check come from the same number: level 2 makes h2 headings and is active while
 * headingLevel is 2.
 */
function heading(
  level: 1 | 2 | 3,
  icon: Parameters<typeof createGlyph>[0],
  label: PlainMessageKey,
): Format {
  const tag: HeadingTagType = `h${level}`;
  return {
    glyph: createGlyph(icon),
    label,
    isActive: ({ headingLevel }) => headingLevel === level,
    run: (editor, { headingLevel }) =>
      editor.update(() => {
        const selection = $getSelection();
        if (!$isRangeSelection(selection)) return;
        // Pressing the active level turns the selected blocks back into paragraphs. Another level
        // converts them directly: from h2, the h1 button makes an h1. The anchor's level decides
        // for all the selected blocks.
        const isSame = headingLevel === level;
        if (!isSame) $dropBlankLines();
        $setBlocksType(
          selection,
          (): ElementNode => (isSame ? $createParagraphNode() : $createHeadingNode(tag)),
        );
      }),
  };
}

/** Between selected lines, each would become an empty item or heading. Markdown has no place for them anyway. */
function $dropBlankLines(): void {
  const nodes = $getSelection()?.getNodes() ?? [];
  // A block with several selected nodes turns up once for each of them; the set keeps it once, in
  // the order of the text.
  const blocks = [...new Set(nodes.map((node) => node.getTopLevelElement()))];
  // The first and last block hold the ends of the selection and stay, even when empty. Of five
  // blocks the middle three are looked at, of two or fewer none.
  for (const block of blocks.slice(1, -1)) {
    if ($isParagraphNode(block) && block.isEmpty()) block.remove();
  }
}
