import { createContext, type ReactNode, useContext, useId, useMemo } from 'react';

export interface AvatarShape {
  /** Plain circles. */
  hasLegacyRounding: boolean;
  /** The shape that somebody further up has drawn for all avatars inside. */
  clipPathUrl?: string | undefined;
}

export const AvatarShapeContext = createContext<AvatarShape>({ hasLegacyRounding: false });

/**
 * The reference to the shape of avatars, and its definition, which the caller draws. Nothing to
 * draw where the shape is there already.
 */
export function useAvatarShape() {
  const { hasLegacyRounding, clipPathUrl } = useContext(AvatarShapeContext);
  const id = `tvm-avatar-shape-${useId()}`;
  if (hasLegacyRounding) return { clipPathUrl: undefined, definition: null };
  if (clipPathUrl) return { clipPathUrl, definition: null };
  return { clipPathUrl: `url("#${id}")`, definition: <ShapeDefinition id={id} /> };
}

/** Defines the shape once for all avatars inside. */
export function SharedAvatarShape({ children }: { children: ReactNode }) {
  const { clipPathUrl, definition } = useAvatarShape();
  const shape = useMemo(
    () => ({ hasLegacyRounding: clipPathUrl === undefined, clipPathUrl }),
    [clipPathUrl],
  );
  return (
    <>
      <AvatarShapeContext value={shape}>{children}</AvatarShapeContext>
      {definition}
    </>
  );
}

/** A circle with slightly fuller sides. */
function ShapeDefinition({ id }: { id: string }) {
  return (
    <svg width="0" height="0" aria-hidden="true" focusable="false" style={{ position: 'absolute' }}>
      <clipPath id={id} clipPathUnits="objectBoundingBox">
        <path d="M.5 0C.8 0 1 .2 1 .5S.8 1 .5 1 0 .8 0 .5 .2 0 .5 0Z" />
      </clipPath>
    </svg>
  );
}
