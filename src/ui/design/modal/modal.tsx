import {
  type ComponentPropsWithoutRef,
  type CSSProperties,
  type MouseEvent,
  type ReactNode,
  useEffect,
  useId,
  useRef,
} from 'react';
import { IconButton, type IconButtonProps } from '../button/icon-button.tsx';
import { holdDoubleClick } from '../element/hold-double-click.ts';
import { joinClasses } from '../element/join-classes.ts';
import { Close } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Layer, modalElevation } from '../layout/layer.tsx';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './modal.css.ts';
import {
  ModalBody,
  ModalContent,
  ModalFooter,
  ModalFullBleed,
  ModalHeader,
  ModalTitle,
  ModalTitleContext,
} from './modal-parts.tsx';
import { isTopmostModal, setAppElement } from './open-modals.ts';
import { keepTabInside, useModalFocus } from './use-modal-focus.ts';

export interface ModalProps extends Omit<ComponentPropsWithoutRef<'div'>, 'children'> {
  open: boolean;
  /** The dialog asks to be closed. It never closes by itself. */
  onRequestClose?: (() => void) | undefined;
  /** In the middle of the window instead of its upper part. */
  isCentered?: boolean;
  /** The label of a close button, which is there when this is given. */
  withCloseButton?: string | undefined;
  closeButtonProps?: IconButtonProps;
  /** 400 or 560 pixels, or as many as given. */
  width?: 'small' | 'standard' | number;
  /** Whether a click beside the dialog asks to close it. */
  shouldCloseOnOverlayClick?: boolean;
  /** Whether the dialog takes the keyboard when it opens. */
  shouldFocusAfterRender?: boolean;
  onAfterOpen?: (event: { overlayEl: HTMLElement }) => void;
  onAfterClose?: () => void;
  fullScreen?: boolean;
  /** "grid" lets the caller's classes place the dialog in the overlay. */
  positioningStrategy?: 'flex' | 'grid';
  overlayClassName?: string;
  overlayStyles?: CSSProperties;
  children?: ReactNode;
}

/** A dialog that has to be answered before the page can be used again. */
export function Modal({ open, ...others }: ModalProps) {
  return open ? <OpenModal {...others} /> : null;
}
Modal.displayName = 'Modal';
Modal.setAppElement = setAppElement;
Modal.Header = ModalHeader;
Modal.Title = ModalTitle;
Modal.Body = ModalBody;
Modal.Footer = ModalFooter;
Modal.Content = ModalContent;
Modal.FullBleed = ModalFullBleed;

/** Pixels. */
const widths = { small: 400, standard: 560 };

function OpenModal({
  onRequestClose,
  isCentered = false,
  withCloseButton,
  closeButtonProps,
  width = 'standard',
  shouldCloseOnOverlayClick = true,
  shouldFocusAfterRender = true,
  onAfterOpen,
  onAfterClose,
  fullScreen = false,
  positioningStrategy = 'flex',
  className,
  overlayClassName,
  overlayStyles,
  style,
  children,
  ...others
}: Omit<ModalProps, 'open'>) {
  const overlayRef = useRef<HTMLDivElement>(null);
  const dialogRef = useRef<HTMLDivElement>(null);
  const titleId = useId();
  const latest = useRef({ onRequestClose, onAfterClose });
  useEffect(() => {
    latest.current = { onRequestClose, onAfterClose };
  });

  useModalFocus({
    overlayRef,
    dialogRef,
    shouldFocus: shouldFocusAfterRender,
    onOpened: (overlayEl) => onAfterOpen?.({ overlayEl }),
    onClosed: () => latest.current.onAfterClose?.(),
  });

  useEffect(() => {
    holdDoubleClick();
    return holdDoubleClick;
  }, []);

  // On the document, as the focus may be nowhere.
  useEffect(() => {
    function closeByKey(event: KeyboardEvent) {
      if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing) return;
      if (!isTopmostModal(overlayRef.current)) return;
      // The dialog below closes with the next press.
      event.preventDefault();
      latest.current.onRequestClose?.();
    }
    document.addEventListener('keydown', closeByKey);
    return () => document.removeEventListener('keydown', closeByKey);
  }, []);

  // A text that is marked from the inside out ends on the overlay, and is no click on it.
  const isPressOnOverlay = useRef(false);
  function closeByClick(event: MouseEvent) {
    const isOnOverlay = event.target === event.currentTarget && isPressOnOverlay.current;
    if (isOnOverlay && shouldCloseOnOverlayClick) onRequestClose?.();
  }

  return (
    <Layer _elevateByZ={modalElevation}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the Escape key does the same */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
      <div
        ref={overlayRef}
        className={joinClasses(
          'tvm-Modal-overlay',
          styles.overlay({ positioning: positioningStrategy, isCentered, fullScreen }),
          overlayClassName,
        )}
        style={overlayStyles}
        onMouseDown={(event) => {
          isPressOnOverlay.current = event.target === event.currentTarget;
        }}
        onClick={closeByClick}
      >
        <div
          role="dialog"
          aria-modal="true"
          aria-labelledby={titleId}
          {...others}
          ref={dialogRef}
          tabIndex={-1}
          data-has-close-button={withCloseButton ? true : undefined}
          className={joinClasses('tvm-Modal', styles.dialog({ fullScreen }), className)}
          style={{
            ...style,
            ...inlineVars({
              [styles.width]: `${typeof width === 'number' ? width : widths[width]}px`,
            }),
          }}
          onKeyDown={(event) => {
            others.onKeyDown?.(event);
            keepTabInside(dialogRef.current, event);
          }}
        >
          <ModalTitleContext value={titleId}>{children}</ModalTitleContext>
          {withCloseButton && (
            <IconButton
              variant="borderless"
              size="small"
              aria-label={withCloseButton}
              onClick={onRequestClose}
              {...closeButtonProps}
              className={joinClasses(
                'tvm-Modal-close',
                styles.closeButton,
                closeButtonProps?.className,
              )}
            >
              <UIIcon src={Close} />
            </IconButton>
          )}
        </div>
      </div>
    </Layer>
  );
}
