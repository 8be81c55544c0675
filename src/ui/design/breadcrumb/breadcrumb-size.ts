export type BreadcrumbSize = 'small' | 'medium' | 'large';
export type BreadcrumbTypography = 'text' | 'title';

/** Pixels: the icon between two links, and its margin on either side. */
export const dividers: Record<BreadcrumbSize, { icon: number; margin: number }> = {
  small: { icon: 20, margin: 2 },
  medium: { icon: 20, margin: 4 },
  large: { icon: 24, margin: 6 },
};

export interface BreadcrumbLook {
  size: BreadcrumbSize;
  typography: BreadcrumbTypography;
}

/** Without a typography the sizes are those of a path above a page: small text, else titles. */
export function breadcrumbLook(
  size: BreadcrumbSize | 'standard',
  typography: BreadcrumbTypography | undefined,
): BreadcrumbLook {
  const normalized = size === 'standard' ? 'medium' : size;
  if (typography) return { size: normalized, typography };
  return {
    size: normalized === 'medium' ? 'small' : normalized,
    typography: normalized === 'small' ? 'text' : 'title',
  };
}

export function dividerWidth(size: BreadcrumbSize): number {
  const { icon, margin } = dividers[size];
  return icon + 2 * margin;
}

/** Pixels of the button that opens the hidden links. */
export function overflowButtonWidth(typography: BreadcrumbTypography): number {
  return typography === 'title' ? 32 : 24;
}
