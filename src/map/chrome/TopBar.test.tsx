import { render, screen } from '@testing-library/react';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, it } from 'vitest';
import { TopBar } from './TopBar';

const METRICS = { frame: { x: 0, y: 0, width: 360, height: 740 }, insets: { top: 0, right: 0, bottom: 0, left: 0 } };

it('says whether the view on show works without signal', () => {
  const bar = (view: '2d' | '3d') => (
    <SafeAreaProvider initialMetrics={METRICS}>
      <TopBar view={view} readiness={{ view3d: 'ready', view2d: 'absent' }} detailsOpen={false} onToggleDetails={() => {}} />
    </SafeAreaProvider>
  );
  const { rerender } = render(bar('3d'));
  expect(screen.getByText('Saved')).toBeTruthy();
  rerender(bar('2d'));
  expect(screen.getByText('Not saved')).toBeTruthy();
});
