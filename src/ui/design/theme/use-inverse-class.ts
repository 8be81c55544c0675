import { useTheme } from './use-theme.ts';

/** The classes that draw an element in the opposite mode, where it asks for that. */
export function useInverseClass(inverse: boolean): string | undefined {
  const { getInverseProps } = useTheme();
  return inverse ? getInverseProps().className : undefined;
}
