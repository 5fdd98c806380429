import { Component, Fragment, type ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { Btn } from './Btn';
import { Icon } from './Icon';
import { C } from './tokens';
import { TYPE } from './type';

const MOST_HEALS = 3;
const HEAL_AFTER_MS = 350;
const STABLE_AFTER_MS = 5000;

type State = {
  failed: boolean;
  /** Heals since the part was last stable. */
  attempt: number;
  /** A new value mounts the guarded part afresh. Kept apart from `attempt`, so that its return to 0 disturbs nobody. */
  mount: number;
};

/** Keeps a failure of one part of the screen to that part, and draws it afresh a few times before it asks the user. */
export class ErrorBoundary extends Component<{ children?: ReactNode }, State> {
  state: State = { failed: false, attempt: 0, mount: 0 };
  private healTimer: ReturnType<typeof setTimeout> | undefined;
  private stableTimer: ReturnType<typeof setTimeout> | undefined;

  static getDerivedStateFromError(): Partial<State> {
    return { failed: true };
  }

  componentDidCatch(error: unknown): void {
    const { message, stack } = error instanceof Error ? error : { message: String(error), stack: '' };
    console.log('Kelvaron ErrorBoundary:', message, stack);
    this.stableTimer = cancelled(this.stableTimer);
    if (this.state.attempt < MOST_HEALS) {
      this.healTimer ??= setTimeout(() => {
        this.healTimer = undefined;
        this.setState(({ attempt, mount }) => ({ failed: false, attempt: attempt + 1, mount: mount + 1 }));
      }, HEAL_AFTER_MS);
    }
  }

  componentDidMount(): void {
    this.armStableReset();
  }

  componentDidUpdate(): void {
    this.armStableReset();
  }

  componentWillUnmount(): void {
    this.healTimer = cancelled(this.healTimer);
    this.stableTimer = cancelled(this.stableTimer);
  }

  private armStableReset(): void {
    if (this.state.failed || this.state.attempt === 0) return;
    this.stableTimer ??= setTimeout(() => {
      this.stableTimer = undefined;
      this.setState({ attempt: 0 });
    }, STABLE_AFTER_MS);
  }

  private retry = (): void => {
    this.healTimer = cancelled(this.healTimer);
    this.setState(({ mount }) => ({ failed: false, attempt: 0, mount: mount + 1 }));
  };

  render(): ReactNode {
    const { failed, attempt, mount } = this.state;
    if (!failed) return <Fragment key={mount}>{this.props.children}</Fragment>;
    return (
      <View style={styles.area}>
        <View style={styles.room} />
        {attempt < MOST_HEALS ? <ActivityIndicator size="large" color={C.accent} /> : <FailureCard onRetry={this.retry} />}
        <View style={styles.room} />
      </View>
    );
  }
}

/** Its texts do not follow the language: the part that knows the language may be what failed. */
function FailureCard({ onRetry }: { onRetry: () => void }) {
  return (
    <>
      <Icon name="snow" size={34} />
      <Text accessibilityRole="header" style={[TYPE.heading, styles.text]}>
        地図を再表示できませんでした
      </Text>
      <Text style={[TYPE.note, styles.text]}>The map hit a snag — 地圖暫時出了點問題。</Text>
      <Btn label="再読み込み · Reload" icon="refresh" onPress={onRetry} style={styles.button} />
    </>
  );
}

function cancelled(timer: ReturnType<typeof setTimeout> | undefined): undefined {
  clearTimeout(timer);
}

const styles = StyleSheet.create({
  // In a low area the button at the end is what stays in sight.
  area: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', gap: 10, padding: 28, overflow: 'hidden', backgroundColor: C.bg },
  room: { flex: 1 },
  text: { textAlign: 'center' },
  button: { marginTop: 10 },
});
