// Reports parts of sheets that do nothing when tapped, do two things, or are never visible.
import { files, linesOf, matches, nameOf, orNearest, placeOf, rowsOf, sheets, sources, tables, wholeFrom, within } from './content.js';

const found = [], client = within('client');

// ---- properties that a sheet shows

const properties = new Set(tables.filter(({ table }) => table == 'properties').flatMap(({ rows }) => rows.map(row => row[0])));
for (const { place, 1: name } of matches(sheets, /\bproperty=(\w+)/g))
  if (!properties.has(name)) found.push(`${place}: there is no property "${name}"${orNearest(name, properties)}`);

// ---- cells need a class that fills them; if players choose a row, the cell must show the chosen one

const words = new Set(sources.flatMap(({ text }) => text.match(/\b\w+Cell\w*|\b[A-Z]\w+/g) ?? []));
const cells = new Map(sheets.map(({ file, text }) => [nameOf(file), { place: `${file}:1`, body: text }]));
for (const { place, 0: body, 1: name } of matches(sheets, /^cell (\w+)\b(?!=).*\n(?:[ #].*\n|\n)*/gm)) {
  if (!words.has(name)) found.push(`${place}: no list has cells "${name}"${orNearest(name, words)}`);
  cells.set(name, { place, body });
}
for (const { text, 1: rows } of matches(sources, /\bChosenRows<[^;]*> (\w+);/g))
  for (const [, list] of text.includes(`${rows}.Choose`) ? text.matchAll(new RegExp(`\\b${rows}\\.Use\\((?:\\w+\\.)*(\\w+),`, 'g')) : []) {
    const cell = cells.get(new RegExp(`\\bWIDGET\\(\\w+, ${list}, (\\w+)`).exec(text)?.[1]);
    if (cell && !/\b(chosen|slot|forged_card)\b/.test(cell.body))
      found.push(`${cell.place}: players can't see which row is chosen. Add "chosen: chosen hidden" to this cell`);
  }

// ---- buttons that do nothing: they have neither an action nor a name that their class uses

const codeNear = panel => { // of the panel's class, its folder and its base, of code that names it, and of general buttons
  const its = client.find(({ text }) => text.includes(`\nclass ${panel} `)), folder = its?.file.replace(/[^/]*$/, '');
  const base = its?.text.match(new RegExp(`\\nclass ${panel} [^{]*public (\\w+)`))?.[1];
  const ofBase = base && client.find(({ text }) => text.includes(`\nclass ${base} `))?.file.replace(/\w+$/, '');
  return client
    .filter(({ file, text }) => text.includes(panel) || (its && (file.startsWith(folder) || (ofBase && file.startsWith(ofBase)))) || file.startsWith('client/ui/buttons/'))
    .map(({ text }) => text)
    .join('');
};
const known = new Map(); // by panel
for (const { file, place, 1: own, 2: values } of matches(sheets, /^ *(?:(\w+): )?(?:(?:slot_)?button\b|function ")(.*)/gm)) {
  const name = /\bas=(\w+)/.exec(values)?.[1] ?? own; // the name that the class uses
  if (/\b(click|opens|select|press|function|link)=/.test(values)) continue;
  const panel = nameOf(file);
  if (!known.has(panel)) known.set(panel, new Set(codeNear(panel).replace(/\bWIDGET\(\w+, \w+\);/g, '').match(/\w+/g)));
  if (!known.get(panel).has(name) && !known.get(panel).has(name?.replace(/\d+$/, '')))
    found.push(`${place}: this button does nothing. Add click= or opens=, or call SetBtnClick on a WIDGET of that name`);
}

// ---- the menu: buttons have short names and uncoloured icons, and are hidden until it unfolds

const tints = new Map(files('content/pictures', /icons\.tsv$/).flatMap(linesOf).map(([name, , tint]) => [name, tint]));
const letters = 8;
for (const { place, 1: caption } of matches(sheets, /^ *\w+: function (?:\w+ )?"([^"]*)"/gm))
  if (caption.length > letters) found.push(`${place}: "${caption}" is too long for the menu: use at most ${letters} letters`);
for (const { place, 1: name, 2: icon } of matches(sheets, /^ *(\w+): function ".*?\bicon=(\w+|"[^"]+")/gm))
  if ((tints.get(icon.replaceAll('"', '')) ?? 'none') != 'none')
    found.push(`${place}: the icon of ${name} has a colour, unlike all others of the menu. Use one whose tint in icons.tsv is "none"`);

for (const { place, 1: name } of matches(sheets, /(?<=^right_icon: .*\n(?:  .*\n)*)  (\w+): function "(?!.*\bhidden\b)/gm))
  found.push(`${place}: players see ${name} while the menu is folded. Add "hidden"`);

// ---- hidden texts that the class fills but never shows

for (const { place, file, 1: name } of matches(sheets, /^ *(\w+): text\b.*\bhidden\b/gm)) {
  const code = codeNear(nameOf(file)), fills = new RegExp(`\\b(WIDGET\\(\\w+, |SetText\\w*\\(\\w+\\.)${name}\\b`, 'g');
  if (fills.test(code) && !new RegExp(`\\b${name}\\b`).test(code.replace(fills, '')))
    found.push(`${place}: players never see this: it is hidden. Show it with SetActive(ui.${name}, true)`);
}

// ---- buttons with two actions: one in the sheet, another in the class

const sheetOf = new Map(sheets.map(sheet => [nameOf(sheet.file), sheet]));
for (const { file, text, index, 0: own, 1: panel } of matches(client, /^class (\w+)\b[^;{]*\{[^]*?\n\};/gm))
  for (const { index: at, 1: name } of sheetOf.has(panel) ? own.matchAll(/\bSetBtnClick\(ui\.(\w+),/g) : []) {
    const [other] = matches([sheetOf.get(panel)], new RegExp(`^ *${name}: .*\\b(click|opens)=\\S`, 'gm'));
    if (other)
      found.push(`${placeOf(file, text, index + at)}: a tap on ${name} does this, and also what ${other.place} says`);
  }

// ---- buttons in a row that act on the chosen row instead of their own

for (const [cell, { body }] of cells)
  for (const [, handler] of body.startsWith('cell ') ? body.matchAll(/^ +(?:\w+: )?(?:slot_)?button\b.*\bclick=(\w+)/gm) : [])
    for (const { place, text, index } of matches(client, new RegExp(`\\bvoid (?:\\w+::)?${handler}\\([^;{}]*\\)[^;{}]*\\{`, 'g'))) {
      const does = text.includes(cell) ? wholeFrom(text, text.indexOf('{', index)) : '';
      if (/\.Chosen\(\)/.test(does) && !/\b(At|Choose)\(/.test(does))
        found.push(`${place}: each row of ${cell} has this button, but it acts on the chosen row. Use rows.At(button)`);
    }

// ---- the menu: two buttons with the same name and different icons

const signs = new Map();
for (const { place, 1: name, 2: icon } of matches([sheetOf.get('CityFunctionIconUIPanel')], /\w*function (?:timed )?"([^"]+)" icon=("[^"]+"|\w+)/g))
  if (signs.has(name) && signs.get(name) != icon) found.push(`${place}: another button is already called "${name}"`);
  else signs.set(name, icon);

// ---- conditions for buttons that the menu doesn't have

const ofMenu = new Set([...matches([sheetOf.get('CityFunctionIconUIPanel')], /(?:^ *(?=\w+: )|\bas=)(\w+)/gm)].map(match => match[1]));
const conditions = [...matches(client, /(?<=^  conditions_ = \{\n(?:   .*\n|\n)*) {6}\{"(\w+)"/gm)];
for (const { place, 1: name } of conditions)
  if (!ofMenu.has(name)) found.push(`${place}: the menu has no button "${name}"${orNearest(name, ofMenu)}`);

// ---- purses with the picture of another currency

const pictures = new Map(rowsOf('capital_cfg').map(row => [row.CapitalProp, row.Photo]));
for (const { place, 1: icon, 2: property } of matches(sheets, /\bpurse icon="?([^"=]+?)"? property=(\w+)/g))
  if (pictures.has(property) && pictures.get(property) != icon)
    found.push(`${place}: the picture of ${property} is "${pictures.get(property)}"`);

// ---- nodes with the same name side by side, of which the class only finds the first;
// lists without a height, whose rows are invisible unless the column around them is as high as its contents

for (const { file, text } of sheets) {
  const levels = []; // the open indents, each with the names used there
  text.split('\n').forEach((line, i) => {
    const [, indent, name] = /^( *)(?:(\w+):|[^\s#])/.exec(line) ?? [];
    if (indent === undefined) return;
    while (levels.at(-1)?.depth > indent.length) levels.pop();
    if (levels.at(-1)?.depth != indent.length) levels.push({ depth: indent.length, names: new Map(), buttons: new Map() });
    levels.at(-1).line = line;
    const around = levels.at(-2)?.line ?? '';
    if (/^ *(\w+: )?list\b(?!.*\b(grow|height|area)\b)/.test(line) && /^ *(\w+: )?column\b(?!.*\bat=)/.test(around))
      found.push(`${file}:${i + 1}: players can't see the rows of this list, because it has no height. Add grow, or height=400`);
    const { names, buttons } = levels.at(-1);
    const [, caption, does] = /\bbutton "([^"]+)".*\bclick=(\w+)/.exec(line) ?? [];
    if (buttons.has(caption) && buttons.get(caption) != does)
      found.push(`${file}:${i + 1}: the button beside this says "${caption}", too, but does something else`);
    if (caption) buttons.set(caption, does);
    if (names.has(name)) found.push(`${file}:${i + 1}: there is a "${name}" already, at line ${names.get(name)}`);
    else if (name) names.set(name, i + 1);
  });
}

for (const line of found) console.error(line);
process.exit(found.length || !properties.size || !cells.size || !conditions.length ? 1 : 0);
