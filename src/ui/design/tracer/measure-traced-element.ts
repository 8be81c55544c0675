export interface TracedElement {
  /** Pixels inside the border. */
  width: number;
  height: number;
  background: string;
  /** Radii of the corners inside the border. */
  innerRadius: string;
}

/** What a tracer has to know of the element around it; null when it can't be drawn there. */
export function measureTracedElement(element: HTMLElement): TracedElement | null {
  const style = getComputedStyle(element);
  // The tracer lies between the background and the content, and covers its own middle by the background.
  if (style.position === 'static' || !hasStackingContext(style) || !hasBackground(style)) {
    return null;
  }
  return {
    width: element.clientWidth,
    height: element.clientHeight,
    background: style.backgroundColor,
    innerRadius: reduceRadii(style.borderRadius, Number.parseFloat(style.borderTopWidth) || 0),
  };
}

function hasStackingContext(style: CSSStyleDeclaration): boolean {
  return (
    style.isolation === 'isolate' ||
    style.zIndex !== 'auto' ||
    Number(style.opacity) < 1 ||
    style.transform !== 'none' ||
    style.filter !== 'none'
  );
}

function hasBackground({ backgroundColor }: CSSStyleDeclaration): boolean {
  return !['', 'rgba(0, 0, 0, 0)', 'transparent', 'inherit', 'initial'].includes(backgroundColor);
}

/** "12px 12px 0px 0px" and a border of 1 pixel give "11px 11px 0px 0px". */
function reduceRadii(radii: string, borderWidth: number): string {
  return radii.replace(
    /([\d.]+)px/g,
    (_, radius: string) => `${Math.max(Number(radius) - borderWidth, 0)}px`,
  );
}
