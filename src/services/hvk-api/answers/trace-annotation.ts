/** What a developer attaches to the traces of their questions. */
export interface TraceAnnotation {
  tags: string[];
  metadata?: Record<string, string>;
}

let current: TraceAnnotation | undefined;

export function getTraceAnnotation(): TraceAnnotation | undefined {
  return current;
}

/** For all questions from now on; without one, nothing is attached any more. */
export function setTraceAnnotation(annotation?: TraceAnnotation): void {
  current = annotation;
}
