import { type MouseEventHandler, type ReactNode, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { crashReporterClient, hasCrashReporterClient } from '#runtime/errors/crash-reporter.ts';
import { customColorIndex, stackLogoUrl } from '#stack-model/stack.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { StackSign, type StackSignProps } from '#ui/design/stack-sign/stack-sign.tsx';
import { useTheme } from '#ui/design/theme/use-theme.ts';
import { Tooltip, type TooltipProps } from '#ui/design/tooltip/tooltip.tsx';
import * as stackIcons from '#ui/icons/stack-icons.ts';
import { customColorTheme } from './stack-color-theme.ts';

export interface StackIconProps extends Omit<StackSignProps, 'color' | 'imageUrl' | 'onClick'> {
  colorIndex?: number | undefined;
  customColor?: string | undefined;
  /** An emoji, the name of an icon ("tvm.…"), or "emoji_cleared". */
  emoji?: string | undefined;
  /** Address of a picture that stands in place of the emoji. */
  iconUrl?: string | undefined;
  icon?: ReactNode;
  /** Makes the icon a button. */
  onClick?: MouseEventHandler<HTMLElement> | undefined;
  /** The tooltip of the button. Its title is the button's name. */
  tooltipProps?: { title: string } & Pick<TooltipProps, 'placement'>;
}

/** What a stack has for an emoji when the user wants none. */
export const clearedEmoji = 'emoji_cleared';

/** The sign of a stack, on a tile of its colour. */
export function StackIcon({
  colorIndex = 0,
  customColor,
  emoji,
  iconUrl,
  icon,
  size = 40,
  onClick,
  tooltipProps = { title: '' },
  style,
  ...others
}: StackIconProps) {
  const { mode } = useTheme();
  const [failedUrl, setFailedUrl] = useState<string>();
  const imageUrl = !icon && iconUrl !== failedUrl ? iconUrl : undefined;
  const custom = colorIndex === customColorIndex && customColorTheme(customColor).primary.colors;
  const customStyle = custom && {
    backgroundColor: custom['Primary Surface']?.[mode],
    color: custom['Text Base']?.[mode],
  };
  const sign = (
    <StackSign
      {...others}
      size={size}
      color={colorIndex}
      imageUrl={imageUrl}
      style={{ ...customStyle, ...style }}
      // Failures of images don't bubble, but they can be caught on their way down.
      onErrorCapture={() => {
        if (!imageUrl) return;
        setFailedUrl(imageUrl);
        tellMakers('[StackBlob] failed to load icon from url', { iconUrl: imageUrl });
      }}
    >
      {icon ?? <Sign emoji={emoji} size={size} />}
    </StackSign>
  );
  if (!onClick) return sign;
  return (
    <Tooltip openHoverDelay={200} {...tooltipProps}>
      <StylelessButton onClick={onClick} aria-label={tooltipProps.title}>
        {sign}
      </StylelessButton>
    </Tooltip>
  );
}
StackIcon.displayName = 'StackIcon';

/** The icon of a stack where other things have colours of their own: on white. */
export function StackIconFor({
  stack,
  ...others
}: Omit<StackIconProps, 'emoji' | 'iconUrl'> & { stack: Stack }) {
  const emoji = stack.stack_data?.emoji ?? clearedEmoji;
  return <WhiteStackIcon {...others} emoji={emoji} iconUrl={stackLogoUrl(stack)} />;
}

export function WhiteStackIcon(props: StackIconProps) {
  return <StackIcon colorIndex={customColorIndex} customColor="#ffffff" {...props} />;
}

function Sign({ emoji, size }: { emoji: string | undefined; size: number }) {
  if (emoji && emoji !== clearedEmoji && !emoji.startsWith(iconPrefix)) return emoji;
  const pixels = Math.round(size * 0.6);
  return <UIIcon src={glyphOf(emoji)} width={pixels} height={pixels} />;
}

const iconPrefix = 'tvm.';

/** Icons that stacks can have, by the names that are stored. */
export const stackIconGlyphs: ReadonlyMap<string, Glyph> = new Map(
  Object.entries(stackIcons).map(([name, glyph]) => [`${iconPrefix}${name}`, glyph]),
);

function glyphOf(name: string | undefined): Glyph {
  const glyph = name && stackIconGlyphs.get(name);
  if (glyph) return glyph;
  if (name?.startsWith(iconPrefix)) tellMakers(`[StackIcon] invalid tvm icon: ${name}`);
  return stackIcons.StacksFill;
}

/** Stacks are drawn again and again: once is enough. */
const told = new Set<string>();

function tellMakers(message: string, extra?: Readonly<Record<string, unknown>>): void {
  const key = `${message} ${JSON.stringify(extra)}`;
  if (told.has(key) || !hasCrashReporterClient()) return;
  told.add(key);
  crashReporterClient.captureMessage(message, 'error', extra && { extra });
}
