// node tests/content/lists.js lengthen CONTENT: gives the lists in the tables there three times as many entries. The first
// and the last one are marked by items with pictures of their own, or by amounts such as 6012 and 7012.
// node tests/content/lists.js check SHOWN...: names screens that show the first entry of a list, and not the last one.
import { mkdirSync, writeFileSync } from 'node:fs';
import { files, finish, nameOf, read, tables } from './content.js';

// ---- the lists: columns such as NAMES(std::string, Prize, "prize,count;")

const headers = files('client/tables', /\.h$/).map(read);
const tablesOf = new Map(); // by the class of their rows
for (const text of headers)
  for (const [, row, table] of text.matchAll(/<(?:TableFormat::\w+,\s*)?(\w+)(?:>\(|,\s*)\s*"(\w+)"/g))
    tablesOf.set(row, [...(tablesOf.get(row) ?? []), table]);
const lists = [];
for (const text of headers)
  for (const [, row, body] of text.matchAll(/^struct (\w+)[^;{]*\{([\s\S]*?)^\}/gm))
    for (const [, column, names] of body.matchAll(/NAMES\(.*?, (\w+),\s*"((?:\w+[,;_])+)"\)/g))
      for (const table of tablesOf.get(row) ?? []) lists.push({ name: `${table}.${column}`, table, column, names });
// Rewards of activities, as "sex_item_count;sex_item_count". All their documents together count as one list.
lists.push({ name: 'activities', names: 'any_prize_count;' });
lists.forEach((list, i) => (list.number = 10 + i));

// ---- longer lists

const first = 20990000, last = 20980000, others = 20970000; // the marked items, and those between them
const traits = tables.filter(({ table }) => table == 'role_pro_cfg').flatMap(({ rows }) => rows);
const amounts = traits.filter(([, , isPercent, category]) => !isPercent && !category).map(([id]) => id);

function longer(text, { names, number }) {
  const end = names.at(-1), parts = names.slice(0, -1).split(/[,;_]/), between = names[parts[0].length];
  const place = parts.findIndex(part => /^(thing|prize|bonus)$/.test(part));
  if (place < 0 || !text || text.includes('@')) return text;
  let entries = text.split(end);
  if (parts.length > 1 && between == end) // "item,count,item,count"
    entries = entries.flatMap((_, i) => (i % parts.length ? [] : [entries.slice(i, i + parts.length).join(end)]));
  const count = entries.length * 3;
  const isBonus = parts[place] == 'bonus';
  return Array.from({ length: count }, (_, i) => {
    const entry = entries[i % entries.length].split(parts.length > 1 ? between : '\n');
    const mark = i == 0 ? first + number : i == count - 1 ? last + number : others + i;
    entry[place] = isBonus ? amounts[i % amounts.length] + (i == 0 ? 6000 + number : i == count - 1 ? 7000 + number : 100 + i) : mark;
    return entry.join(parts.length > 1 ? between : '');
  }).join(end);
}

function lengthen(content) {
  for (const file of files(`${content}/tables`, /\.tsv$/)) {
    const columns = lists.filter(({ table }) => table == nameOf(file));
    if (!columns.length) continue;
    let head;
    const lines = read(file).split(/\r?\n/).map(line => {
      if (!line || line.startsWith('#')) return line;
      const cells = line.split('\t');
      if (!head) head = cells;
      else for (const list of columns) if (head.includes(list.column)) cells[head.indexOf(list.column)] = longer(cells[head.indexOf(list.column)] ?? '', list);
      return cells.join('\t');
    });
    writeFileSync(file, lines.join('\n'));
  }
  for (const file of files(`${content}/documents/configbin.bundle`, /\.xml$/))
    writeFileSync(file, read(file).replace(/"(\d+_-?\d+_\d+(?:;\d+_-?\d+_\d+)*)"/g, (_, rewards) => `"${longer(rewards, lists.at(-1))}"`));
  const items = [...lists.flatMap(({ number }) => [first + number, last + number]), ...Array.from({ length: 100 }, (_, i) => others + i)];
  mkdirSync(`${content}/tables/tour`);
  writeFileSync(`${content}/tables/tour/item_main_cfg.tsv`,
    ['ID\tPhoto\tSmallPhoto\tColor\tScript\tMaxAmount', ...items.map(id => `${id}\titem_${id}\titem_${id}\t1\tToolItem\t99`), ''].join('\n'));
}

// ---- what the screens show

function check(shown) {
  const screens = new Map();
  for (const line of shown.flatMap(file => read(file).split('\n')).filter(Boolean)) {
    const [panel, text] = line.split('\t');
    screens.set(panel, `${screens.get(panel) ?? ''}\n${text}`);
  }
  const found = new Map();
  let seen = 0;
  for (const [panel, texts] of screens)
    for (const { name, number } of lists) {
      const shows = (item, amount) => texts.includes(`item_${item + number}`) || new RegExp(`(?<!\\d)${amount + number}(?!\\d)`).test(texts);
      if (!shows(first, 6000)) continue;
      ++seen;
      if (!shows(last, 7000)) found.set(`${panel} ${name}`, 'the screen shows the first entry of a long list, and not the last one');
    }
  if (seen < 50) throw new Error(`only ${seen} lists were seen`);
  finish(found, 'fixed_lists.txt');
}

const [what, ...where] = process.argv.slice(2);
if (what == 'lengthen') lengthen(where[0]);
else check(where);
