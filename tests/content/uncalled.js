// Reports functions in headers that nothing calls, not even a test. Functions that the system offers, though nothing
// calls them yet, are marked "lasting"; those that have a caller need no mark.
import { files, placeOf, read, sources } from './content.js';

const count = new Map(); // how often each word occurs
const heads = new Map(); // how often it is the name of a declared or defined function
const add = (to, word) => to.set(word, (to.get(word) ?? 0) + 1);
const texts = [...sources.map(({ text }) => text), ...['tests', 'bench', 'fuzz', 'game'].flatMap(folder => files(folder, /\.(cpp|h)$/)).map(read)];
for (const text of texts) for (const word of text.match(/\w+/g) ?? []) add(count, word);

const definition = /^\w[^\n;=(]*?(?:\w::|[ *&])(\w+)\((?!.*;$)/gm;
const declaration = /^ *(?:template <.*> )?(?!return|else|using|throw|delete|new|co_)[a-zA-Z][\w:<>,*& ]*?[ *&>](\w+)\(.*/gm;
const declared = [];
for (const { file, text } of sources)
  for (const { index, 0: line, 1: name } of text.matchAll(file.endsWith('.h') ? declaration : definition)) {
    add(heads, name);
    if (file.endsWith('.h') && !/\boverride\b/.test(line)) declared.push({ file, text, index, name });
  }

// The mark can be on the function's line, or in the comment above its block.
const isLasting = (file, at) => {
  const lines = read(file).split('\n');
  if (/\/\/ .*lasting/i.test(lines[at])) return true;
  while (at > 0 && lines[--at].trim()) if (/^ *\/\/ .*lasting/i.test(lines[at])) return true;
  return false;
};
const found = [];
for (const { file, text, index, name } of declared)
  if (count.get(name) == heads.get(name) && !file.startsWith('client/base/')) { // client/base is a library of its own
    const place = placeOf(file, text, index);
    if (!isLasting(file, place.split(':')[1] - 1))
      found.push(`${place}: nothing calls ${name}. Delete it, or mark it "// lasting" if the system offers it`);
  }

// Marks that are no longer true. Tests don't count as callers here.
const code = sources.map(({ text }) => text.replace(/\/\/.*/g, '')).join('\n');
const calls = name => code.match(new RegExp(`\\b${name}\\(`, 'g')).length - (code.match(new RegExp(`^ +\\w[^\\n(=]*[ *&]${name}\\([^;\\n]*\\{`, 'gm'))?.length ?? 0);
for (const { file, text, index, name } of declared) {
  const place = placeOf(file, text, index), line = read(file).split('\n')[place.split(':')[1] - 1];
  if (/\/\/ lasting/.test(line) && declared.filter(other => other.name == name).length == 1 && calls(name) > heads.get(name))
    found.push(`${place}: ${name} has a caller now, so it needs no mark "lasting"`);
}
for (const line of found) console.error(line);
process.exit(found.length || !sources.length ? 1 : 0);
