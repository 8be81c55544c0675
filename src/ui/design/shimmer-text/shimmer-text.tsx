import { joinClasses } from '../element/join-classes.ts';
import { Text, type TextProps } from '../text/text.tsx';
import { shimmer } from './shimmer-text.css.ts';

/** A text over which light runs while something is thought about or written. */
export function ShimmerText({ className, ...others }: TextProps) {
  return (
    <Text
      size="small"
      {...others}
      color="inherit"
      className={joinClasses('tvm-ShimmerText', shimmer, className)}
    />
  );
}
ShimmerText.displayName = 'ShimmerText';
