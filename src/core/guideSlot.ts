import type { LocalizedText } from './text/text';

/** A day that a guide offers. */
export type GuideSlot = {
  id: string;
  tourId: string;
  guideId: string;
  /** In Japan, as in 2026-01-10. */
  date: string;
  /** As in "08:30"; empty when it is not set. */
  startTime: string;
  area: string;
  /** The route is decided on the day. */
  routeTbd: boolean;
  /** Peaks or routes that come into question. */
  candidates: string[];
  title: LocalizedText;
  guideName: LocalizedText;
  guidePhotoUrl: string;
  guideQuals: { body: string; level: string }[];
  pricePpJpy: number;
  seatsLeft: number;
  capacity: number;
  /** "guaranteed": it runs whoever else signs up. */
  status: 'open' | 'guaranteed';
  fitness: LocalizedText;
  prereq: LocalizedText;
  notSuitable: LocalizedText;
  requiredGear: LocalizedText;
  rental: LocalizedText;
  insuranceNote: LocalizedText;
  priceType: 'per_person' | 'per_group' | null;
  /** The price for each guest from a party of `minPax` on. */
  pricingTiers: { minPax: number; pricePpJpy: number }[];
  /** How many more guests it takes for the day to run. */
  moreToRun: number;
  minPax: number;
  langs: string[];
  bookUrl: LocalizedText;
  /** Made up by the app, to show what there could be. */
  sample: boolean;
};
