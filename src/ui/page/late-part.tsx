import { type ComponentType, createElement, type ReactNode, useEffect, useState } from 'react';

type Load<Props> = () => Promise<ComponentType<Props>>;
type Draw<Props> = (props: Props) => ReactNode;

/**
 * A part whose code comes when it is first drawn: for dialogs, and whatever else most visits don't
 * show. Until then its placeholder stands there, or nothing.
 */
export function latePart<Props extends object>(
  load: Load<Props>,
  placeholder: Draw<Props> = () => null,
): Draw<Props> {
  const part: PartToCome<Props> = { load, placeholder };
  return (props) => createElement(LatePart<Props>, { part, props });
}

interface PartToCome<Props> {
  load: Load<Props>;
  placeholder: Draw<Props>;
  loaded?: ComponentType<Props>;
}

/** Without `lazy`: React would hold the part back for about 300 ms after its placeholder. */
function LatePart<Props extends object>({
  part,
  props,
}: {
  part: PartToCome<Props>;
  props: Props;
}) {
  const [Part, setPart] = useState(() => part.loaded);
  useEffect(() => {
    if (part.loaded) return;
    const show = (loaded: ComponentType<Props>) => {
      part.loaded = loaded;
      setPart(() => loaded);
    };
    // The next boundary says so.
    const fail = (error: unknown) =>
      setPart(() => {
        throw error;
      });
    part.load().then(show, fail);
  }, [part]);
  return createElement(Part ?? part.placeholder, props);
}
