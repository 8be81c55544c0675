/*
 * Makes the small and the large icon of a kind of file from the same shapes. `createFileTypeIcons`
 * builds one glyph, and `createIcon` wraps it twice with a size and a name. The glyph asks the
 * theme for the mode on each render and picks the fill of each shape by it. These functions create
 * components, so they are meant to run as modules load: called during a render, they would make a
 * new type each time and React would mount the icon afresh.
 */
import type { ReactNode, SVGProps } from 'react';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon, type UIIconProps } from '#ui/design/icons/ui-icon.tsx';
import type { ThemeMode } from '#ui/design/theme/theme-definitions.ts';
import { useTheme } from '#ui/design/theme/use-theme.ts';

/** One path of a glyph, with its fill in each mode. */
export type FileTypeShape = { path: string } & Record<ThemeMode, string>;

/**
 * Partial, because `createIcon` fills in `src` and `size` itself.
 */
export type FileTypeIconProps = Partial<UIIconProps>;
type FileTypeIcon = (props: FileTypeIconProps) => ReactNode;

/** The icon of a kind of file at 16 and at 32 pixels. */
export function createFileTypeIcons(
  kind: string,
  ...shapes: FileTypeShape[]
): readonly [Small: FileTypeIcon, Large: FileTypeIcon] {
  const glyph = createThemedGlyph(kind, shapes);
  return [
    createIcon(`File${kind}Small`, glyph, 'small'),
    createIcon(`File${kind}Large`, glyph, 'large'),
  ];
}

function createIcon(name: string, Image: Glyph, size: 'small' | 'large'): FileTypeIcon {
  function Icon(props: FileTypeIconProps) {
    // The caller's properties come last and win: `<FileTextSmall size="large" />` is large but
    // keeps its test id. A property passed as `undefined` also replaces the default.
    return <UIIcon src={Image} size={size} data-testid={name} {...props} />;
  }
  Icon.displayName = name;
  return Icon;
}

function createThemedGlyph(kind: string, shapes: readonly FileTypeShape[]): Glyph {
  // biome-ignore lint/correctness/noComponentHookFactories: called once for each kind, as modules load
  function ThemedGlyph(props: SVGProps<SVGSVGElement>) {
    // The mode is the key of the fill in `shape[mode]`. `FileTypeShape` demands a fill for every
    // `ThemeMode`, so a new mode fails to compile until each shape has one.
    const { mode } = useTheme();
    return (
      <svg
        xmlns="http://www.w3.org/2000/svg"
        width={24}
        height={24}
        fill="none"
        viewBox="0 0 24 24"
        role="presentation"
        {...props}
      >
        {shapes.map((shape) => (
          <path
            key={shape.path}
            d={shape.path}
            fill={shape[mode]}
            fillRule="evenodd"
            clipRule="evenodd"
          />
        ))}
      </svg>
    );
  }
  ThemedGlyph.displayName = `File${kind}Glyph`;
  return ThemedGlyph;
}
