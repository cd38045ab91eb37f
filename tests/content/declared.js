// What a feature declares in content/sandbox, and what it is called everywhere: a slip there shows nothing, or an empty
// place.
import { readdirSync } from 'node:fs';

import { files, nameOf, orNearest, placeOf, read, rowsOf, sources, tables, texts } from './content.js';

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
const namesOf = rows => new Set(rows.map(({ cells }) => cells[0]));

// ---- properties and records: kinds of values, who sees them, and that the code's records are there

const types = ['byte', 'short', 'int', 'long', 'float', 'double', 'string', 'object'];
const checkType = (place, type) => types.includes(type.replace(/\+$/, '')) || found.push(`${place}: there are no values of type "${type}"${orNearest(type, types)}`);
const checkSeer = (place, seer) => ['all', 'owner'].includes(seer) || found.push(`${place}: "${seer}" sees it; who does is "all" or "owner"`);
for (const { place, cells: [, type, seer] } of properties) checkType(place, type), checkSeer(place, seer);
for (const { place, cells: [, seer, columns] } of records) {
  checkSeer(place, seer);
  for (const column of columns.split(',')) checkType(place, column.trim().split(' ')[0].replace(/\+$/, ''));
}
for (const { file, text } of sources)
  for (const { index, 1: name } of text.matchAll(/\bRECORD\(\s*"(?!vir_)(\w+)"/g)) // those are sent with their columns
    if (!namesOf(records).has(name)) found.push(`${placeOf(file, text, index)}: no records.tsv of content/sandbox has "${name}"${orNearest(name, namesOf(records))}`);

const ofStruct = new Map();
for (const { file, text } of sources)
  for (const { index, 1: name } of text.matchAll(/\bRECORD\(\s*"(\w+)"/g))
    if (ofStruct.has(name)) found.push(`${placeOf(file, text, index)}: the record "${name}" has a struct already, at ${ofStruct.get(name)}`);
    else ofStruct.set(name, placeOf(file, text, index));
for (const { place, cells: [name] } of records)
  if (!ofStruct.has(name)) found.push(`${place}: "${name}" has no struct in client/records, see rows.h there: its columns would be counted by hand`);
for (const { file, text } of sources)
  for (const { index, 1: name } of text.matchAll(/(?<!\bRECORD\(\s*)"(\w+)"/g))
    if (ofStruct.has(name)) found.push(`${placeOf(file, text, index)}: the struct at ${ofStruct.get(name)} names the columns of "${name}", which are counted by hand here`);

const kindOf = new Map(properties.map(({ cells: [name, type] }) => [name, type.replace('+', '')]));
for (const { file, text } of sources)
  for (const { index, 1: name } of text.matchAll(/(?:\bGetPropString|\bp(?:layer)?\.Text)\("(\w+)"/g))
    if (!['string', 'object', undefined].includes(kindOf.get(name))) found.push(`${placeOf(file, text, index)}: "${name}" is no text, so this is empty: its type is ${kindOf.get(name)}`);
for (const { file, text } of sources) {
  for (const { index, 1: name } of text.matchAll(/\bGetPropInt\("(\w+)"/g))
    if (kindOf.get(name) == 'long') found.push(`${placeOf(file, text, index)}: "${name}" is a long, and an int may be too small for it: GetPropLong`);
  for (const { index, 1: before, 2: behind } of text.matchAll(/(?:\.|->)Int\("(\w+)"\)[^;{}]*\bNow\(\)|\bNow\(\)[^;{}]*(?:\.|->)Int\("(\w+)"\)/g))
    if (kindOf.get(before ?? behind) == 'long') found.push(`${placeOf(file, text, index)}: "${before ?? behind}" is a long, and an int too small for times: Long("${before ?? behind}")`);
  for (const { index, 1: name } of text.matchAll(/\.Set\("(\w+)", (?:\w+(?:\.|->))?world\.Now\(\)/g))
    if (kindOf.get(name) == 'int') found.push(`${placeOf(file, text, index)}: a time is too large for "${name}", an int: long in ${properties.find(({ cells }) => cells[0] == name).place}`);
}

// ---- values of a command, message or record that its last line doesn't name: they never arrive

for (const { file, text } of sources)
  for (const { index, 1: struct, 2: members, 3: macro, 4: named } of text.matchAll(/^struct (\w+)[^;{]*\{\n((?:(?!\n\}|\bstruct )[^])*?)\b((?:SUB)?(?:COMMAND|MESSAGE)|RECORD)\(([^;]*)\);/gm))
    for (const [line, , rest] of members.matchAll(/^  (?!static|using|friend|return)([\w:]+(?:<[^;=]*>)?) (\w+(?: = [^;(]*|\{[^;]*\})?(?:, \w+[^;(]*)?);/gm))
      for (const [, name] of rest.matchAll(/(?:^|, )(\w+)(?=$|,| =|\{)/g))
        if (!new RegExp(`\\b${name}\\b`).test(named))
          found.push(`${placeOf(file, text, text.indexOf(line, index))}: "${name}" never arrives: ${macro} of ${struct} doesn't name it`);
for (const { file, text } of sources) // the same for structs of one line
  for (const { index, 1: struct, 2: members, 3: macro, 4: named } of text.matchAll(/^struct (\w+)[^;{\n]*\{ (.*?)\b((?:SUB)?(?:COMMAND|MESSAGE)|RECORD)\((.*?)\); \}/gm))
    for (const [, name] of members.matchAll(/[\w>,] ([a-zA-Z]\w*)(?= = [^;,]*[;,]|[;,]|\{[^{}]*\}[;,])/g))
      if (!new RegExp(`\\b${name}\\b`).test(named)) found.push(`${placeOf(file, text, index)}: "${name}" never arrives: ${macro} of ${struct} doesn't name it`);

// ---- sheets that show a property

for (const file of files('content/panels', /\.sheet$/))
  for (const { index, 1: name } of read(file).matchAll(/\bproperty=(\w+)/g))
    if (!namesOf(properties).has(name)) found.push(`${placeOf(file, read(file), index)}: there is no property "${name}"${orNearest(name, namesOf(properties))}`);

// ---- cells of sheets, whose class fills them

const words = new Set(sources.flatMap(({ text }) => text.match(/\b\w+Cell\w*|\b[A-Z]\w+/g) ?? []));
for (const file of files('content/panels', /\.sheet$/))
  for (const { index, 1: name } of read(file).matchAll(/^cell (\w+)\b(?!=)/gm))
    if (!words.has(name)) found.push(`${placeOf(file, read(file), index)}: no list has cells "${name}"${orNearest(name, words)}`);

const cells = new Map(); // { file, body, index } of those in sheets
for (const file of files('content/panels', /\.sheet$/)) {
  cells.set(nameOf(file), { file, body: read(file), index: 0 });
  for (const { index, 0: body, 1: name } of read(file).matchAll(/^cell (\w+)\b(?!=).*\n(?:[ #].*\n|\n)*/gm)) cells.set(name, { file, body, index });
}
for (const { text } of sources)
  for (const [, rows] of text.matchAll(/\bChosenRows<[^;]*> (\w+);/g))
    for (const [, list] of text.includes(`${rows}.Choose`) ? text.matchAll(new RegExp(`\\b${rows}\\.Use\\((?:\\w+\\.)*(\\w+),`, 'g')) : []) {
      const cell = cells.get(new RegExp(`\\bWIDGET\\(\\w+, ${list}, (\\w+)`).exec(text)?.[1]);
      if (cell && !/\b(chosen|slot)\b/.test(cell.body)) found.push(`${placeOf(cell.file, read(cell.file), cell.index)}: nobody sees which row is chosen: "chosen: chosen hidden" in this cell shows it`);
    }

// ---- buttons of sheets that neither say what a tap does nor have a name that their class knows

const client = sources.filter(({ file }) => file.startsWith('client'));
const wordsNear = file => { // of its class, its folder, its base, and of whoever names it
  const panel = nameOf(file), its = client.find(({ text }) => text.includes(`\nclass ${panel} `)),
    folder = its?.file.replace(/[^/]*$/, ''), base = its?.text.match(new RegExp(`\\nclass ${panel} [^{]*public (\\w+)`))?.[1];
  const near = client.filter(({ file, text }) => text.includes(panel) || (folder && file.startsWith(folder)) || (base && text.includes(`\nclass ${base} `)));
  return new Set(near.flatMap(({ text }) => text.replace(/\bWIDGET\(\w+, \w+\);/g, '').match(/\w+/g) ?? []));
};
for (const file of files('content/panels', /\.sheet$/)) {
  const silent = [...read(file).matchAll(/^ *(?:(\w+): )?(?:(?:slot_)?button\b|function ")(.*)/gm)].filter(([, , values]) => !/\b(click|opens|select|press|function|link)=/.test(values));
  const known = silent.length ? wordsNear(file) : new Set();
  for (const { index, 1: name } of silent)
    if (!known.has(name) && !known.has(name?.replace(/\d+$/, '')))
      found.push(`${placeOf(file, read(file), index)}: nothing happens at a tap on this button: click=, opens= or SetBtnClick on a WIDGET of that name says what does`);
}

// ---- and those that do two things: what their sheet says, and what their class adds

const sheetOf = new Map(files('content/panels', /\.sheet$/).map(file => [nameOf(file), file]));
for (const { file, text } of client)
  for (const { index, 0: own, 1: panel } of text.matchAll(/^class (\w+)\b[^;{]*\{[^]*?\n\};/gm))
    for (const { index: at, 1: name } of sheetOf.has(panel) ? own.matchAll(/\b(?:SetBtnClick|SpendOnClick)\(ui\.(\w+),/g) : []) {
      const sheet = read(sheetOf.get(panel)), line = sheet.search(new RegExp(`^ *${name}: .*\\b(click|opens)=`, 'm'));
      if (line >= 0) found.push(`${placeOf(file, text, index + at)}: a tap on ${name} does this, and what stands at ${placeOf(sheetOf.get(panel), sheet, line)}`);
    }

// ---- buttons of the menu: two of one name that aren't the same, and one says nothing of what it opens

const menu = 'content/panels/hud/CityFunctionIconUIPanel.sheet', signs = new Map();
for (const { index, 1: name, 2: icon } of read(menu).matchAll(/\w*function (?:timed )?"([^"]+)" icon=("[^"]+"|\w+)/g))
  if (signs.has(name) && signs.get(name) != icon) found.push(`${placeOf(menu, read(menu), index)}: another button is called "${name}" already`);
  else signs.set(name, icon);

// ---- files that nobody reads

for (const file of files('content/texts', /(?<!\.tsv|\.md)$/)) found.push(`${file}: nobody reads this; texts stand in files that end with .tsv`);

// ---- sheets: two of one name side by side, of which the class finds the first; lists without a height, whose rows nobody
// sees, unless the column around them is as high as they are

for (const file of files('content/panels', /\.sheet$/)) {
  const levels = []; // of indents, each with the names that stand there
  read(file).split('\n').forEach((line, i) => {
    const [, indent, name] = /^( *)(?:(\w+):|[^\s#])/.exec(line) ?? [];
    if (indent === undefined) return;
    while (levels.at(-1)?.depth > indent.length) levels.pop();
    if (levels.at(-1)?.depth != indent.length) levels.push({ depth: indent.length, names: new Map() });
    levels.at(-1).line = line;
    const around = levels.at(-2)?.line ?? '';
    if (/^ *(\w+: )?list\b(?!.*\b(grow|height|area)\b)/.test(line) && /^ *(\w+: )?column\b(?!.*\bat=)/.test(around))
      found.push(`${file}:${i + 1}: this list has no height, so nobody sees its rows: grow, or height=400`);
    const { names } = levels.at(-1);
    if (names.has(name)) found.push(`${file}:${i + 1}: there is a "${name}" already, at line ${names.get(name)}`);
    else if (name) names.set(name, i + 1);
  });
}

// ---- marks of texts that nothing closes: all that follows is coloured, too

for (const file of files('content/texts', /\.tsv$/))
  read(file).split('\n').forEach((line, i) => {
    for (const tag of ['color', 'size', 'b', 'i'])
      if (line.split(new RegExp(`<${tag}\\b`)).length != line.split(`</${tag}>`).length) found.push(`${file}:${i + 1}: each <${tag}> needs a </${tag}>`);
  });

// ---- texts with places for values, {0}, that are given more or fewer

const placesIn = text => Math.max(0, ...[...text.matchAll(/\{(\d+)/g)].map(([, place]) => +place + 1));
const countOf = values => (values.trim() ? values.replace(/"(?:\\.|[^"\\])*"|\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\)|\{[^{}]*\}|\[[^\]]*\]|<[\w:, ]*>/g, '').split(',').length : 0);
const placeOfText = key => {
  for (const file of files('content/texts', /\.tsv$/)) {
    const line = read(file).split('\n').findIndex(line => line.startsWith(`${key}\t`));
    if (line >= 0) return `${file}:${line + 1}`;
  }
};
const fills = /\b(GetLanguageThenFormat|SetLanguageTextFormat|ShowSystemMessageByLanguage|Notice|Inform|Format|SetTextFormat)\((?:[^()";]*,)?\s*(?:(?:GameItemUtil::)?GetLanguage(?:Text)?\()?"(\w+)"\)?(?:,\s*\{((?:[^{}]|\{[^{}]*\})*)\})?\)/g;
for (const { file, text } of sources)
  for (const { index, 1: call, 2: key, 3: values = '' } of text.matchAll(fills)) {
    const places = placesIn(texts.get(key) ?? ''), given = countOf(values);
    const isForNothing = given && !places && texts.get(key) && call != 'SetLanguageTextFormat'; // other texts may want it there
    if (given < places || isForNothing)
      found.push(`${placeOf(file, text, index)}: the text "${key}", at ${placeOfText(key)}, has ${places ? `{${places - 1}}` : 'no {0}'}, and is given ${given || 'no'} value${given == 1 ? '' : 's'}`);
  }
for (const { file, text } of sources)
  for (const { index, 1: key } of text.matchAll(/(?<!\bFormat\((?:GameItemUtil::)?)\bGetLanguage(?:Text)?\("(\w+)"\)/g))
    if (placesIn(texts.get(key) ?? '')) found.push(`${placeOf(file, text, index)}: the text "${key}" has {0}, which GetLanguageThenFormat fills`);
for (const { file, text } of sources)
  for (const { index, 1: look, 2: key } of text.matchAll(/\bShowTime\w+\([^;]*?\{([^;{}]*)\.text = "(\w+)"/g))
    if (!/Parts/.test(look) && placesIn(texts.get(key) ?? '') > 1) found.push(`${placeOf(file, text, index)}: the text "${key}" has {${placesIn(texts.get(key)) - 1}}, and the time stands at {0}`);

// ---- numbers of the game

const numbers = new Set(rowsOf('system_cfg').map(({ Domain, Key }) => `${Domain}, ${Key}`));
const ofOtherServers = ['HuanYeRandom, RandomEvent', 'StartGroup, ruleid'];
for (const { file, text } of sources)
  for (const { index, 1: domain, 2: key } of text.matchAll(/\bSystemValue\("(\w+)", "(\w+)"\)/g))
    if (![...numbers, ...ofOtherServers].includes(`${domain}, ${key}`))
      found.push(`${placeOf(file, text, index)}: no system_cfg.tsv has "${domain}, ${key}"${orNearest(`${domain}, ${key}`, numbers)}`);
for (const { file, text } of sources)
  for (const { index, 1: domain, 2: key } of text.matchAll(/\bParse(?:Int|Long|Double)\(SystemValue\("(\w+)", "(\w+)"\)/g))
    for (const { file: table, Value } of rowsOf('system_cfg').filter(row => row.Domain == domain && row.Key == key))
      if (!/^-?\d*\.?\d*$/.test(Value)) found.push(`${table}: "${domain}, ${key}" is "${Value}", and ${placeOf(file, text, index)} reads a number`);

// ---- prices, {Silver, row->Price}: of nothing, when the cell is left empty

const currencies = sources.map(({ text }) => text.match(/enum class CapitalType[^{]*\{([^}]*)\}/)?.[1] ?? '').join('').match(/\b[A-Z]\w+/g);
for (const { file, text } of sources)
  for (const { index, 1: column } of text.matchAll(new RegExp(`\\{(?:CapitalType::)?(?:${currencies.join('|')}), (?:int64_t\\()?\\w+(?:->|\\.)([A-Z]\\w*)\\)?(?: \\* \\w+)?\\}`, 'g'))) {
    if (/\b(Give|Reward|ShowItems)\(/.test(text.slice(text.lastIndexOf(';', index), index))) continue; // a prize may leave it out
    const priced = tables.filter(({ head }) => head.includes(column));
    if (!priced.length) found.push(`${placeOf(file, text, index)}: no table has a column ${column}, so this costs nothing`);
    for (const { file: table, head, rows } of priced)
      for (const row of rows.filter(row => !(row[head.indexOf(column)] > 0)))
        found.push(`${table}: ${row[0]} has no ${column}, which is a price in ${placeOf(file, text, index)}: it costs nothing`);
  }

// ---- red points

const points = new Set(rowsOf('red_point_cfg').map(row => row.ID));
for (const { file, text } of sources.filter(({ file }) => file.startsWith('sandbox/answers')))
  for (const { index, 1: point } of text.matchAll(/\bLight(?:For)?\((?:\w+, )??(\w+), /g)) {
    const number = /^\d/.test(point) ? point : [...text.slice(0, index).matchAll(new RegExp(`\\b${point} = (\\d+)`, 'g'))].at(-1)?.[1];
    if (number && !points.has(number)) found.push(`${placeOf(file, text, index)}: no red_point_cfg.tsv has ${number}, so nobody sees it lit`);
  }

// ---- functions that open at a level, by their buttons: what no table has is open for everybody

const buttons = new Set(rowsOf('button_control_cfg').map(({ Panel, Button }) => `${Panel}, ${Button.replace(/.*\//, '')}`));
for (const { file, text } of sources)
  for (const { index, 1: panel, 2: button } of text.matchAll(/\bIsLocked\("(\w+)", "([^"]+)"/g))
    if (!buttons.has(`${panel}, ${button}`)) found.push(`${placeOf(file, text, index)}: no button_control_cfg.tsv has the button "${panel}, ${button}"${orNearest(`${panel}, ${button}`, buttons)}`);

// ---- what a player may do so many times a day

const counted = new Map(), asked = new Map();
for (const { file, text } of sources)
  for (const { index, 1: more, 2: what, 3: isSet } of text.matchAll(/(\+\+|int& \w+ = )?\bToday\([^"();]*(?:\([^"();]*\)[^"();]*)*"([^"]+)"\)(\s*[-+]?=(?!=)|\+\+)?/g))
    (more || isSet ? counted : asked).set(what, placeOf(file, text, index));
for (const [what, place] of asked) if (!counted.has(what)) found.push(`${place}: Today "${what}" is read, and nothing counts it${orNearest(what, counted.keys())}`);
const both = [...asked.keys()].filter(what => counted.has(what));
for (const [what, place] of counted)
  if (!asked.has(what) && orNearest(what, both)) found.push(`${place}: Today "${what}" is counted, and nothing reads it${orNearest(what, both)}`);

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
  if (!rooms.has(name)) found.push(`content/panels/${name}: client/features has no folder of that name, so ./test ${name} leaves its screens out${orNearest(name, features)}`);

for (const line of found) console.error(line);
process.exit(found.length || !properties.length || !records.length ? 1 : 0);
