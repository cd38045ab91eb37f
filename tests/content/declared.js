// What a feature declares in content/sandbox, and what it is called everywhere: a slip there shows nothing, or an empty
// place.
import { readdirSync } from 'node:fs';

import { files, matches, nameOf, orNearest, placeOf, read, rowsOf, sources, tables, wholeFrom, within } from './content.js';

const found = [];
const linesOf = name =>
  files('content/sandbox', new RegExp(`^${name}\\.tsv$`)).flatMap(file =>
    read(file)
      .split('\n')
      .map((line, i) => ({ place: `${file}:${i + 1}`, cells: line.split('\t') }))
      .filter(({ cells }) => cells[0] && !cells[0].startsWith('#') && cells[0] != 'name')
      .filter(({ place, cells }) => !/properties|records/.test(name) || cells[2] || !found.push(`${place}: a cell is missing; between cells stand tabs`)),
  );
const properties = linesOf('properties'), records = linesOf('records');
for (const [table, columns] of [['properties', 'name, type, seen by'], ['records', 'name, seen by, columns']])
  for (const { file, head } of tables.filter(each => each.table == table && each.head.join(', ') != columns))
    found.push(`${file}:1: the first line names the columns, with tabs between: ${columns}`);
const namesOf = rows => new Set(rows.map(({ cells }) => cells[0]));

// ---- properties and records: kinds of values, who sees them

const types = ['byte', 'short', 'int', 'long', 'float', 'double', 'string', 'object'];
const checkType = (place, type) => types.includes(type.replace(/\+$/, '')) || found.push(`${place}: there are no values of type "${type}"${orNearest(type, types)}`);
const checkSeer = (place, seer) => ['all', 'owner'].includes(seer) || found.push(`${place}: "${seer}" sees it; who does is "all" or "owner"`);
for (const { place, cells: [, type, seer] } of properties) checkType(place, type), checkSeer(place, seer);
for (const { place, cells: [, seer, columns] } of records) {
  checkSeer(place, seer);
  for (const column of columns.split(',')) checkType(place, column.trim().split(' ')[0].replace(/\+$/, ''));
}

// ---- each record has one struct, which names its columns

const structOf = new Map();
for (const { place, 1: name } of matches(sources, /\bRECORD\(\s*"(\w+)"/g)) {
  if (!/^vir_/.test(name) && !namesOf(records).has(name)) // those are sent with their columns
    found.push(`${place}: no records.tsv of content/sandbox has "${name}"${orNearest(name, namesOf(records))}`);
  if (structOf.has(name)) found.push(`${place}: the record "${name}" has a struct already, at ${structOf.get(name)}`);
  else structOf.set(name, place);
}
for (const { place, cells: [name] } of records)
  if (!structOf.has(name))
    found.push(`${place}: "${name}" has no struct in client/records, see rows.h there: its columns would be counted by hand`);
for (const { place, 1: name } of matches(sources, /(?<!\bRECORD\(\s*)"(\w+)"/g))
  if (structOf.has(name))
    found.push(`${place}: the struct at ${structOf.get(name)} names the columns of "${name}", which are counted by hand here`);

// ---- properties that are read or set as another type

const typeOf = new Map(properties.map(({ cells: [name, type] }) => [name, type.replace('+', '')]));
for (const { place, 1: name } of matches(sources, /(?:\bGetPropString|\bp(?:layer)?\.Text)\("(\w+)"/g))
  if (!['string', 'object', undefined].includes(typeOf.get(name)))
    found.push(`${place}: "${name}" is no text, so this is empty: its type is ${typeOf.get(name)}`);
for (const { place, 1: name } of matches(sources, /\bGetPropInt\("(\w+)"/g))
  if (typeOf.get(name) == 'long')
    found.push(`${place}: "${name}" is a long, and an int may be too small for it: GetPropLong`);
for (const { place, 1: before, 2: name = before } of matches(sources, /(?:\.|->)Int\("(\w+)"\)[^;{}]*\bNow\(\)|\bNow\(\)[^;{}]*(?:\.|->)Int\("(\w+)"\)/g))
  if (typeOf.get(name) == 'long')
    found.push(`${place}: "${name}" is a long, and an int too small for times: Long("${name}")`);
for (const { place, 1: name } of matches(sources, /\.Set\("(\w+)", (?:\w+(?:\.|->))?world\.Now\(\)/g))
  if (typeOf.get(name) == 'int')
    found.push(`${place}: a time is too large for "${name}", an int: long in ${properties.find(({ cells }) => cells[0] == name).place}`);

for (const { place } of matches(within('sandbox'), /\bint(?:32_t)?\((?:\w+(?:\.|->))*world\.Now\(\)(?: [-+] [\w']+)?\)/g))
  found.push(`${place}: a time is too large for an int: int64_t, which is a long in content/sandbox`);

// ---- values of a command, message or record that its last line doesn't name: they never arrive

const checkNamed = (place, name, macro, struct, named) => new RegExp(`\\b${name}\\b`).test(named) || found.push(`${place}: "${name}" never arrives: ${macro} of ${struct} doesn't name it`);
for (const { file, text, index, 1: struct, 2: members, 3: macro, 4: named } of matches(sources, /^struct (\w+)[^;{]*\{\n((?:(?!\n\}|\bstruct )[^])*?)\b((?:SUB)?(?:COMMAND|MESSAGE)|RECORD)\(([^;]*)\);/gm))
  for (const [line, , rest] of members.matchAll(/^  (?!static|using|friend|return)([\w:]+(?:<[^;=]*>)?) (\w+(?: = [^;(]*|\{[^;]*\})?(?:, \w+[^;(]*)?);/gm))
    for (const [, name] of rest.matchAll(/(?:^|, )(\w+)(?=$|,| =|\{)/g))
      checkNamed(placeOf(file, text, text.indexOf(line, index)), name, macro, struct, named);
for (const { place, 1: struct, 2: members, 3: macro, 4: named } of matches(sources, /^struct (\w+)[^;{\n]*\{ (.*?)\b((?:SUB)?(?:COMMAND|MESSAGE)|RECORD)\((.*?)\); \}/gm)) // those of one line
  for (const [, name] of members.matchAll(/[\w>,] ([a-zA-Z]\w*)(?= = [^;,]*[;,]|[;,]|\{[^{}]*\}[;,])/g))
    checkNamed(place, name, macro, struct, named);

// ---- commands without the value by which their answer finds something

const keysOf = new Map(); // of each command, with the place of that answer
for (const { place, text, index, 1: command } of matches(within('sandbox/answers'), /\bOn<(\w+)>(?=\()/g)) {
  const keys = wholeFrom(text, index).matchAll(/\b(?:Find\w*|Has|GetConfig|RemoveOf)\((?:[^;()]*, )?wish\.(\w+)\)|\{\.\w+ = wish\.(\w+)\b/g);
  keysOf.set(command, { answer: place, keys: new Set([...keys].map(([, key, first]) => key ?? first)) });
}
for (const { place, 1: command, 2: given = '' } of matches(within('client'), /\bSend\((\w+)\{(\.[^;]*)?\}\)/g))
  for (const key of keysOf.get(command)?.keys ?? [])
    if (!given.includes(`.${key} = `))
      found.push(`${place}: ${command} goes without its ${key}, which is read at ${keysOf.get(command).answer}: Send(${command}{.${key} = ...})`);

// ---- numbers of the game

const numbers = new Set(rowsOf('system_cfg').map(({ Domain, Key }) => `${Domain}, ${Key}`));
const ofOtherServers = ['HuanYeRandom, RandomEvent', 'StartGroup, ruleid'];
for (const { place, 1: domain, 2: key } of matches(sources, /\bSystemValue\("(\w+)", "(\w+)"\)/g))
  if (![...numbers, ...ofOtherServers].includes(`${domain}, ${key}`))
    found.push(`${place}: no system_cfg.tsv has "${domain}, ${key}"${orNearest(`${domain}, ${key}`, numbers)}`);
for (const { place, 1: domain, 2: key } of matches(sources, /\bParse(?:Int|Long|Double)\(SystemValue\("(\w+)", "(\w+)"\)/g))
  for (const { file, Value } of rowsOf('system_cfg').filter(row => row.Domain == domain && row.Key == key))
    if (!/^-?\d*\.?\d*$/.test(Value))
      found.push(`${file}: "${domain}, ${key}" is "${Value}", and ${place} reads a number`);

// ---- prices, {Silver, row->Price}: of nothing, when the cell is left empty

const currencies = sources.map(({ text }) => text.match(/enum class CapitalType[^{]*\{([^}]*)\}/)?.[1] ?? '').join('').match(/\b[A-Z]\w+/g);
const prices = new RegExp(`\\{(?:CapitalType::)?(?:${currencies.join('|')}), (?:int64_t\\()?\\w+(?:->|\\.)([A-Z]\\w*)\\)?(?: \\* \\w+)?\\}`, 'g');
for (const { place, text, index, 1: column } of matches(sources, prices)) {
  if (/\b(Give|Reward|ShowItems)\(/.test(text.slice(text.lastIndexOf(';', index), index))) continue; // a prize may leave it out
  const priced = tables.filter(({ head }) => head.includes(column));
  if (!priced.length) found.push(`${place}: no table has a column ${column}, so this costs nothing`);
  for (const { file, head, rows } of priced)
    for (const row of rows.filter(row => !(row[head.indexOf(column)] > 0)))
      found.push(`${file}: ${row[0]} has no ${column}, which is a price in ${place}: it costs nothing`);
}

// ---- red points

const points = new Set(rowsOf('red_point_cfg').map(row => row.ID));
for (const { place, text, index, 1: lit } of matches(within('sandbox/answers'), /\bLight(?:For)?\((?:\w+, )??(\w+|\{[\w, ]+\}), /g))
  for (const point of lit.match(/\w+/g)) {
    const number = /^\d/.test(point) ? point : [...text.slice(0, index).matchAll(new RegExp(`\\b${point} = (\\d+)`, 'g'))].at(-1)?.[1];
    if (number && !points.has(number)) found.push(`${place}: no red_point_cfg.tsv has ${number}, so nobody sees it lit`);
  }

// ---- functions that open at a level, by their buttons: what no table has is open for everybody

const buttons = new Set(rowsOf('button_control_cfg').map(({ Panel, Button }) => `${Panel}, ${Button.replace(/.*\//, '')}`));
for (const { place, 1: panel, 2: button } of matches(sources, /\bIsLocked\("(\w+)", "([^"]+)"/g))
  if (!buttons.has(`${panel}, ${button}`))
    found.push(`${place}: no button_control_cfg.tsv has the button "${panel}, ${button}"${orNearest(`${panel}, ${button}`, buttons)}`);

// ---- what a player may do so many times a day

const counted = new Map(), asked = new Map();
for (const { place, 1: more, 2: what, 3: isSet } of matches(sources, /(\+\+|int& \w+ = )?\bToday\([^"();]*(?:\([^"();]*\)[^"();]*)*"([^"]+)"\)(\s*[-+]?=(?!=)|\+\+)?/g))
  (more || isSet ? counted : asked).set(what, place);
for (const [what, place] of asked)
  if (!counted.has(what))
    found.push(`${place}: Today "${what}" is read, and nothing counts it${orNearest(what, counted.keys())}`);
const both = [...asked.keys()].filter(what => counted.has(what));
for (const [what, place] of counted)
  if (!asked.has(what) && orNearest(what, both))
    found.push(`${place}: Today "${what}" is counted, and nothing reads it${orNearest(what, both)}`);

// ---- whoever opens a screen stands somewhere

const somewhere = [...files('content/places', /\.json$/), ...files('content/documents', /\.xml$/)].map(read).join('') + sources.map(({ text }) => text).join('');
for (const { place, cells: [name, number, , opens] } of linesOf('npcs'))
  if (opens && !somewhere.includes(`"${name}"`) && !somewhere.includes(`"${number}"`))
    found.push(`${place}: nobody called ${name} stands in a layout of content/places, who opens ${opens}`);

// ---- a feature's folder has one name everywhere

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
