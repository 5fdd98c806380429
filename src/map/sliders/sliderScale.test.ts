import { expect, it } from 'vitest';
import { adjustWeatherHour, cloudHourAt, edgeOn, powderHourAt, weatherPanelLayout } from './sliderScale';

it('moves in quarter hours, but ends at the very sunrise and sunset', () => {
  const [sunriseH, sunsetH] = [6.7, 16.1];
  expect([0, 0.01, 0.5, 1].map((at) => cloudHourAt(at, sunriseH, sunsetH))).toEqual([6.7, 6.75, 11.5, 16.1]);
  expect([0, 0.4, 1].map(powderHourAt)).toEqual([8, 11.5, 16.5]);
  expect([
    adjustWeatherHour(16.1, 'increment', sunriseH, sunsetH),
    adjustWeatherHour(6.7, 'decrement', sunriseH, sunsetH),
    adjustWeatherHour(6.7, 'increment', sunriseH, sunsetH),
  ]).toEqual([16.1, 6.7, 6.95]);
});

it('keeps the thumb on the track', () => {
  expect([0, 0.5, 1].map((at) => edgeOn(300, at, 36))).toEqual([0, 132, 264]);
});

it('grows with the phone’s text', () => {
  expect([weatherPanelLayout(1, 800), weatherPanelLayout(2, 500), weatherPanelLayout(0, -1)]).toEqual([
    { sliderHeight: 44, captionHeight: 34, detailsMaxHeight: 144 },
    { sliderHeight: 56, captionHeight: 68, detailsMaxHeight: 90 },
    { sliderHeight: 44, captionHeight: 34, detailsMaxHeight: 144 },
  ]);
});
