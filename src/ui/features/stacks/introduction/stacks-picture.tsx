import { joinClasses } from '#ui/design/element/join-classes.ts';
import { SourceIcon } from '#ui/design/source-icon/source-icon.tsx';
import { stackColors } from '#ui/design/stack-sign/stack-colors.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import {
  ConfluenceLogo,
  FigmaLogo,
  GoogleDriveLogo,
} from '#ui/icons/connector-logos/mark-logos.ts';
import { FilePdfLarge, FilePresentationLarge } from '#ui/icons/file-types/file-type-icons.ts';
import * as styles from './stacks-picture.css.ts';

/** Degrees, pixels from the middle, the number of the colour and the sign; the last one lies on top. */
const sheets = [
  [-9, -64, 8, ''],
  [8, 64, 2, ''],
  [0, 0, 3, '🌊'],
] as const;

/** What may lie in a stack, and how much of a line its name takes. */
const links = [
  [FigmaLogo, '64%'],
  [FilePresentationLarge, '82%'],
  [GoogleDriveLogo, '48%'],
  [FilePdfLarge, '72%'],
  [ConfluenceLogo, '56%'],
] as const;

/** Three stacks, the first of them with links to many apps. */
export function StacksPicture({ className }: { className?: string }) {
  return (
    <div aria-hidden="true" className={joinClasses(styles.picture, className)}>
      {sheets.map(([angle, offset, color, sign]) => {
        const { bright, dark } = stackColors(color);
        return (
          <div
            key={angle}
            className={styles.sheet}
            style={inlineVars({
              [styles.angle]: `${angle}deg`,
              [styles.offset]: `${offset}px`,
              [styles.color]: `light-dark(${bright.tile}, ${dark.tile})`,
            })}
          >
            {sign && (
              <>
                <span className={styles.sign}>{sign}</span>
                {links.map(([Icon, width]) => (
                  <span key={width} className={styles.link}>
                    <SourceIcon size={16}>
                      <Icon />
                    </SourceIcon>
                    <span className={styles.name} style={{ width }} />
                  </span>
                ))}
              </>
            )}
          </div>
        );
      })}
    </div>
  );
}
