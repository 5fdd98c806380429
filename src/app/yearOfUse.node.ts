// Ways through the app for the test beside this file: what is pressed one after the other, by its test id, its label or the
// beginning of either. "name=text" fills in a field, "dialog" agrees to the phone's own question.

/** Every screen by a mark of its own. */
export const SCREENS: Record<string, string> = {
  'map-peak-chip': 'tab-map',
  'map-weather-details': 'tab-map > map-cloud-strip > map-wx-legend',
  'routes-screen': 'tab-trips',
  'today-screen': 'tab-trips > trips-plan > Time & light > Ground',
  'plan-export': 'tab-trips > trips-plan > plan-tools > plan-export-open',
  'saved-plan-delete': 'tab-trips > trips-plan > saved-plans-open > saved-plan-',
  'record-logbook': 'tab-record',
  'watch-sheet': 'tab-record > record-watch',
  'buddy-sheet': 'tab-record > record-party',
  'season-recap': 'tab-record > record-logbook > open-season',
  'tour-report': 'tab-record > record-logbook > tour-open-',
  'safety-screen': 'tab-record > field-safety',
  'section-events': 'tab-activities',
  'section-guides': 'tab-activities > section-guides',
  'request-link': 'tab-activities > section-bookings',
  'activity-back': 'tab-activities > section-bookings > request-open-',
  'activity-screen': 'tab-activities > section-events > event-open-yotei-window',
  'guide-slot': 'tab-activities > section-events > slot-',
  'my-screen': 'tab-my',
  'profile-screen': 'tab-my > my-profile',
  'chat-screen': 'tab-my > my-Chat',
  'memos-screen': 'tab-my > my-FieldMemos',
  'friends-screen': 'tab-my > my-Friends',
  'bookmarks-screen': 'tab-my > my-Bookmarks',
  'shared-tours-screen': 'tab-my > my-PublicActivities',
  'my-logbook-screen': 'tab-my > my-MyLogbook',
  'settings-screen': 'tab-my > my-Settings',
  'explored-map': 'tab-my > my-Settings > open-explored',
  'powder-screen': 'tab-my > my-Settings > settings-powder',
};

/** What a skier does once, early in the winter. */
export const FIRST_DAYS: readonly string[] = [
  'first-run-ok',
  'tab-my > my-profile > google-sign-in > display-name=Yuki > save-name',
  'tab-map > map-peak-chip > map-add-peak > Name (optional)=Secret couloir > Latitude=43.1 > Longitude=141.1 > Add',
  'tab-map > map-peak-chip > map-peak-yotei > map-pill-return > map-pill-more > map-pill-winter',
  'tab-trips > bookmark-course',
  'tab-record > record-watch > watch-enable',
  'tab-record > record-party > buddy-create > buddy-created-name=Yuki > buddy-created-join > buddy-meet-here',
  'tab-activities > slot-wish > wish-email=yuki@example.com > wish-consent > wish-send',
  'tab-my > my-Friends > friends-name=Yuki > friends-generate',
  'tab-my > my-Settings > settings-day-loop > open-explored > explored-switch > explored-turn-on',
];

export const CHOOSE_YOTEI = 'tab-map > map-peak-chip > map-peak-yotei';
export const RESET_DRAFT = 'tab-trips > trips-plan > Reset plan draft > dialog';
export const SAVE_MOUNTAIN = 'tab-my > my-Settings > Download · 羊蹄山';

type Tour = { date: string; side: string; name: string };

/** What goes with every tour: the bulletin, a plan that is kept and filed, a day with a guide, a memo. */
export const tour = ({ date, side, name }: Tour): readonly string[] => [
  `tab-trips > open-bulletin > danger-3 > trips-plan > rose-alpine-${side}`,
  `tab-trips > trips-plan > plan-date-${date} > plan-start-9 > Ground > Where I am > plan-tools > plan-keep > dialog`,
  'tab-trips > trips-plan > plan-export-open > Mark as submitted by me',
  `tab-activities > section-events > event-open-yotei-window > event-request > signup-date-d6 > signup-language-en > signup-interpreter-no > signup-name=${name} > signup-email=${name}@example.com > signup-agree > signup-send > signup-status`,
  `tab-my > my-FieldMemos > memo-new > memo-name=Yuki > memo-body=The bridge ${side} is gone > memo-locate > memo-keep`,
];
