import { useEffect, useRef } from 'react';
import { links } from '@/platform/links';

/**
 * Hands over every link that reaches the running app, and the one that launched it. The launch link is left out once
 * another has come: the newer one is what the user wants to see.
 */
export function useIncomingLinks(onLink: (url: string) => void): void {
  const latest = useRef(onLink);
  latest.current = onLink;

  useEffect(() => {
    let mounted = true;
    let liveLinkCame = false;
    const stop = links.onUrl((url) => {
      liveLinkCame = true;
      latest.current(url);
    });
    links.launchUrl().then(
      (url) => {
        if (mounted && !liveLinkCame && url) latest.current(url);
      },
      () => {},
    );
    return () => {
      mounted = false;
      stop();
    };
  }, []);
}
