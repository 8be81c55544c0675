import { type ComponentPropsWithRef, type ComponentType, type ReactNode, useState } from 'react';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from './preview.css.ts';

/** What a host puts above a preview. It can put itself away. */
export type PreviewHeader = ComponentType<{ onHide: () => void }>;

export interface ContentHeaderProps extends ComponentPropsWithRef<'div'> {
  header?: PreviewHeader | undefined;
}

/** A preview in the middle of its room, below what the host has to say. */
export function ContentHeader({ header, className, children, ...others }: ContentHeaderProps) {
  return (
    <div {...others} className={joinClasses(styles.column, className)}>
      <Header header={header} />
      {children}
    </div>
  );
}

/** Once it's hidden, it stays so until the preview is opened anew. */
function Header({ header: HostHeader }: Pick<ContentHeaderProps, 'header'>) {
  const [isHidden, setIsHidden] = useState(false);
  return HostHeader && !isHidden ? <HostHeader onHide={() => setIsHidden(true)} /> : null;
}

export interface BrandingBackgroundWrapperProps {
  brandingBackground?: ComponentType<{ children: ReactNode }> | undefined;
  isEditing: boolean;
  children: ReactNode;
}

export function BrandingBackgroundWrapper({
  brandingBackground: Background,
  isEditing,
  children,
}: BrandingBackgroundWrapperProps) {
  return Background && !isEditing ? <Background>{children}</Background> : children;
}

export interface BrandingLogoAndSocialsWrapperProps {
  brandingLogoAndSocials?: ComponentType | undefined;
  isEditing: boolean;
}

export function BrandingLogoAndSocialsWrapper({
  brandingLogoAndSocials: Branding,
  isEditing,
}: BrandingLogoAndSocialsWrapperProps) {
  return Branding && !isEditing ? <Branding /> : null;
}
