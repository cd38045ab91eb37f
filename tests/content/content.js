// Reads content and code for the checks in this folder: rows of tables, files, sources, reasons.
import { readFileSync, readdirSync } from 'node:fs';

export const read = file => readFileSync(file, 'utf8').replace(/^\uFEFF/, ''); // some editors write that mark
export const files = (folder, ending) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter(file => file.isFile() && ending.test(file.name) && !/node_modules/.test(file.parentPath ?? file.path))
    .map(file => `${file.parentPath ?? file.path}/${file.name}`);
export const nameOf = file => file.replace(/.*\//, '').replace(/\..*/, '');

// All files of tables, as { file, table, head, rows }. Rows are lists of cells.
export const linesOf = file =>
  read(file)
    .split(/\r?\n/)
    .filter(line => line && !line.startsWith('#'))
    .map(line => line.split('\t'));
const readTable = file => {
  const [head, ...rows] = linesOf(file);
  return { file, table: nameOf(file), head, rows };
};
export const tables = [...files('content/tables', /\.tsv$/), ...files('content/sandbox', /\.tsv$/)].map(readTable);

// The rows of a table from all its files: { file, ID, NeedLevel, ... }
const asObject = ({ file, head }, row) => ({ file, ...Object.fromEntries(head.map((column, i) => [column, row[i] ?? ''])) });
export const rowsOf = name => tables.filter(t => t.table == name).flatMap(t => t.rows.map(row => asObject(t, row)));

export const texts = new Map(files('content/texts', /\.tsv$/).flatMap(linesOf).map(([key, text = '']) => [key, text]));
export const rules = files('content/documents', /\.xml$/).map(file => ({ file, text: read(file) }));
// Sources without comments and without the words of NAMES, which becomes FIELD here. Lines keep their numbers.
const field = (names, column) => `FIELD(${column})${names.slice(names.indexOf(column) + column.length).replace(/.+/g, '')}`;
export const sources = ['client', 'sandbox']
  .flatMap(folder => files(folder, /\.(cpp|h)$/))
  .map(file => ({ file, text: read(file).replace(/(^|[ \t]+)\/\/.*$/gm, '').replace(/\bNAMES\(([^"]*?),\s*(?:"[^"]*"\s*)+\)/g, field) }));
export const placeOf = (file, text, index) => `${file}:${text.slice(0, index).split('\n').length}`;
export const within = room => sources.filter(({ file }) => file.startsWith(room));
export const sheets = files('content/panels', /\.sheet$/).map(file => ({ file, text: read(file) }));

// Yields the matches of an expression in the files, with their places: { place, file, text, index, 1: ... }
export function* matches(all, expression) {
  for (const { file, text } of all) {
    let line = 1, from = 0;
    for (const match of text.matchAll(expression)) {
      line += text.slice(from, match.index).split('\n').length - 1;
      from = match.index;
      yield { ...match, file, text, place: `${file}:${line}` };
    }
  }
}

// Returns the call or block that begins at `start`, up to its closing bracket.
export const wholeFrom = (text, start) => {
  let depth = 0;
  for (let i = start; i < text.length; ++i)
    if ('([{'.includes(text[i])) ++depth;
    else if (')]}'.includes(text[i]) && --depth == 0) return text.slice(start, i + 1);
  return '';
};

// Returns '; the nearest is "moon"', or nothing if more than a third of the letters differ.
export function orNearest(name, names) {
  const changed = (a, b) => {
    let above, row = [...b, ''].map((_, i) => i);
    for (let i = 1; i <= a.length; ++i) {
      const next = [i];
      for (let k = 1; k <= b.length; ++k) {
        const haveSwapped = i > 1 && k > 1 && a[i - 1] == b[k - 2] && a[i - 2] == b[k - 1];
        next.push(Math.min(row[k] + 1, next[k - 1] + 1, row[k - 1] + (a[i - 1] != b[k - 1]), haveSwapped ? above[k - 2] + 1 : Infinity));
      }
      [above, row] = [row, next];
    }
    return row[b.length];
  };
  const [nearest, letters] = [...names].map(each => [each, changed(name, each)]).reduce((one, other) => (other[1] < one[1] ? other : one), ['', Infinity]);
  return letters <= Math.max(1, name.length / 3) ? `; the nearest is "${nearest}"` : '';
}

// Prints faults without a reason in `reasonsFile`, and reasons that are no longer needed. A line of that file is
// "what", two spaces, "why". "*" stands for anything.
export function finish(found, reasonsFile) {
  const reasons = read(`tests/content/${reasonsFile}`)
    .split('\n')
    .filter(line => line && !line.startsWith('#'))
    .map(line => line.split(/ {2,}/)[0]);
  const patternOf = reason => new RegExp(`^${reason.replace(/[.()+?]/g, '\\$&').replace(/\*/g, '.*')}$`);
  const missing = [...found].filter(([what]) => !reasons.some(reason => patternOf(reason).test(what))).sort();
  const outdated = reasons.filter(reason => ![...found.keys()].some(what => patternOf(reason).test(what)));
  for (const [what, why] of missing)
    console.error(`${what}: ${why}. If that is meant, give the reason in tests/content/${reasonsFile}`);
  for (const reason of outdated) console.error(`tests/content/${reasonsFile} lists ${reason}, which is right by now. Delete that line`);
  process.exit(missing.length || outdated.length ? 1 : 0);
}
