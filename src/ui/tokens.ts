/** The one dark theme. There is no light variant. */
export const C = {
  bg: '#0b1118',
  surface: 'rgba(255,255,255,.05)',
  surfaceHero: 'rgba(255,255,255,.085)',
  /** Ground of what stands over a map or a darkened screen. */
  surfaceSolid: '#131d2a',
  /** Sunken ground, for text inputs. */
  surface2: 'rgba(0,0,0,.24)',
  edge: 'rgba(255,255,255,.10)',
  edgeStrong: 'rgba(255,255,255,.16)',
  /** Ground of a selected chip, and the text on it. */
  sel: '#eef3f9',
  selInk: '#0b1118',
  hairline: 'rgba(148,178,209,.13)',
  highlight: 'rgba(226,240,253,.10)',
  ink: '#eef3f9',
  body: '#c2cedc',
  mut: '#8494a7',
  faint: '#5d6c7f',
  accent: '#5b9bd1',
  accentDeep: '#2f6db0',
  accentTint: 'rgba(91,155,209,.14)',
  brand: '#c63a2b',
  /** The accent's blue, not a green: nothing here calls a slope safe. */
  ok: '#5b9bd1',
  warn: '#e8b45a',
  danger: '#e0564a',
  /** The same for words, which have to be read in the sun. */
  dangerInk: '#ff8d80',
  dangerTint: 'rgba(224,86,74,.13)',
  warnTint: 'rgba(232,180,90,.12)',
} as const;

/** Corner radii: cards, text inputs, small parts, fully rounded controls. */
export const R = { lg: 26, md: 16, sm: 11, pill: 999 } as const;

/** The brand's Mincho face, for the seal and the wordmark. It holds no other glyphs than theirs. */
export const F = { serif: 'ShipporiMincho' } as const;

/** Space at a screen's sides, and between its cards. */
export const SPACE = { side: 16, gap: 12 } as const;
