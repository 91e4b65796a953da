const { readdirSync } = require('node:fs');
const path = require('node:path');
const expo = require('eslint-config-expo/flat');

/** Every folder may import from those before it, never from those after it. */
const FOLDER_ORDER = [
  'contracts',
  'platform',
  'storage',
  'telemetry',
  'session',
  'ui',
  'audio',
  'dictionary',
  'vocab',
  'reading',
  'exam',
  'photo',
  'dialogue',
  'beginner',
  'account',
  'dubbing',
  'home',
  'shell',
  'app',
];
const homeless = readdirSync(path.join(path.dirname(module.filename), 'src'), { withFileTypes: true })
  .filter((entry) => entry.isDirectory() && !FOLDER_ORDER.includes(entry.name))
  .map(({ name }) => name);
if (homeless.length > 0) throw new Error(`FOLDER_ORDER has no place for src/${homeless.join(', src/')}`);

const FEATURES = FOLDER_ORDER.slice(FOLDER_ORDER.indexOf('dictionary'), FOLDER_ORDER.indexOf('shell'));

const againstTheOrder = FOLDER_ORDER.slice(0, -1).map((folder, place) => ({
  target: `./src/${folder}`,
  from: FOLDER_ORDER.slice(place + 1).map((later) => `./src/${later}`),
  message: `src/${folder} may import only from folders above it (see FOLDER_ORDER).`,
}));

/** Another feature is reached through its index; only a route file names a screen's own file. */
const insidesOfOthers = FEATURES.flatMap((feature) =>
  FOLDER_ORDER.filter((folder) => folder !== feature && folder !== 'app').map((folder) => ({
    target: `./src/${folder}`,
    from: `./src/${feature}`,
    except: ['./index.ts'],
    message: `Import from '@/${feature}', not from its inside.`,
  })),
);

/** An Android phone asks Java at each call, up to a millisecond long: a key typed into the dictionary made 150 of them. */
const ASKING_A_LOCALE = {
  toLocaleLowerCase: 'Slow on Android phones. toLowerCase() gives the same letters.',
  toLocaleUpperCase: 'Slow on Android phones. toUpperCase() gives the same letters.',
  localeCompare: 'Slow on Android phones. Compare folded keys with "<", as compareTexts does.',
};

module.exports = [
  { ignores: ['node_modules/**', 'dist*/**', 'android/**', 'ios/**', '.expo/**', '.cache/**'] },
  ...expo,
  {
    files: ['**/*.{ts,tsx}'],
    rules: {
      // The compiler knows what a module exports.
      'import/namespace': 'off',
      // And it refuses what is declared twice. A schema and its type share one name.
      '@typescript-eslint/no-redeclare': 'off',
      'import/no-restricted-paths': [
        'error',
        {
          zones: [
            ...againstTheOrder,
            ...insidesOfOthers,
            {
              target: './src',
              from: './learning-server',
              message: 'The stand-in server never ships with the application.',
            },
            {
              target: './learning-server',
              from: './src/**/*',
              except: ['**/src/contracts/**', '**/src/shell/legalDocuments/**', '**/*Records.ts'],
              message:
                'The server shares src/contracts, types of its answers (…Records.ts) and the legal texts only.',
            },
          ],
        },
      ],
    },
  },
  {
    files: ['src/**/*.{ts,tsx}'],
    rules: {
      'no-restricted-properties': [
        'error',
        ...Object.entries(ASKING_A_LOCALE).map(([property, message]) => ({ property, message })),
      ],
    },
  },
];
