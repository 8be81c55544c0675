import type { ReactNode } from 'react';

/** What an `*.examples.tsx` file exports as `examples`: name to what is drawn for it. */
export type Examples = Readonly<Record<string, () => ReactNode>>;

const modules = import.meta.glob<{ examples: Examples }>(
  ['../**/*.examples.tsx', '../../icons/*.examples.tsx'],
  { eager: true },
);

export interface ExampleGroup {
  name: string;
  examples: readonly (readonly [name: string, Example: () => ReactNode])[];
}

/** The examples of every component, a group for each file. */
export const exampleGroups: readonly ExampleGroup[] = Object.entries(modules)
  .map(([path, { examples }]) => ({
    name: path.replace(/^.*\/|\.examples\.tsx$/g, ''),
    examples: Object.entries(examples),
  }))
  .sort((a, b) => a.name.localeCompare(b.name));
