import { type ComponentType, createElement, type ReactNode, useEffect, useState } from 'react';

/** Gives nothing where the placeholder may stay: the next one that is drawn tries again. */
type Load<Props> = () => Promise<ComponentType<Props> | undefined>;
type Draw<Props> = (props: Props) => ReactNode;

/**
 * A part whose code comes when it is first drawn: for dialogs, and whatever else most visits don't
 * show. Until then its placeholder stands there, or nothing.
 */
export function latePart<Props extends object>(
  load: Load<Props>,
  placeholder: Draw<Props> = () => null,
): LatePart<Props> {
  const part: PartToCome<Props> = { load, placeholder };
  const draw: Draw<Props> = (props) => createElement(PartOrPlaceholder<Props>, { part, props });
  const prepare = async () => {
    // What fails here fails again where it's needed.
    await loadPart(part).catch(() => {});
  };
  return Object.assign(draw, { prepare });
}

export type LatePart<Props> = Draw<Props> & {
  /** For what will probably be wanted soon: it is then drawn without its placeholder. */
  prepare: () => Promise<void>;
};

interface PartToCome<Props> {
  load: Load<Props>;
  placeholder: Draw<Props>;
  loaded?: ComponentType<Props>;
}

/** Without `lazy`: React would hold the part back for about 300 ms after its placeholder. */
function PartOrPlaceholder<Props extends object>({
  part,
  props,
}: {
  part: PartToCome<Props>;
  props: Props;
}) {
  const [Part, setPart] = useState(() => part.loaded);
  useEffect(() => {
    if (Part) return;
    const show = (loaded: ComponentType<Props> | undefined) => setPart(() => loaded);
    // The next boundary says so.
    const fail = (error: unknown) =>
      setPart(() => {
        throw error;
      });
    loadPart(part).then(show, fail);
  }, [part, Part]);
  return createElement(Part ?? part.placeholder, props);
}

async function loadPart<Props>(part: PartToCome<Props>): Promise<ComponentType<Props> | undefined> {
  const loaded = part.loaded ?? (await part.load());
  if (loaded) part.loaded = loaded;
  return loaded;
}
