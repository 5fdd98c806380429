import { useCallback, useEffect, useRef, useState } from 'react';
import { errorCode, onAccountChange, type Page } from './communityService';

type List<Item> = {
  items: readonly Item[];
  /** Where the next page begins; null behind the last one. */
  cursor: string | null;
  loading: boolean;
  /** Why the last page is missing; "offline" for a list that was kept from earlier. */
  error: string | null;
};

const NOTHING: List<never> = { items: [], cursor: null, loading: false, error: null };

/**
 * A list of the community, page by page. It starts anew with another `load` and when somebody signs in or out; null loads
 * nothing. Keep `load` the same function, by `useCallback`, for as long as it loads the same list.
 */
export function usePages<Item extends { id: string }>(
  load: ((cursor: string | null) => Promise<Page<Item> & { offline?: boolean }>) | null,
) {
  const [list, setList] = useState<List<Item>>(NOTHING);
  /** Only the newest request may change the list. */
  const newest = useRef(0);

  const loadPage = useCallback(
    async (cursor: string | null) => {
      if (!load) return;
      const own = ++newest.current;
      setList((before) => ({ ...before, loading: true }));
      try {
        const { items, nextCursor, offline } = await load(cursor);
        if (own !== newest.current) return;
        const error = offline ? 'offline' : null;
        setList((before) => {
          // What was published meanwhile has pushed some of them on to the next page.
          const earlier = cursor ? before.items.filter(({ id }) => !items.some((item) => item.id === id)) : [];
          // A list that leads back to the same page has ended.
          return { items: [...earlier, ...items], cursor: nextCursor === cursor ? null : nextCursor, loading: false, error };
        });
      } catch (failure) {
        if (own === newest.current) setList((before) => ({ ...before, loading: false, error: errorCode(failure) }));
      }
    },
    [load],
  );

  useEffect(() => {
    const startAnew = () => {
      newest.current += 1;
      setList(NOTHING);
      void loadPage(null);
    };
    startAnew();
    const stop = onAccountChange(startAnew);
    return () => {
      newest.current += 1;
      stop();
    };
  }, [loadPage]);

  return { ...list, reload: useCallback(() => loadPage(null), [loadPage]), loadMore: () => loadPage(list.cursor) };
}
