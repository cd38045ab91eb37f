// Reports wrong declarations in content/sandbox, and names that differ between
// folders. Screens would stay empty without an error.
import { readdirSync } from 'node:fs';

import { files, matches, nameOf, orNearest, read, rowsOf, sources, tables, within } from './content.js';

const found = [];
const linesOf = name =>
  files('content/sandbox', new RegExp(`^${name}\\.tsv$`)).flatMap(file =>
    read(file)
      .split('\n')
      .map((line, i) => ({ place: `${file}:${i + 1}`, cells: line.split('\t') }))
      .filter(({ cells }) => cells[0] && !cells[0].startsWith('#') && cells[0] != 'name')
      .filter(({ place, cells }) => !/properties|records/.test(name) || cells[2] || !found.push(`${place}: a cell is missing. Separate cells with tabs`)),
  );
const properties = linesOf('properties'), records = linesOf('records');
for (const [table, columns] of [['properties', 'name, type, seen by'], ['records', 'name, seen by, columns']])
  for (const { file, head } of tables.filter(each => each.table == table && each.head.join(', ') != columns))
    found.push(`${file}:1: the first line must name the columns, separated by tabs: ${columns}`);
const namesOf = rows => new Set(rows.map(({ cells }) => cells[0]));

// ---- properties and records: their types, and who sees them

const types = ['byte', 'short', 'int', 'long', 'float', 'double', 'string', 'object'];
const checkType = (place, type) => types.includes(type.replace(/\+$/, '')) || found.push(`${place}: there is no type "${type}"${orNearest(type, types)}`);
const checkSeer = (place, seer) => ['all', 'owner'].includes(seer) || found.push(`${place}: "${seer}" must be "all" or "owner"`);
for (const { place, cells: [, type, seer] } of properties) checkType(place, type), checkSeer(place, seer);
for (const { place, cells: [, seer, columns] } of records) {
  checkSeer(place, seer);
  for (const column of columns.split(',')) checkType(place, column.trim().split(' ')[0].replace(/\+$/, ''));
}

// ---- each record has one struct, which names its columns

const structOf = new Map();
for (const { place, 1: name } of matches(sources, /\bRECORD\(\s*"(\w+)"/g)) {
  if (!/^vir_/.test(name) && !namesOf(records).has(name)) // these come with their columns
    found.push(`${place}: no records.tsv of content/sandbox has "${name}"${orNearest(name, namesOf(records))}`);
  if (structOf.has(name)) found.push(`${place}: the record "${name}" has a struct already, at ${structOf.get(name)}`);
  else structOf.set(name, place);
}
for (const { place, cells: [name] } of records)
  if (!structOf.has(name))
    found.push(`${place}: "${name}" needs a struct in client/records. rows.h there shows how`);
for (const { place, 1: name } of matches(sources, /(?<!\bRECORD\(\s*)"(\w+)"/g))
  if (structOf.has(name))
    found.push(`${place}: use the struct at ${structOf.get(name)} for the columns of "${name}", not their numbers`);

// ---- values of system_cfg

const numbers = new Set(rowsOf('system_cfg').map(({ Domain, Key }) => `${Domain}, ${Key}`));
const ofOtherServers = ['HuanYeRandom, RandomEvent', 'StartGroup, ruleid'];
for (const { place, 1: domain, 2: key } of matches(sources, /\bSystemValue\("(\w+)", "(\w+)"\)/g))
  if (![...numbers, ...ofOtherServers].includes(`${domain}, ${key}`))
    found.push(`${place}: no system_cfg.tsv has "${domain}, ${key}"${orNearest(`${domain}, ${key}`, numbers)}`);
for (const { place, 1: domain, 2: key } of matches(sources, /\bParse(?:Int|Long|Double)\(SystemValue\("(\w+)", "(\w+)"\)/g))
  for (const { file, Value } of rowsOf('system_cfg').filter(row => row.Domain == domain && row.Key == key))
    if (!/^-?\d*\.?\d*$/.test(Value))
      found.push(`${file}: "${domain}, ${key}" is "${Value}", and ${place} reads a number`);

// ---- red points

const points = new Set(rowsOf('red_point_cfg').map(row => row.ID));
for (const { place, text, index, 1: lit } of matches(within('sandbox/answers'), /\bLight(?:For)?\((?:\w+, )??(\w+|\{[\w, ]+\}), /g))
  for (const point of lit.match(/\w+/g)) {
    const number = /^\d/.test(point) ? point : [...text.slice(0, index).matchAll(new RegExp(`\\b${point} = (\\d+)`, 'g'))].at(-1)?.[1];
    if (number && !points.has(number)) found.push(`${place}: players can't see red point ${number}: add it to a red_point_cfg.tsv`);
  }

// ---- buttons of functions that unlock at a level; without a row they are open to everybody

const buttons = new Set(rowsOf('button_control_cfg').map(({ Panel, Button }) => `${Panel}, ${Button.replace(/.*\//, '')}`));
for (const { place, 1: panel, 2: button } of matches(sources, /\bIsLocked\("(\w+)", "([^"]+)"/g))
  if (!buttons.has(`${panel}, ${button}`))
    found.push(`${place}: no button_control_cfg.tsv has the button "${panel}, ${button}"${orNearest(`${panel}, ${button}`, buttons)}`);

// ---- people who open a screen must be in some place

const somewhere = [...files('content/places', /\.json$/), ...files('content/documents', /\.xml$/)].map(read).join('') + sources.map(({ text }) => text).join('');
for (const { place, cells: [name, number, , opens] } of linesOf('npcs'))
  if (opens && !somewhere.includes(`"${name}"`) && !somewhere.includes(`"${number}"`))
    found.push(`${place}: ${name} opens ${opens}, but is in no layout of content/places`);

// ---- the folders of a feature have the same name everywhere

const folders = room => readdirSync(room, { withFileTypes: true }).filter(entry => entry.isDirectory()).map(entry => entry.name);
const features = new Set(folders('client/features'));
const called = [
  ...['content/panels', 'content/sandbox', 'content/tables'].flatMap(room => folders(room).map(name => `${room}/${name}`)),
  ...files('content/texts', /\.tsv$/),
  ...readdirSync('sandbox/answers').map(name => `sandbox/answers/${name}`),
];
for (const path of called) {
  const name = nameOf(path), like = [name.replace(/s$/, ''), `${name}s`, name.replaceAll('_', '')].find(other => other != name && features.has(other));
  if (!features.has(name) && like) found.push(`${path}: the feature is called "${like}" in client/features`);
}
const rooms = new Set([...folders('client'), ...folders('client/kits'), ...features]);
for (const name of folders('content/panels'))
  if (!rooms.has(name))
    found.push(`content/panels/${name}: client/features has no folder of that name, so ./test ${name} leaves its screens out${orNearest(name, features)}`);

for (const line of found) console.error(line);
process.exit(found.length || !properties.length || !records.length ? 1 : 0);
