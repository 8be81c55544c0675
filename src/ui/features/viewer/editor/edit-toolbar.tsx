/*
 * Draws the editor's row of tools and turns clicks into changes of the edit history. A tool never
 * edits the state itself: it hands a function from history to history to changeHistory, and the
 * action is logged after that. Trim and crop are different, as they only move the keyboard focus
 * to the handles that do the work. Sounds get no tools for the picture. Cancel and the save menu
 * use what the workspace passes down.
 */
import {
  CaretsToAxisDashedHorizontal,
  CaretsToAxisDashedVertical,
  Crop,
  RotateCcwSquare,
  RotateCwSquare,
  Scissors,
} from 'lucide-react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Redo, Undo } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ToolbarIcon } from '../controls/toolbar-icon.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction as Action } from '../logging/user-actions.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { isCompactBreakpoint, useViewerBreakpoint } from '../state/use-viewer-breakpoint.ts';
import {
  changeEdit,
  type EditHistory,
  flipEdit,
  redoEdit,
  rotateBy,
  undoEdit,
} from './edit-history.ts';
import * as styles from './editor.css.ts';
import type { WorkspaceProps } from './editor-workspace.tsx';
import { SaveMenu } from './save/save-menu.tsx';
import { shortcutParts } from './shortcut-parts.tsx';

const TrimGlyph = createGlyph(Scissors);
const CropGlyph = createGlyph(Crop);
const RotateLeft = createGlyph(RotateCcwSquare);
const RotateRight = createGlyph(RotateCwSquare);
// The pictures are named after the line at which they mirror.
const FlipAcross = createGlyph(CaretsToAxisDashedVertical);
const FlipUpsideDown = createGlyph(CaretsToAxisDashedHorizontal);

/**
 * Takes all that the workspace has, because the save menu at the end of the row needs the same
 * props.
 */
interface EditToolbarProps extends WorkspaceProps {
  /** Gives the keyboard to what trims or crops. Both are always there. */
  focusTool: (tool: 'trim' | 'crop') => void;
}

export function EditToolbar({ focusTool, ...props }: EditToolbarProps) {
  const { source, history, changeHistory, onLeave } = props;
  const intl = useIntl();
  const { logUserAction } = useFileViewerContext();
  const text = (id: string, defaultMessage: string) => intl.formatMessage({ id, defaultMessage });
  // The surface and the file type both follow from the source, so the same action can be told
  // apart for sounds and films.
  const log = (action: Action) =>
    logUserAction(action, PreviewActionContext.EditToolbar, {
      actionSurface: source.isAudio ? 'audio_edit' : 'video_edit',
      fileType: source.isAudio ? PreviewType.Audio : PreviewType.Video,
    });
  // Builds a click handler; nothing runs until the click. As `next` is a function, it is applied
  // to the latest history at that moment and not to the one this render was drawn with. Two quick
  // clicks on rotate right therefore give 180 degrees, even if no redraw came between them.
  const change = (action: Action, next: (history: EditHistory) => EditHistory) => () => {
    changeHistory(next);
    log(action);
  };
  // Leaves the history alone, so that choosing a tool adds no step to undo.
  const focus = (action: Action, tool: 'trim' | 'crop') => () => {
    focusTool(tool);
    log(action);
  };
  // Takes the direction first and the history later, in the same shape as rotateBy, so that both
  // fit the `next` of change. It goes through changeEdit, which records the undo step and drops
  // what could be redone.
  const flip = (direction: 'horizontal' | 'vertical') => (last: EditHistory) =>
    changeEdit(last, (state) => flipEdit(state, direction));
  return (
    <div role="toolbar" aria-label={text('edit_toolbar', 'Edit')} className={styles.tools}>
      <NamedTool
        label={text('edit_trim', 'Trim')}
        icon={TrimGlyph}
        onClick={focus(Action.Trim, 'trim')}
      />
      {!source.isAudio && (
        <>
          <NamedTool
            label={text('edit_crop', 'Crop')}
            icon={CropGlyph}
            onClick={focus(Action.Crop, 'crop')}
          />
          <span className={styles.divider} />
          <ToolbarIcon
            label={text('rotate_left', 'Rotate left')}
            icon={RotateLeft}
            onClick={change(Action.RotateLeft, rotateBy(false))}
          />
          <ToolbarIcon
            label={text('rotate_right', 'Rotate right')}
            icon={RotateRight}
            onClick={change(Action.RotateRight, rotateBy(true))}
          />
          <ToolbarIcon
            label={text('BMDf8I', 'Flip horizontally')}
            icon={FlipAcross}
            onClick={change(Action.FlipHorizontal, flip('horizontal'))}
          />
          <ToolbarIcon
            label={text('FrFlZp', 'Flip vertically')}
            icon={FlipUpsideDown}
            onClick={change(Action.FlipVertical, flip('vertical'))}
          />
        </>
      )}
      <span className={styles.divider} />
      <HistoryButtons history={history} change={change} />
      <span className={styles.space} />
      <Button variant="borderless" onClick={onLeave}>
        {text('EC7glm', 'Cancel')}
      </Button>
      <SaveMenu {...props} />
    </div>
  );
}

/**
 * These names are also those of ToolbarIcon, which lets the compact form pass the props on as they
 * are.
 */
interface NamedToolProps {
  label: string;
  icon: Glyph;
  onClick: () => void;
}

/** With its name, where there is room. */
function NamedTool(props: NamedToolProps) {
  // The hook has to run before the early return, so that the order of hooks is the same at each
  // width.
  const isCompact = isCompactBreakpoint(useViewerBreakpoint());
  if (isCompact) return <ToolbarIcon {...props} />;
  const { label, icon, onClick } = props;
  return (
    <Button
      variant="borderless"
      iconSize={18}
      withIconStart={<UIIcon src={icon} />}
      onClick={onClick}
    >
      {label}
    </Button>
  );
}

interface HistoryButtonsProps {
  history: EditHistory;
  /**
   * The toolbar's own handler builder, so that undo and redo are logged with the same fields as
   * the other tools.
   */
  change: (action: Action, next: (history: EditHistory) => EditHistory) => () => void;
}

/**
 * Undo and redo move states between the two lists and don't pass through changeEdit, so they are
 * no steps of their own. After two turns and one undo, one state waits on each side and both
 * buttons work. A button is disabled when its list is empty.
 */
function HistoryButtons({ history, change }: HistoryButtonsProps) {
  const intl = useIntl();
  // Only the hints depend on this. Redo differs by more than the modifier: Cmd+Shift+Z on a Mac,
  // Ctrl+Y elsewhere. That is why each platform has whole messages of its own, in which
  // shortcutParts fills the span.
  const isMac = navigator.platform.startsWith('Mac');
  const undoHint = isMac
    ? { id: 'jxFvAv', defaultMessage: 'Undo <span>(Cmd+Z)</span>' }
    : { id: 't/M1tq', defaultMessage: 'Undo <span>(Ctrl+Z)</span>' };
  const redoHint = isMac
    ? { id: '6Zq2Zb', defaultMessage: 'Redo <span>(Cmd+Shift+Z)</span>' }
    : { id: 'WZ84Gg', defaultMessage: 'Redo <span>(Ctrl+Y)</span>' };
  return (
    <>
      <ToolbarIcon
        label={intl.formatMessage({ id: 'fascrS', defaultMessage: 'Undo' })}
        hint={intl.formatMessage(undoHint, shortcutParts)}
        icon={Undo}
        disabled={history.undoStates.length === 0}
        onClick={change(Action.EditVideoUndo, undoEdit)}
      />
      <ToolbarIcon
        label={intl.formatMessage({ id: 'cKqMnZ', defaultMessage: 'Redo' })}
        hint={intl.formatMessage(redoHint, shortcutParts)}
        icon={Redo}
        disabled={history.redoStates.length === 0}
        onClick={change(Action.EditVideoRedo, redoEdit)}
      />
    </>
  );
}
