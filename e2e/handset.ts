/** The browser as the phone that tests and photographs use: a small one, in Japan. */
export const HANDSET = {
  viewport: { width: 360, height: 740 },
  hasTouch: true,
  isMobile: true,
  timezoneId: 'Asia/Tokyo',
};

export const BROWSER = {
  executablePath: process.env.CHROMIUM || '/usr/bin/chromium',
  // The map draws without a graphics card.
  args: ['--use-gl=angle', '--use-angle=swiftshader', '--enable-unsafe-swiftshader'],
};
