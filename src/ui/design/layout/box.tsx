import { type ComponentPropsWithRef, createElement, type JSX } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { type Atoms, atoms } from '../tokens/atoms.ts';
import { box } from './box.css.ts';

type Tag = keyof JSX.IntrinsicElements;

/** Style properties by token name, the element's own properties, and which element to draw. */
export type BoxProps<TagName extends Tag = 'div'> = Atoms &
  Omit<ComponentPropsWithRef<TagName>, keyof Atoms> & { tagName?: TagName };

/** Any element whose style properties are tokens: `<Box paddingX="Micro Small" color="Text Subtle">`. */
export function Box<TagName extends Tag = 'div'>({
  tagName,
  className,
  ...props
}: BoxProps<TagName> & { className?: string }) {
  const [style, others] = splitAtoms(props);
  return createElement(tagName ?? 'div', {
    ...others,
    className: joinClasses(atoms(style), box, className),
  });
}
Box.displayName = 'Box';

/** The style properties and the rest, which belongs to the element. */
export function splitAtoms(
  props: Readonly<Record<string, unknown>>,
): [Atoms, Record<string, unknown>] {
  const style: Record<string, unknown> = {};
  const others: Record<string, unknown> = {};
  for (const [name, value] of Object.entries(props)) {
    (isAtom(name) ? style : others)[name] = value;
  }
  // Only names that `atoms` knows went in; it checks their values.
  return [style as Atoms, others];
}

function isAtom(name: string): name is keyof Atoms {
  return atoms.properties.has(name);
}
