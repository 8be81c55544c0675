import type { ReactNode } from 'react';
import { visuallyHidden } from '../element/visually-hidden.css.ts';

export interface DisplayAndDescribeProps {
  /** What may stand here: inline elements only ("phrasing"), or blocks too. */
  permittedContentType: 'phrasing' | 'flow';
  /** What is seen. */
  display: ReactNode;
  /** What is read aloud instead. */
  describe: ReactNode;
  /** Of what is seen. */
  className?: string;
}

/** A sign for the eye and a text for the ear. Needs a positioned element around it. */
export function DisplayAndDescribe({
  permittedContentType,
  display,
  describe,
  className,
}: DisplayAndDescribeProps) {
  const Tag = permittedContentType === 'phrasing' ? 'span' : 'div';
  return (
    <>
      <Tag aria-hidden="true" className={className} data-testid="tvmDisplayAndDescribeDisplay">
        {display}
      </Tag>
      <Tag className={visuallyHidden} data-testid="tvmDisplayAndDescribeDescribe">
        {describe}
      </Tag>
    </>
  );
}
DisplayAndDescribe.displayName = 'DisplayAndDescribe';
