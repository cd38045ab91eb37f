// Names what code does with records and properties so that it is lost, or that nobody sees it.
import { matches, sources, tables, within } from './content.js';

const found = [];
const answers = within('sandbox/answers'), screens = within('client/features');
const textOf = some => some.map(({ text }) => text).join('');
const client = textOf(within('client')), all = textOf(sources);
const isTyped = (record, column) => new RegExp(`struct ${record} [^}]*std::string [^;]*\\b${column}\\b`).test(client);
const foundByKey = new Map();
const isFoundByKey = record => {
  const found = `\\b${record}::((Find|Has)\\(([^&;()]|\\([^()]*\\))*\\)|Of\\([^;]*?\\)\\.(Put|((Find|Has|IndexOf|RemoveOf)\\((?!&)))\\b)`;
  if (!foundByKey.has(record)) foundByKey.set(record, new RegExp(found).test(all));
  return foundByKey.get(record);
};

// ---- rows that go while a loop goes through them, and a second one of a key, which Find never sees

const loops = /^( *)for \((?:int (\w+) = 0; [^;]*Count\(\); \+\+\w+|const \w+& (\w+) : \w+::Of\([^;]*?\))\)(.*\n(?:\1[ }].*\n)*)/gm;
for (const { place, 2: row, 3: each = row, 4: body } of matches(answers, loops))
  if (new RegExp(`\\bRemove(Of)?\\(${each}\\b`).test(body))
    found.push(`${place}: the row behind one that goes is left out: RemoveIf looks at all`);
for (const { place, 1: record } of matches(answers, /\b([A-Z]\w+)::Of\((?:[^()]|\([^()]*\))*\)\.Add\(/g))
  if (record != 'Record' && isFoundByKey(record)) found.push(`${place}: nobody finds a second ${record} of the same key: Put, for Add`);

// ---- a value that is looked for in the wrong column

const columnsOf = new Map();
for (const { 1: record, 2: names } of matches(sources, /^struct (\w+) : RecordOf[^]*?\bRECORD\(\s*"\w+", ([^;]*)\);/gm)) columnsOf.set(record, names.split(/,\s*/));
for (const { place, 1: record, 2: key } of matches(sources, /\b([A-Z]\w+)::(?:Find|Has)\((?:[^;&(),]|\([^()]*\))*, (?:\w+(?:\.|->))*(\w+)\)/g)) {
  const columns = columnsOf.get(record) ?? [];
  if (columns.indexOf(key) > 0)
    found.push(`${place}: this looks for a ${columns[0]}, the first column of ${record}; &${record}::${key} before it names another`);
}

// ---- keys that are taken for the place of their row, or left out of it

for (const { place, 1: record, 2: call, 3: key } of matches(sources, /\b([A-Z]\w+)::Of\((?:[^()]|\([^()]*\))*\)(\[|\.(?:Set|Remove)\()(?:\w+(?:\.|->))*(\w+)[\],)]/g))
  if (columnsOf.get(record)?.[0] == key && key != 'row')
    found.push(`${place}: "${key}" is the key of a row of ${record}, and this takes its place: ${{ '[': 'Find', '.Set(': 'Put' }[call] ?? 'RemoveOf'}`);
for (const { place, 1: record, 2: fields } of matches(sources, /\b([A-Z]\w+)::Of\((?:[^()]|\([^()]*\))*\)\.Put\(\{(\.(?:[^{}]|\{[^{}]*\})*)\}/g)) {
  const [key] = columnsOf.get(record) ?? [];
  if (key && !new RegExp(`(?<!\\w)\\.${key} =`).test(fields))
    found.push(`${place}: this row has no .${key}, by which ${record} are found`);
}

for (const { place, 1: record, 2: key } of matches(answers, /\b([A-Z]\w+)::Of\(\w+\)\.Put\(\{\.(\w+) = wish\./g))
  if (isTyped(record, key) && !isFoundByKey(record))
    found.push(`${place}: whoever says the same ${key} twice has one row of ${record}: Add, for Put`);

// ---- a row that may not be there, and reads as a new one

for (const { place, text, index, 1: row, 2: record } of matches(answers, /\bauto (\w+) = ([A-Z]\w+)::Find\(/g)) {
  const [, ...rest] = text.slice(index).split(/\n(?:  )?\}/)[0].split(';');
  const isAsked = new RegExp(`!${row}\\b|\\(${row}[ )]|\\b${row} (&&|\\|\\||\\?)|(&&|\\|\\||=|return) ${row}\\b(?!->)`);
  if (rest.join(';').includes(`${row}->`) && !isAsked.test(rest.join(';')))
    found.push(`${place}: where there is no such row of ${record}, this reads a new one: if (!${row}) return;`);
}

// ---- what makes a player stronger, and is added up again only at his next level

for (const { place, text, 0: call, 1: named } of matches(answers, /\bWhen\(Growing, (?:(\w+)\)|[^]*?\n  \}\)|.*);/g)) {
  if (/\bGrow\(/.test(text)) continue;
  const step = named ? text.slice(text.search(new RegExp(`\\b${named}\\([^;]*\\{`))).replace(/\n\}[^]*/, '') : call;
  const changes = record => new RegExp(`\\b${record}::Of\\(\\w+\\)\\.(Put|Add|Set|Remove)`).test(text);
  const [, record] = [...step.matchAll(/\b([A-Z]\w+)::(?:Of|Find|Has)\(/g)].find(([, record]) => changes(record)) ?? [];
  if (record)
    found.push(`${place}: this reads ${record}, which change here, and he is stronger only at his next level: Grow(p) where they do`);
}

// ---- copies of what a feature remembers: p.State<Gifts>() and what is in it

for (const { place, 2: name, 3: body } of [
  ...matches(within('sandbox'), /^( *)(?:auto|[A-Z]\w*) (\w+) = [\w.>()-]*State<\w+>\(\)[\w.[\]]*;\n((?:\1.*\n|\n)*)/gm),
  ...matches(within('sandbox'), /^( *)for \((?:auto|[A-Z]\w*) (\w+) : [^;{}]*?\)(?= [^)]|\n)(.*\n(?:\1[ }].*\n)*)/gm),
]) {
  const changes = new RegExp(`(\\+\\+|--)${name}\\.|(?<![\\w.>])${name}\\.[\\w.]+( [-+*/|&]?= |(\\.(push_back|insert|erase|clear|emplace\\w*)\\())`);
  const isGiven = new RegExp(`[(, ]${name}[,)};]`);
  if (changes.test(body) && !isGiven.test(body))
    found.push(`${place}: ${name} is a copy, and what changes in it is lost: auto& ${name}`);
}

// ---- what a screen shows, and its own command changes: somebody has to hear of it

// with the functions beside it that it calls
const functionsOf = text => new Map([...text.matchAll(/^(?:static )?void (\w+)\(Player& p[^;{}]*\) \{(.*\}\n|\n(?: .*\n|\n)*)/gm)].map(([, name, body]) => [name, body]));
const withoutOffers = client.replace(/^class \w+ : public OfferKind \{[^]*?^\};/gm, '');
const answerTo = new Map([...matches(answers, /^  On<(\w+)>(\(.*\n(?:   .*\n)*)/gm)].map(({ text, 1: command, 2: answer }) => {
  const functions = functionsOf(text);
  return [command, answer + [...new Set(answer.match(/\b[A-Z]\w+(?=\(p\b)/g))].map(name => functions.get(name) ?? '').join('')];
}));
const isHeard = what => new RegExp(`Listen<${what}>|(?<!GetProp\\w+\\()"${what}"`).test(withoutOffers);
for (const { file, text } of screens)
  for (const command of new Set([...text.matchAll(/\bSend\((\w+)(?![^;]*;[^{}]*\b(?:Close|Destroy)\w*\()/g)].map(([, command]) => command)))
    for (const [, record, property] of (answerTo.get(command) ?? '').matchAll(/\b(\w+)::Of\(p\)\.(?:Put|Add|Set|Remove\w*)\(|\bp\.Set\("(\w+)"/g)) {
      const reads = record ? `\\b${record}::(Of|Find|Has)\\((player|MainPlayer)` : `GetProp\\w+\\("${property}"`, listen = record ? `Listen<${record}>(player` : `Listen(player, "${property}"`;
      const isGiven = ({ index }) => text.includes(`OPERATION(${/.*\bvoid (\w+)\(/s.exec(text.slice(0, index))?.[1]})`); // by whoever opens it
      const [first] = isHeard(record ?? property) ? [] : [...matches([{ file, text }], new RegExp(reads, 'g'))].filter(read => !isGiven(read));
      if (first) found.push(`${first.place}: this stays as it was when ${command} changes it: ${listen}, ...) in Register`);
    }

// ---- what players have typed, shown with the marks that it may have

for (const { place, 1: property, 2: record, 3: column } of matches(answers, /\.Set\("(\w+)", wish\.\w+\)|\b(\w+)::Of\([^;]*\.(\w+) = wish\.\w+/g)) {
  if (record && !isTyped(record, column)) continue;
  const shown = new RegExp(`\\bSetText\\([^,;]*,[^;]*${property ? `GetPropString\\("${property}"` : `\\w(?:\\.|->)${column}\\b`}[^;]*;`, 'g');
  for (const { place: screen, 0: call } of matches(screens.filter(({ text }) => text.includes(property ?? `${record}::`)), shown))
    if (!call.includes('PlainText('))
      found.push(`${screen}: a player has typed this, at ${place}, and it may hold marks: PlainText(...)`);
}

// ---- what a later step takes back: a start of the server forgets the step, and keeps the property

const [, passing] = /\bpassing\{([^}]*)\}/.exec(sources.find(({ file }) => file.endsWith('world/saves.cpp')).text);
for (const { place, text, 0: step } of matches(answers, /\bAfter\([^{;]*\{&p, \[(?:.*\}\}\);|[^]*?\n *\}\}\);)/g)) {
  const functions = functionsOf(text), withCalled = code => code + [...new Set(code.match(/\b[A-Z]\w+\b/g))].map(name => functions.get(name) ?? '').join('');
  const entered = [...text.matchAll(/\bWhen\(SceneEntered, (?:\w+\);|[^]*?\n  \}\);|.*)/g)].map(([code]) => withCalled(code)).join('');
  for (const property of new Set([...withCalled(step).matchAll(/\bp\.Set\("(\w+)"/g)].map(([, property]) => property)))
    if (!passing.includes(`"${property}"`) && !entered.includes(`"${property}"`))
      found.push(`${place}: a start of the server forgets this step, and keeps "${property}": When(SceneEntered, ...) looks at it again, or Lasts in world/saves.cpp leaves it out`);
}

// ---- what everybody in the scene is told, and only its player is shown

const recordNames = new Map([...matches(sources, /^struct (\w+) : RecordOf[^]*?\bRECORD\("(\w+)"/gm)].map(({ 1: record, 2: name }) => [name, record]));
for (const { file, rows } of tables.filter(({ table }) => table == 'records'))
  for (const [name, seenBy] of rows) {
    const readers = [...client.matchAll(new RegExp(`\\b${recordNames.get(name)}(?:::(?:Of|Find|Has)|>)\\((\\w+)`, 'g'))].map(([, whose]) => whose);
    if (seenBy == 'all' && readers.length && readers.every(whose => /^(player_?|m_player|MainPlayer)$/.test(whose)))
      found.push(`${file}: everybody in the scene is told the ${name} of each player, and nobody reads those of others: owner`);
  }

for (const line of found) console.error(line);
process.exit(found.length || !columnsOf.size || !answerTo.size ? 1 : 0);
