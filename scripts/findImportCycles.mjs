// Part of `npm test`: no module of the application may need itself, by whatever way round.
import { build } from 'esbuild';
import { ROOT } from './setup.mjs';

const { metafile } = await build({
  absWorkingDir: ROOT,
  // One bundle of all modules. With a bundle for each, this takes a minute.
  stdin: {
    contents: '(name) => [import(`./src/${name}.ts`), import(`./src/${name}.tsx`)]',
    resolveDir: ROOT,
  },
  outfile: 'dist/all.js',
  bundle: true,
  write: false,
  metafile: true,
  packages: 'external',
  external: ['*.png', '*.jpg', '*.mp3', '*.gif', '*.ttf', '*.db', '*.txt', '*.json'],
  logLevel: 'error',
});

const importsOf = new Map(
  Object.entries(metafile.inputs).map(([file, { imports }]) => [
    file,
    // What is loaded on demand comes when all others are there.
    imports.filter(({ external, kind }) => !external && kind === 'import-statement').map(({ path }) => path),
  ]),
);

const finished = new Set();
const cycles = [];
function follow(file, way) {
  if (way.includes(file)) return void cycles.push([...way.slice(way.indexOf(file)), file].join('\n  → '));
  if (finished.has(file)) return;
  for (const imported of importsOf.get(file) ?? []) follow(imported, [...way, file]);
  finished.add(file);
}
for (const file of importsOf.keys()) follow(file, []);

if (cycles.length > 0) {
  console.log(`These modules import each other:\n${cycles.join('\n\n')}`);
  process.exitCode = 1;
} else {
  console.log(`${importsOf.size} modules, no circles`);
}
