import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { WebView as NativeWebView } from 'react-native-webview';
import type { WebViewProps } from './contract';

/** A page of the web inside the app. */
export function WebView({ url, mayOpen, onLoadStart, onLoad, onMessage, onFailure, ref }: WebViewProps) {
  const view = useRef<NativeWebView>(null);
  useImperativeHandle(ref, () => ({ run: (script) => view.current?.injectJavaScript(script) }), []);
  return (
    <NativeWebView
      ref={view}
      source={{ uri: url }}
      // What is not on this list goes to the system's browser without a question.
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={(request) => request.isTopFrame === false || mayOpen(request.url)}
      // A link that asks for a window of its own stays in this one, where it is asked about.
      setSupportMultipleWindows={false}
      onLoadStart={({ nativeEvent }) => onLoadStart(nativeEvent.url)}
      onLoad={({ nativeEvent }) => onLoad(nativeEvent.url)}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data, nativeEvent.url)}
      onError={onFailure}
      onRenderProcessGone={onFailure}
      style={styles.page}
    />
  );
}

const styles = StyleSheet.create({ page: { flex: 1, backgroundColor: 'transparent' } });
