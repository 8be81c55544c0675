/*
 * Toggles full screen from a toolbar icon whose look and label follow the shared full screen
 * state.
 */
import { useIntl } from 'react-intl';
import { Maximize, Minimize } from '#ui/design/icons/glyphs.ts';
import { useViewerValue } from '../state/viewer-store.ts';
import { ToolbarIcon, type ToolbarIconProps } from './toolbar-icon.tsx';
import { isFullScreenPreviewAtom, useToggleFullScreen } from './tools-state.ts';

export function FullscreenButton({ variant }: Pick<ToolbarIconProps, 'variant'>) {
  const intl = useIntl();
  // Read from the store rather than kept here, so each such button shows the same state.
  const isOn = useViewerValue(isFullScreenPreviewAtom);
  const toggle = useToggleFullScreen();
  // Says what a click will do, not what is now.
  const label = isOn
    ? intl.formatMessage({ id: 'VOB6G0', defaultMessage: 'Exit full screen' })
    : intl.formatMessage({ id: '2iLco8', defaultMessage: 'Full screen' });
  return (
    <ToolbarIcon
      label={label}
      icon={isOn ? Minimize : Maximize}
      variant={variant ?? 'transparent'}
      onClick={toggle}
    />
  );
}
