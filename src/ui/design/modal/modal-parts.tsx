import { type ComponentPropsWithRef, createContext, useContext } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Title, type TitleProps } from '../text/title.tsx';
import * as styles from './modal.css.ts';

/** The id by which a dialog takes its name from its title. */
export const ModalTitleContext = createContext<string | undefined>(undefined);

type BlockProps = ComponentPropsWithRef<'div'>;

export interface ModalHeaderProps extends BlockProps {
  /** Room below, to suit the size of the title. */
  hasBottomSpacing?: 'title-standard' | 'title-small';
}

/** The top row, with the title. */
export function ModalHeader({ hasBottomSpacing, className, ...others }: ModalHeaderProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Modal-header', styles.header({ hasBottomSpacing }), className)}
    />
  );
}
ModalHeader.displayName = 'Modal.Header';

/** The heading, which names the dialog. */
export function ModalTitle(props: TitleProps) {
  const id = useContext(ModalTitleContext);
  return (
    <Title
      id={id}
      weightVariant="emphasized"
      {...props}
      className={joinClasses('tvm-Modal-title', props.className)}
    />
  );
}
ModalTitle.displayName = 'Modal.Title';

export interface ModalBodyProps extends BlockProps {
  /** Room above and below. */
  hasVerticalSpacing?: boolean;
}

/** The content. It scrolls where the window is too low. */
export function ModalBody({ hasVerticalSpacing = true, className, ...others }: ModalBodyProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Modal-body', styles.body({ hasVerticalSpacing }), className)}
    />
  );
}
ModalBody.displayName = 'Modal.Body';

export interface ModalFooterProps extends BlockProps {
  /** Leaves the layout of the buttons to the caller. */
  preferComposition?: boolean;
  hasTopBorder?: boolean;
}

/** The bottom row, with the buttons. */
export function ModalFooter({
  preferComposition = false,
  hasTopBorder = false,
  className,
  ...others
}: ModalFooterProps) {
  return (
    <div
      {...others}
      className={joinClasses(
        'tvm-Modal-footer',
        styles.footer({ preferComposition, hasTopBorder }),
        className,
      )}
    />
  );
}
ModalFooter.displayName = 'Modal.Footer';

/** A free layout in place of header, body and footer. */
export function ModalContent({ className, ...others }: BlockProps) {
  return (
    <div {...others} className={joinClasses('tvm-Modal-content', styles.content, className)} />
  );
}
ModalContent.displayName = 'Modal.Content';

/** Content of the body that spans the whole width of the dialog. */
export function ModalFullBleed({ className, ...others }: BlockProps) {
  return (
    <div {...others} className={joinClasses('tvm-Modal-full-bleed', styles.fullBleed, className)} />
  );
}
ModalFullBleed.displayName = 'Modal.FullBleed';
