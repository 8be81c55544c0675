/**
 * Names the classes of the style modules, for the style compiler of the build and of the tests:
 * `tvm-<module hash><rule index>_<version>` for the design system, `vesk-…` for the features.
 * The prefix is what gives our elements their box model.
 */
export function styleName({ hash, filePath }: { hash: string; filePath: string }): string {
  const design = /(?:^|\/)design\/([\w-]+)\//.exec(filePath)?.[1];
  if (!design) return `vesk-${hash}`;
  return `tvm-${hash}_${foundations.has(design) ? '6-1-1' : '24-1-0'}`;
}

const foundations = new Set(['tokens', 'theme', 'layout']);
