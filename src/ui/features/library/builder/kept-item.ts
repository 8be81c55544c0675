import { useEffect, useRef, useState } from 'react';
import { record } from '#api/readers/fields.ts';
import { changedFields } from '#runtime/changed-fields.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import type { BuiltRecord } from './use-builder-record.ts';

export interface KeptItem {
  work: KeptWork;
  left: unknown;
}

/**
 * What lies on the disk of a template or a tone that was being made: it outlasts a crash, another page and a cloud
 * that refuses it. Undefined until it has been read.
 */
export function useKeptItem(fieldId: string): KeptItem | undefined {
  const [work] = useState(() => new KeptWork(fieldId));
  const [kept, setKept] = useState<KeptItem>();
  useEffect(() => {
    let isGone = false;
    void work.left.then((left) => {
      if (!isGone) setKept({ work, left });
    });
    return () => {
      isGone = true;
    };
  }, [work]);
  return kept;
}

/**
 * Has each change on the disk, until the work is forgotten.
 *
 * @param saved the state that is being changed. What was left of it is taken up in the one that is there by then.
 */
export function useKeeping(work: KeptWork, item: BuiltRecord, saved?: BuiltRecord): void {
  const first = useRef(item);
  useEffect(() => {
    // Another machine may have changed the rest.
    if (item !== first.current) work.keep(saved ? changedFields(saved, item) : item);
  }, [work, item, saved]);
}

/** Another version may have written what was left. */
export function takeUp<Item extends BuiltRecord>(left: unknown, blank: Item): Item {
  const fields = Object.entries(record(left) ?? {}).filter(([name, value]) => {
    const known: unknown = Reflect.get(blank, name);
    return typeof value === typeof known && Array.isArray(value) === Array.isArray(known);
  });
  return { ...blank, ...Object.fromEntries(fields) };
}
