import type { ReactNode } from 'react';

/** A document that a list links to. */
export interface ContentItem {
  url: string;
  title: string;
  icon: ReactNode;
  metadata?: string | readonly string[] | undefined;
}

/** Tells the rows of a list apart, also those of one document. */
export function trackingKey({ url, title }: ContentItem, index: number): string {
  return `${url}::${title}::${index}`;
}
