import { useEffect, useImperativeHandle, useRef } from 'react';
import type { WebViewProps } from './contract';

// A frame is outside the reach of the page's service worker: it asks the sandbox itself for what other hosts publish, and
// so belongs to the same origin as the app. That is also what lets the app look into it.
const SANDBOX_PATH = '/~/';
const inSandbox = (url: string): string => url.replace(/^https?:\/\//, SANDBOX_PATH);
const inTheWorld = (url: string): string => {
  const { origin, pathname, search, hash } = new URL(url, location.href);
  const isPlayed = origin === location.origin && pathname.startsWith(SANDBOX_PATH);
  return isPlayed ? `https://${pathname.slice(SANDBOX_PATH.length)}${search}${hash}` : url;
};

type PageWindow = Window & { ReactNativeWebView?: { postMessage(text: string): void } };

/** A page of the web inside the app. */
export function WebView(props: WebViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const latest = useRef(props);
  latest.current = props;

  useImperativeHandle(props.ref, () => ({ run: (script) => runIn(frame.current?.contentDocument, script) }), []);
  useEffect(() => latest.current.onLoadStart(latest.current.url), []);

  function takeOver() {
    const page = frame.current!.contentWindow as PageWindow;
    // The browser's own page about a failure belongs to nobody and cannot be looked into.
    if (!frame.current!.contentDocument) return latest.current.onFailure();
    const url = inTheWorld(page.location.href);
    page.ReactNativeWebView = { postMessage: (text) => latest.current.onMessage(text, inTheWorld(page.location.href)) };
    // Some browsers do not tell beforehand where a page goes; the app then hears of it when the next one has loaded.
    page.navigation?.addEventListener('navigate', (event) => {
      if (event.destination.sameDocument) return;
      const destination = inTheWorld(event.destination.url);
      const isOutside = destination.startsWith('http') && destination === event.destination.url;
      if (!latest.current.mayOpen(destination)) event.preventDefault();
      else if (isOutside) {
        event.preventDefault();
        page.location.href = inSandbox(destination);
      } else latest.current.onLoadStart(destination);
    });
    latest.current.onLoad(url);
  }

  return <iframe ref={frame} title={props.url} src={inSandbox(props.url)} onLoad={takeOver} style={{ flex: 1, border: 0 }} />;
}

function runIn(page: Document | null | undefined, script: string): void {
  if (!page) return;
  const element = page.createElement('script');
  element.textContent = script;
  page.head.append(element);
  element.remove();
}
