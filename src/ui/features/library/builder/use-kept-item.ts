import { useEffect, useRef, useState } from 'react';
import { record } from '#api/readers/fields.ts';
import { KeptWork } from '#ui/thread/prompt/kept-work.ts';
import { useStableCallback } from '#ui/thread/use-stable-callback.ts';
import type { BuiltRecord } from './use-builder-record.ts';

/**
 * Has a template or a tone that is being made on the disk until it is saved or given up: it outlasts a crash,
 * another page and a cloud that refuses it.
 *
 * @param onRestore gets what was left, before the user has changed anything.
 * @returns what forgets it.
 */
export function useKeptItem<Item extends BuiltRecord>(
  fieldId: string,
  item: Item,
  onRestore: (left: Item) => void,
): () => void {
  const [work] = useState(() => new KeptWork(fieldId));
  const first = useRef(item);
  const latest = useRef(item);
  const restore = useStableCallback(onRestore);
  useEffect(() => {
    latest.current = item;
    if (item !== first.current) work.keep(item);
  }, [work, item]);
  useEffect(() => {
    let isGone = false;
    void work.left.then((left) => {
      const fitting = fitInto(first.current, left);
      if (fitting && !isGone && latest.current === first.current) restore(fitting);
    });
    return () => {
      isGone = true;
    };
  }, [work, restore]);
  return () => work.forget();
}

/** Another version may have written it. */
function fitInto<Item extends BuiltRecord>(blank: Item, left: unknown): Item | undefined {
  const fields = Object.entries(record(left) ?? {}).filter(([name, value]) => {
    const known: unknown = Reflect.get(blank, name);
    return typeof value === typeof known && Array.isArray(value) === Array.isArray(known);
  });
  return fields.length > 0 ? { ...blank, ...Object.fromEntries(fields) } : undefined;
}
