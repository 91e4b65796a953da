/** Everything a view takes its colours, distances, corners, heights, type sizes and shadows from. */

export const colors = {
  /** Page backgrounds. */
  cream: '#f2f0eb',
  /** Backgrounds of panels and sheet content. */
  ceramic: '#edebe9',
  /** Cards, sheets and bars; text and spinners on dark fills. */
  foam: '#ffffff',
  neutralCool: '#f9f9f9',
  /** Main text. */
  espresso: 'rgba(0,0,0,0.87)',
  /** Secondary text. */
  espressoSoft: 'rgba(0,0,0,0.58)',
  /** The active tab; strong green text. */
  greenDeep: '#006241',
  /** Primary fills, links, green borders, spinners. */
  greenQuiet: '#00754a',
  /** Headings and dark text. */
  greenHouse: '#1e3932',
  greenUplift: '#2b5148',
  /** Soft green borders and fills. */
  greenSoft: '#d4e9e2',
  /** Light green fills: secondary buttons, badges. */
  greenMist: '#eff7f4',
  /** Faint green backgrounds. */
  greenWash: '#f7fbf9',
  gold: '#cba258',
  goldLightest: '#faf6ee',
  /** Borders and dividers. */
  clayLine: '#ded8cf',
  muted: 'rgba(0,0,0,0.58)',
  /** Text on dark backgrounds. */
  whiteSoft: 'rgba(255,255,255,0.7)',
  /** Error text, destructive buttons. */
  danger: '#9f342e',
  /** What failed or was wrong: its ground, and its border. */
  dangerMist: '#f8e9e7',
  dangerLine: 'rgba(159,52,46,0.34)',
  /** Faint red grounds. */
  dangerWash: 'rgba(159,52,46,0.08)',
} as const;

export const spacing = { inline: 4, group: 8, card: 12, page: 16, section: 20, major: 24 } as const;

export const radii = { small: 8, control: 10, card: 12, sheet: 18, full: 999 } as const;

/** Heights. */
export const controlSizes = { compact: 32, secondary: 40, primary: 44, input: 44 } as const;

/** Sizes only: a style adds its own colour and weight. */
export const typography = {
  micro: { fontSize: 12, lineHeight: 16 },
  meta: { fontSize: 12, lineHeight: 17 },
  label: { fontSize: 13, lineHeight: 19 },
  body: { fontSize: 14, lineHeight: 21 },
  cardTitle: { fontSize: 15, lineHeight: 21 },
  topBar: { fontSize: 16, lineHeight: 21 },
  sectionTitle: { fontSize: 17, lineHeight: 24 },
  pageTitle: { fontSize: 20, lineHeight: 28 },
} as const;

export const shadows = {
  card: {
    shadowColor: '#000',
    shadowOffset: { width: 0, height: 1 },
    shadowOpacity: 0.06,
    shadowRadius: 3,
    elevation: 1,
  },
  control: {
    shadowColor: '#000',
    shadowOffset: { width: 0, height: 6 },
    shadowOpacity: 0.14,
    shadowRadius: 12,
    elevation: 4,
  },
} as const;

/** What a control does while it is held down. */
export const pressedLooks = {
  /** Cards and wide buttons. */
  sunk: { transform: [{ scale: 0.98 }] },
  /** Round buttons and other small ones. */
  shrunk: { transform: [{ scale: 0.95 }] },
  /** What stands in a header or floats above a list. */
  dimmed: { opacity: 0.88, transform: [{ scale: 0.98 }] },
  /** Words and pictures without a ground of their own. */
  faded: { opacity: 0.7 },
  /** Rows within a card. */
  tinted: { backgroundColor: colors.greenMist },
  /** Cards that open what they tell of. */
  tintedCard: { backgroundColor: colors.greenMist, transform: [{ scale: 0.99 }] },
} as const;

/** What an `IconButton` stands on, and the colour of its icon. */
export const iconButtonLooks = {
  bare: { ground: {}, icon: colors.greenHouse },
  /** Saved by the learner: its glyph is filled. */
  marked: { ground: {}, icon: colors.gold },
  /** Closes or removes something, and shouldn't be the first to catch the eye. */
  faint: { ground: {}, icon: colors.espressoSoft },
  soft: { ground: { backgroundColor: colors.greenMist }, icon: colors.greenHouse },
  filled: { ground: { backgroundColor: colors.greenQuiet }, icon: colors.foam },
  outlined: {
    ground: { backgroundColor: colors.foam, borderColor: colors.clayLine, borderWidth: 1 },
    icon: colors.greenQuiet,
  },
  /** An outlined one that is chosen, or at work. */
  chosen: {
    ground: { backgroundColor: colors.greenMist, borderColor: colors.greenSoft, borderWidth: 1 },
    icon: colors.greenHouse,
  },
  danger: { ground: { backgroundColor: colors.dangerWash }, icon: colors.danger },
  /** In a bar of its own kind. */
  raised: { ground: { backgroundColor: colors.neutralCool, ...shadows.card }, icon: colors.greenHouse },
  /** Over pictures and dark green. */
  light: { ground: { backgroundColor: 'rgba(255,255,255,0.12)' }, icon: colors.foam },
} as const;

/** Russian in handwriting: set the family with the weight "400". */
export const fontFamilies = { russianHandwriting: 'MarckScript_400Regular' } as const;

/** The look of what brings none of its own, such as an `Icon` without a colour. There is no dark theme. */
export const uiKitThemeConfig = {
  themes: { light: { background: colors.foam, color: colors.espresso } },
} as const;
