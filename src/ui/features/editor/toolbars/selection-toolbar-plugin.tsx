/*
 * Shows one of two floating bars while the editor can be edited and the toolbars are wanted.
 * Selected text brings a bar with assistant actions and text formats; a mere caret brings a bar
 * with block formats. What is selected and whether bars show come from two separate hooks, and
 * their results decide the branch in each render. A click on an assistant action goes up to the
 * owner through onTriggerSelectionAction, while the format buttons get the logging callback and
 * request id directly.
 */
import { useLexicalEditable } from '@lexical/react/useLexicalEditable';
import { ListCollapse, ListPlus, MessageSquareQuote, WandSparkles } from 'lucide-react';
import { Fragment, useEffect, useRef } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { QepEvent } from '#services/product-logging/contract.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { useInverseClass } from '#ui/design/theme/use-inverse-class.ts';
import type { LogComposeEvent } from '#ui/page/compose-analytics/compose-analytics.tsx';
import { BarAtSelection } from './bar-at-selection.tsx';
import { CaretBar } from './caret-bar.tsx';
import { type FormatAction, FormatToolbar } from './format-toolbar.tsx';
import type { SelectionAction, SelectionActionType } from './selection-actions.ts';
import { ToolbarButton } from './toolbar-button.tsx';
import * as styles from './toolbars.css.ts';
import { useAreToolbarsShown, useEditorSelection } from './use-editor-selection.ts';

export interface SelectionToolbarPluginProps {
  onTriggerSelectionAction: (action: SelectionAction) => void;
  logComposeEvent: LogComposeEvent;
  disableSelectionActions?: boolean;
  assistRequestId?: string | undefined;
}

const textSelectionMenuShownEvent: QepEvent = {
  class: 'vesk_assist',
  action: 'shown',
  object: 'text_selection_menu',
};

const selectionFormats: readonly FormatAction[] = [
  'bold',
  'italic',
  'underline',
  'link',
  'divider',
  'h1',
  'h2',
  'list',
];

/** What can be done with the selected text, right below it; without one, with the paragraph. */
export function SelectionToolbarPlugin(props: SelectionToolbarPluginProps) {
  // Read-only mode unmounts the inner component and drops its state. When editing is possible
  // again, useAreToolbarsShown starts by looking at the focused element, so the bars return
  // without a new focus event.
  const isEditable = useLexicalEditable();
  return isEditable ? <SelectionToolbars {...props} /> : null;
}

function SelectionToolbars({
  onTriggerSelectionAction,
  logComposeEvent,
  disableSelectionActions = false,
  assistRequestId,
}: SelectionToolbarPluginProps) {
  const { selectedText, isInTable } = useEditorSelection();
  // Filled only by the bar at the selection. While the caret bar shows it is null, and then the
  // timer in useAreToolbarsShown hides nothing after the editor loses the keyboard.
  const bar = useRef<HTMLDivElement>(null);
  const isShown = useAreToolbarsShown(bar);
  const inverseClass = useInverseClass(true);
  const hasSelection = isShown && selectedText !== '';

  // Depends on the yes or no, not on the text: extending the selection from "One" to "One
  // sentence." logs nothing more, but clearing it and selecting again does.
  useEffect(() => {
    if (hasSelection) logComposeEvent(textSelectionMenuShownEvent);
  }, [hasSelection, logComposeEvent]);

  // Must stay below the hooks, which React needs in the same order in each render.
  if (!isShown) return null;
  const common = { inverse: true, logComposeEvent, assistRequestId };
  if (!hasSelection) {
    return (
      <CaretBar>
        <div className={joinClasses(inverseClass, styles.caretBarContent)}>
          <FormatToolbar {...common} formatActions={getBlockFormatOptions(isInTable)} />
        </div>
      </CaretBar>
    );
  }
  // The action carries just its type and the plain text; the optional markdown selection is not
  // filled in here.
  return (
    <BarAtSelection ref={bar} selectedText={selectedText}>
      {!disableSelectionActions && (
        <SelectionActions onAction={(type) => onTriggerSelectionAction({ type, selectedText })} />
      )}
      <FormatToolbar {...common} formatActions={selectionFormats} />
    </BarAtSelection>
  );
}

/** A table within a table isn't possible. */
export function getBlockFormatOptions(isInTable: boolean): readonly FormatAction[] {
  return ['h1', 'h2', 'h3', 'divider', 'list', ...(isInTable ? [] : (['table'] as const))];
}

/**
 * The order here is the order of the buttons. Kept outside the component so that the glyphs are
 * created once and not in each render.
 */
const selectionActions: readonly {
  type: SelectionActionType;
  glyph: Glyph;
  label: PlainMessageKey;
}[] = [
  {
    type: 'rewrite',
    glyph: createGlyph(WandSparkles),
    label: 'compose_editor_selection_action_rewrite',
  },
  {
    type: 'make-longer',
    glyph: createGlyph(ListPlus),
    label: 'compose_editor_selection_action_make_longer',
  },
  {
    type: 'make-shorter',
    glyph: createGlyph(ListCollapse),
    label: 'compose_editor_selection_action_make_shorter',
  },
  {
    type: 'prompt',
    glyph: createGlyph(MessageSquareQuote),
    label: 'compose_editor_selection_action_prompt',
  },
];

function SelectionActions({ onAction }: { onAction: (type: SelectionActionType) => void }) {
  const { t } = useTranslation();
  return (
    <>
      {selectionActions.map(({ type, glyph, label }) => (
        <Fragment key={type}>
          {type === 'prompt' && <span className={styles.separator} />}
          <ToolbarButton isQuick glyph={glyph} label={t(label)} onClick={() => onAction(type)} />
        </Fragment>
      ))}
      <span className={styles.separator} />
    </>
  );
}
