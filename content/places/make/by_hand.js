// Finds layouts that were changed by hand after they were built, because building them again
// would lose the change. made.json has a hash of each layout, and of its file in scenes/. The
// packer uses the second to warn if that file is newer.
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';

const marks = new URL('made.json', import.meta.url).pathname,
  layoutOf = name => new URL(`../${name}.json`, import.meta.url).pathname,
  read = file => readFileSync(file, 'utf8'),
  markOf = name => createHash('sha1').update(read(layoutOf(name))).digest('hex').slice(0, 12);
const sourceMark = name => {
  let hash = 2166136261; // FNV-1a
  for (const byte of readFileSync(new URL(`scenes/${name}.js`, import.meta.url)))
    hash = Math.imul(hash ^ byte, 16777619) >>> 0;
  return String(hash);
};
const made = existsSync(marks) ? JSON.parse(read(marks)) : {};

// Returns what is new in a layout, judged by its names; nothing if it is unchanged.
export function byHand(name) {
  if (!existsSync(layoutOf(name)) || !made[name] || markOf(name) == made[name]) return '';
  const scene = read(new URL(`scenes/${name}.js`, import.meta.url).pathname),
    { people, monsters, ways, spawns, patrols } = JSON.parse(read(layoutOf(name))),
    names = [people, monsters, spawns, patrols].flat().map(each => each.name).concat(ways.map(way => way.to)),
    unknown = names.filter(each => !scene.includes(each));
  return `${name}.json was changed by hand${unknown.length ? `: ${unknown.join(', ')}` : ''}`;
}

export function keepMarks(names) {
  for (const name of names) {
    made[name] = markOf(name);
    made[`scenes/${name}.js`] = sourceMark(name);
  }
  const sorted = Object.fromEntries(Object.entries(made).sort());
  writeFileSync(marks, JSON.stringify(sorted, null, 1) + '\n');
}
