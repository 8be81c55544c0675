/*
 * Holds the tools that float over a preview while the toolbar is hidden, and the button that hides
 * or shows it. Whether the tools are hidden is one value in the viewer's store, which these
 * buttons write and the frame around the preview reads to choose what floats. Both floating groups
 * sit in a wrapper that fades when the user has been idle and returns on interaction or focus.
 */
import { Eye, EyeOff } from 'lucide-react';
import type { ReactNode } from 'react';
import { useIntl } from 'react-intl';
import { Button } from '#ui/design/button/button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { PreviewActionContext } from '../logging/action-context.ts';
import { ViewerUserAction } from '../logging/user-actions.ts';
import { useCurrentFile } from '../state/current-file.ts';
import { useFileViewerContext } from '../state/file-viewer-context.ts';
import { PreviewType } from '../state/preview-type.ts';
import { useSetViewerValue, useViewerValue } from '../state/viewer-store.ts';
import * as styles from './floating-tools.css.ts';
import { FullscreenButton } from './fullscreen-button.tsx';
import { SlideshowControls } from './slideshow-controls.tsx';
import { areToolsHiddenAtom } from './tools-state.ts';
import { controlsFadeAfterMs, useUserInteractionTimeout } from './use-user-interaction.ts';

/**
 * Made once for the module: a glyph created while rendering would be a new component type each
 * time and would mount again.
 */
const ShowGlyph = createGlyph(Eye);
const HideGlyph = createGlyph(EyeOff);

/** All that is left of the tools in full screen. */
export function FullscreenRightSection() {
  const { previewType } = useCurrentFile().preview;
  // Video and audio get no full screen button in this group.
  const isRecording = previewType === PreviewType.Video || previewType === PreviewType.Audio;
  return (
    <FadingTools>
      <SlideshowControls previewType={previewType} />
      <HideToolbarButton />
      {!isRecording && <FullscreenButton variant="borderless" />}
    </FadingTools>
  );
}

/** Brings hidden tools back where the preview doesn't fill the screen. */
export function ShowToolsButton() {
  const intl = useIntl();
  // Changes the viewer's state alone. Unlike the toggle below, this button neither logs an action
  // nor tells the host.
  const setHidden = useSetViewerValue(areToolsHiddenAtom);
  return (
    <FadingTools>
      <Button
        variant="opacity"
        withIconStart={<UIIcon src={ShowGlyph} />}
        onClick={() => setHidden(false)}
      >
        {intl.formatMessage({ id: 'vQPZmq', defaultMessage: 'Show tools' })}
      </Button>
    </FadingTools>
  );
}

/** The host remembers the choice. */
export function HideToolbarButton() {
  const intl = useIntl();
  const { logUserAction, optionalIOClients } = useFileViewerContext();
  // Both the label and the icon follow this value, so the same button serves in the toolbar and
  // among the floating tools.
  const isHidden = useViewerValue(areToolsHiddenAtom);
  const setHidden = useSetViewerValue(areToolsHiddenAtom);
  return (
    <Button
      variant="opacity"
      withIconStart={<UIIcon src={isHidden ? ShowGlyph : HideGlyph} />}
      onClick={() => {
        // Named after what the click brings about: while the tools are hidden, a click logs
        // ShowTools.
        const action = isHidden ? ViewerUserAction.ShowTools : ViewerUserAction.HideTools;
        logUserAction(action, PreviewActionContext.PreviewToolbar);
        setHidden(!isHidden);
        // isHidden is still the value of this render, although setHidden has just run, so the
        // store and the host get the same new value. A host without a preferences client is passed
        // over.
        optionalIOClients.preferencesClient?.ui?.setHiddenState({ isHidden: !isHidden });
      }}
    >
      {isHidden
        ? intl.formatMessage({ id: 'qJIBhE', defaultMessage: 'Show toolbar' })
        : intl.formatMessage({ id: 'Pwe/D+', defaultMessage: 'Hide toolbar' })}
    </Button>
  );
}

/** The tools keep their place and can be reached by keyboard, which brings them back. */
function FadingTools({ children }: { children: ReactNode }) {
  // In React focus and blur events bubble, so these handlers on the wrapper hear of the focus of
  // each button inside. Tabbing to a faded button thus makes the whole group visible.
  const { isUserInteractingWithElement, handleFocus, handleBlur } =
    useUserInteractionTimeout(controlsFadeAfterMs);
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: what is in it takes the keyboard
    <div
      className={joinClasses(styles.tools, !isUserInteractingWithElement && styles.faded)}
      onFocus={handleFocus}
      onBlur={handleBlur}
    >
      {children}
    </div>
  );
}
