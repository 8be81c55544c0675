/*
 * Shows a box whose border is traced at the press of a button. The press sets the state behind
 * `animate`, and the end of the run sets it back, so that the next press is a change to true again
 * and starts another run.
 */
import { useRef, useState } from 'react';
import { Button } from '../button/button.tsx';
import type { Examples } from '../gallery/examples.ts';
import { designTokens } from '../tokens/design-tokens.ts';
import { Tracer } from './tracer.tsx';

export const examples: Examples = {
  Tracer: () => <Example />,
};

function Example() {
  // Tracer measures this element, which therefore needs a position, a background and a stacking
  // context.
  const parentRef = useRef<HTMLDivElement>(null);
  const [isRunning, setIsRunning] = useState(false);
  return (
    <div
      ref={parentRef}
      style={{
        position: 'relative',
        isolation: 'isolate',
        padding: 16,
        borderRadius: designTokens.Radius.Large,
        border: `1px solid ${designTokens.Color['Border Subtle']}`,
        backgroundColor: designTokens.Color['Background Raised'],
      }}
    >
      <Tracer
        parentRef={parentRef}
        width={2}
        animate={isRunning}
        onAnimationComplete={() => setIsRunning(false)}
      />
      <Button variant="opacity" onClick={() => setIsRunning(true)}>
        Trace
      </Button>
    </div>
  );
}
