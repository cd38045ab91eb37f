// Reports what code reads and nothing sets: columns that no row fills, red points that never light up, and missing
// numbers and texts. unset.txt lists those that are meant.
import { files, finish, read, sources, tables, texts } from './content.js';

const some = (list, test) => list.some(each => test.test(each.text));
const packer = sources.filter(({ file }) => file.startsWith('client/packer')),
  code = sources.filter(({ file }) => !/^client\/(packer|devtools)/.test(file));
const server = code.filter(({ file }) => file.startsWith('sandbox'));
const client = code.filter(({ file }) => file.startsWith('client'));
const found = new Map(); // what, and the file that reads it
const tell = (what, where) => found.set(what, found.get(what) ?? `${where} reads it, but nothing sets it`);
const rowTables = tables.filter(({ file }) => file.startsWith('content/tables'));

// ---- columns

const filled = new Map(), // by table
  ids = new Set();
for (const { table, head, rows } of rowTables) {
  if (!filled.has(table)) filled.set(table, new Set());
  head.forEach((column, i) => rows.some(row => row[i]) && filled.get(table).add(column));
  for (const row of rows) ids.add(row[0]);
}

const structs = new Map();
for (const { file, text } of client)
  for (const match of text.matchAll(/^struct (\w+)(?: : (?:public )?(\w+))? \{([\s\S]*?)^\}/gm)) {
    const fields = [...match[3].replace(/^   .*/gm, '').matchAll(/\b(?:(?:SOURCE_)?FIELD\([^;]*?|ATTRIBUTE\(\w+, \w+), (\w+)(?:, [^;()]*)?\);/g)].map(field => field[1]);
    if (fields.length) structs.set(match[1], { home: file.replace(/\.\w+$/, ''), base: match[2], fields });
  }
const fieldsOf = name => (structs.has(name) ? [...structs.get(name).fields, ...fieldsOf(structs.get(name).base)] : []);
const tablesOf = new Map();
for (const { text } of client)
  for (const [, struct, table] of [
    ...text.matchAll(/<(?:TableFormat::\w+,\s*)?(\w+)(?:>\(|,\s*)\s*"(\w+)"/g),
    ...text.matchAll(/: public SkillDocuments<(\w+)> \{[^}]*?ReadListed\([^;]*?"(\w+)"\)/g),
  ])
    if (structs.has(struct)) tablesOf.set(struct, [...(tablesOf.get(struct) ?? []), table]);

// Code that uses a row names its class, its loader, or a function that returns it.
const common = /^(Get(Config|ConfigInfo|Value|Data|Cfg|CfgList|List)?|Find|ReadRow|At|operator|if|return)$/;
const handles = new Map();
for (const struct of structs.keys()) {
  const names = new Set([struct]);
  for (const { text } of client) {
    if (!text.includes(struct)) continue;
    for (const match of text.matchAll(new RegExp(`using (\\w+) = \\w+<${struct}\\b|\\b${struct}>*&? (\\w+)\\(`, 'g')))
      names.add(match[1] ?? match[2]);
    for (const match of text.matchAll(/^class (\w+Loader)\b[\s\S]*?\n\};/gm))
      if (new RegExp(`\\b${struct}\\b`).test(match[0])) names.add(match[1]);
  }
  handles.set(struct, new RegExp(`\\b(${[...names].filter(name => !common.test(name)).join('|')})\\b`));
}
for (const [struct, tables] of tablesOf) {
  if (!tables.some(table => filled.has(table))) {
    if (!some(packer, new RegExp(`"${tables[0]}"`))) tell(`table ${tables[0]}`, structs.get(struct).home); // otherwise the packer makes that table
    continue;
  }
  const { home, base } = structs.get(struct),
    own = client.filter(({ file }) => file.startsWith(`${home}.`)),
    near = code.filter(({ text }) => handles.get(struct).test(text));
  for (const field of new Set(fieldsOf(struct))) {
    if (tables.some(table => filled.get(table)?.has(field))) continue;
    // computed from another column
    if (some(own, new RegExp(`\\b${field}(\\[[^\\]]*\\]|\\.\\w+)*( \\|?= (?!=)|\\.(push|emplace|insert|assign|Add|Set)|\\[\\w+\\]\\.)|\\b(Parse(?:Source)?|(?:Read|Split|Serialize)\\w+)\\([^;]*, (row\\.)?${field}\\b`)))
      continue;
    const others = [...structs.keys()].filter(other => other != struct && other != base && fieldsOf(other).includes(field)),
      isOther = text => others.some(other => handles.get(other).test(text) || text.includes(`${structs.get(other).home.slice(7)}.h"`)),
      reader = near.find(({ text }) => new RegExp(`((?<!\\bui)\\.|->|\\b${struct}::)${field}\\b(?!\\()`).test(text));
    if (reader) tell(`${tables[0]}.${field}`, reader.file);
  }
}

// ---- red points

const inContent = files('content', /\.(tsv|xml|json|js|txt)$/).filter(file => !/\/(properties|records|roles)\.tsv$|\/texts\//.test(file)).map(read).join('\n');
const lit = [],
  lights = server.filter(({ text }) => /\bLight(For)?\(/.test(text));
for (const { file, table, head, rows } of rowTables) {
  if (table != 'red_point_cfg') continue;
  for (const row of rows) {
    lit.push(row[head.indexOf('Panel')]);
    if (!some(lights, new RegExp(`\\b${row[0]}\\b`)))
      tell(`red point ${row[0]}`, `${file}, ${row[head.indexOf('Panel')]}`);
  }
}
const above = new Map(code.flatMap(({ text }) => [...text.matchAll(/^(?:class|struct) (\w+)[^;{]*?: public (\w+)/gm)].map(match => [match[1], match[2]])));
const panels = new Set(code.flatMap(({ text }) => [...text.matchAll(/REGISTER(?:_AS)?\((\w+)/g)].map(match => match[1])));
for (const { file, text } of client)
  for (const { index } of text.matchAll(/\b(FollowRedPoints|ShowRedPoint)\(/g)) {
    const asks = [...text.slice(0, index).matchAll(/^(?:class|struct) (\w+)|^\w[^;]*?\b(\w+)::\w+\(/gm)].map(match => match[1] ?? match[2]).at(-1);
    for (const panel of panels) {
      let name = panel;
      while (name && name != asks) name = above.get(name);
      if (name && /Panel$/.test(panel) && !/^(UIBase|TabHost)$/.test(name) && !lit.includes(panel))
        tell(`red points of ${panel}`, file);
    }
  }

// ---- effects, sounds and other numbers

for (const { file, text } of client)
  for (const [, number] of text.matchAll(/(?<![\w.'])([1-9]\d{6,7})(?![\w.'])(?<!"\d{8}(?="))/g))
    if (!/0{6}$/.test(number) && !Number.isInteger(Math.log2(number)) && !ids.has(number) && !new RegExp(`\\b${number}\\b`).test(inContent))
      tell(`number ${number}`, file);

// ---- texts

const families = new Set([...texts.keys()].map(key => key.replace(/\d+$/, '')));
for (const { file, text } of code)
  for (const [, key] of text.matchAll(/"(\w+_\d+)"(?! \+)/g))
    if ((families.has(key.replace(/\d+$/, '')) || /Panel_/.test(key)) && !texts.has(key)) tell(`text ${key}`, file);

finish(found, 'unset.txt');
