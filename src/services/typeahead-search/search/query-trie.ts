/** Past queries, letter by letter, by their first letters. */
export type QueryTrie = Map<string, TrieNode>;

export interface TrieNode {
  children: QueryTrie;
  /** Ids of what was found for all queries that begin like this, the latest last. */
  results: Set<string>;
}

/** Remembers what a query has found, for it and for all its beginnings. */
export function updateQueryTrie(trie: QueryTrie, query: string, results: readonly string[]): void {
  let children = trie;
  for (const letter of query.toLowerCase()) {
    const node = children.get(letter) ?? { children: new Map(), results: new Set() };
    children.set(letter, node);
    for (const id of results) node.results.add(id);
    children = node.children;
  }
}

/** What was found for queries that begin like this one. */
export function findResults(trie: QueryTrie, query: string): ReadonlySet<string> {
  let node: TrieNode | undefined;
  let children: QueryTrie | undefined = trie;
  for (const letter of query.toLowerCase()) {
    node = children?.get(letter);
    children = node?.children;
  }
  return node?.results ?? new Set();
}

/** Forgets results, and the queries that have none left. */
export function cleanQueryTrieNode(trie: QueryTrie, removed: ReadonlySet<string>): void {
  const waiting = [trie];
  for (let level = waiting.pop(); level; level = waiting.pop()) {
    for (const [letter, { children, results }] of level) {
      for (const id of removed) results.delete(id);
      // A letter has what all longer queries have found: they have none left either.
      if (results.size === 0) level.delete(letter);
      else waiting.push(children);
    }
  }
}
