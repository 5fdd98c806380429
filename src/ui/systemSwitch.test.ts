import { expect, it } from 'vitest';
import { createSystemSwitch } from './systemSwitch';

/** A phone whose answers and changes the test hands over itself. */
function phone() {
  const answers: ((on: boolean | Promise<boolean>) => void)[] = [];
  const changes: ((on: boolean) => void)[] = [];
  const store = createSystemSwitch({
    read: () => new Promise((resolve) => answers.push(resolve)),
    listen: (onChange) => {
      changes.push(onChange);
      return () => {};
    },
  });
  return { store, answers, changes };
}

const settled = () => new Promise((resolve) => setTimeout(resolve));

it('counts as on until the system answers, and again once nobody listens', async () => {
  const { store, answers } = phone();
  let told = 0;
  const stop = store.subscribe(() => told++);
  expect(store.get()).toBe(true);
  answers[0]!(false);
  await settled();
  expect([store.get(), told]).toEqual([false, 1]);
  stop();
  expect([store.get(), told]).toEqual([true, 1]);
});

it('lets a change win over an earlier question, and a new round over a late answer of the old one', async () => {
  const { store, answers, changes } = phone();
  const stop = store.subscribe(() => {});
  changes[0]!(false);
  answers[0]!(true);
  await settled();
  expect(store.get()).toBe(false);

  stop();
  store.subscribe(() => {});
  changes[0]!(false);
  expect(store.get()).toBe(true);
  answers[1]!(Promise.reject(new Error('no such setting')));
  await settled();
  expect(store.get()).toBe(true);
});
