import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { expect, it } from 'vitest';
import './textSize.web';

it('lets a text in the browser grow no further than on a phone', () => {
  render(
    <>
      <Text>free</Text>
      <Text maxFontSizeMultiplier={1.2}>limited</Text>
      <Text allowFontScaling={false}>fixed</Text>
    </>,
  );
  const growth = (text: string) => getComputedStyle(screen.getByText(text)).getPropertyValue('text-size-adjust');
  expect(['free', 'limited', 'fixed'].map(growth)).toEqual(['', 'min(100%, 120%)', 'min(100%, 100%)']);
});
