// Names what code does with records and properties so that it is lost, or that nobody sees it.
import { placeOf, sources } from './content.js';

const found = [];
const codeOf = room => sources.filter(({ file }) => file.startsWith(room)).map(({ text }) => text).join('');
const code = { client: codeOf('client'), all: codeOf('') };
const isFoundByKey = record => new RegExp(`\\b${record}::(Find|Has)\\(([^&;()]|\\([^()]*\\))*\\)`).test(code.all);

// ---- rows that go while a loop goes through them, and a second one of a key, which Find never sees

for (const { file, text } of sources.filter(({ file }) => file.startsWith('sandbox/answers'))) {
  for (const { index, 2: row, 3: each, 4: body } of text.matchAll(/^( *)for \((?:int (\w+) = 0; [^;]*Count\(\); \+\+\w+|const \w+& (\w+) : \w+::Of\([^;]*?\))\)(.*\n(?:\1[ }].*\n)*)/gm))
    if (new RegExp(`\\bRemove(Of)?\\(${row ?? each}\\b`).test(body)) found.push(`${placeOf(file, text, index)}: the row behind one that goes is left out: RemoveIf looks at all`);
  for (const { index, 1: record } of text.matchAll(/\b([A-Z]\w+)::Of\((?:[^()]|\([^()]*\))*\)\.Add\(/g)) {
    const before = text.slice(Math.max(0, text.lastIndexOf('\n}', index), text.lastIndexOf('\n  });', index)), index); // in the same function
    if (isFoundByKey(record) && !new RegExp(`\\b${record}::(Find|Has|Of)\\(`).test(before))
      found.push(`${placeOf(file, text, index)}: nobody finds a second ${record} of the same key: Put, for Add`);
  }
}

// ---- a value that is looked for in the wrong column

const columnsOf = new Map(sources.flatMap(({ text }) => [...text.matchAll(/^struct (\w+) : RecordOf[^]*?\bRECORD\("\w+", ([^;]*)\);/gm)].map(([, record, names]) => [record, names.split(/,\s*/)])));
for (const { file, text } of sources)
  for (const { index, 1: record, 2: key } of text.matchAll(/\b([A-Z]\w+)::(?:Find|Has)\((?:[^;&(),]|\([^()]*\))*, (?:\w+(?:\.|->))*(\w+)\)/g)) {
    const columns = columnsOf.get(record) ?? [];
    if (columns.indexOf(key) > 0) found.push(`${placeOf(file, text, index)}: this looks for a ${columns[0]}, the first column of ${record}; &${record}::${key} before it names another`);
  }

// ---- keys that are taken for the place of their row

for (const { file, text } of sources)
  for (const { index, 1: record, 2: call, 3: key } of text.matchAll(/\b([A-Z]\w+)::Of\((?:[^()]|\([^()]*\))*\)(\[|\.(?:Set|Remove)\()(?:\w+(?:\.|->))*(\w+)[\],)]/g))
    if (columnsOf.get(record)?.[0] == key && key != 'row') found.push(`${placeOf(file, text, index)}: "${key}" is the key of a row of ${record}, and this takes its place: ${{ '[': 'Find', '.Set(': 'Put' }[call] ?? 'RemoveOf'}`);

// ---- what makes a player stronger, and is added up again only at his next level

for (const { file, text } of sources.filter(({ file }) => file.startsWith('sandbox/answers')))
  for (const { index, 0: call, 1: named } of /\bGrow\(/.test(text) ? [] : text.matchAll(/\bWhen\(Growing, (?:(\w+)\)|[^]*?\n  \}\)|.*);/g)) {
    const step = named ? text.slice(text.search(new RegExp(`\\b${named}\\([^;]*\\{`))).replace(/\n\}[^]*/, '') : call;
    const [, record] = [...step.matchAll(/\b([A-Z]\w+)::(?:Of|Find|Has)\(/g)].find(([, record]) => new RegExp(`\\b${record}::Of\\(\\w+\\)\\.(Put|Add|Set|Remove)`).test(text)) ?? [];
    if (record) found.push(`${placeOf(file, text, index)}: this reads ${record}, which change here, and he is stronger only at his next level: Grow(p) where they do`);
  }

// ---- copies of what a feature remembers: p.State<Gifts>() and what is in it

for (const { file, text } of sources.filter(({ file }) => file.startsWith('sandbox')))
  for (const { index, 2: name, 3: body } of [
    ...text.matchAll(/^( *)(?:auto|[A-Z]\w*) (\w+) = [\w.>()-]*State<\w+>\(\)[\w.[\]]*;\n((?:\1.*\n|\n)*)/gm),
    ...text.matchAll(/^( *)for \((?:auto|[A-Z]\w*) (\w+) : [^;{}]*?\)(?= [^)]|\n)(.*\n(?:\1[ }].*\n)*)/gm),
  ]) {
    const changes = new RegExp(`(\\+\\+|--)${name}\\.|(?<![\\w.>])${name}\\.[\\w.]+( [-+*/|&]?= |(\\.(push_back|insert|erase|clear|emplace\\w*)\\())`), isGiven = new RegExp(`[(, ]${name}[,)};]`);
    if (changes.test(body) && !isGiven.test(body)) found.push(`${placeOf(file, text, index)}: ${name} is a copy, and what changes in it is lost: auto& ${name}`);
  }

for (const { file, text } of sources)
  for (const { index, 1: record, 2: fields } of text.matchAll(/\b([A-Z]\w+)::Of\((?:[^()]|\([^()]*\))*\)\.Put\(\{(\.(?:[^{}]|\{[^{}]*\})*)\}/g)) {
    const [key] = columnsOf.get(record) ?? [];
    if (key && !new RegExp(`\\.${key}\\b`).test(fields)) found.push(`${placeOf(file, text, index)}: this row has no .${key}, by which ${record} are found`);
  }

// ---- what a screen shows, and its own command changes: somebody has to hear of it

const answers = new Map(sources.flatMap(({ text }) => [...text.matchAll(/^  On<(\w+)>(\(.*\n(?:   .*\n)*)/gm)].map(([, command, answer]) => [command, answer])));
const isHeard = what => new RegExp(`Listen<${what}>|(?<!GetProp\\w+\\()"${what}"`).test(code.client);
for (const { file, text } of sources.filter(({ file }) => file.startsWith('client/features')))
  for (const command of new Set([...text.matchAll(/\bSend\((\w+)/g)].map(([, command]) => command)))
    for (const [, record, property] of (answers.get(command) ?? '').matchAll(/\b(\w+)::Of\(p\)\.(?:Put|Add|Set|Remove\w*)\(|\bp\.Set\("(\w+)"/g)) {
      const index = text.search(record ? `\\b${record}::(Of|Find|Has)\\((player|MainPlayer)` : `GetProp\\w+\\("${property}"`);
      if (index >= 0 && !isHeard(record ?? property)) found.push(`${placeOf(file, text, index)}: this stays as it was when ${command} changes it: ${record ? `Listen<${record}>(player` : `Listen(player, "${property}"`}, ...) in Register`);
    }

// ---- what players have typed, shown with the marks that it may have

const isTyped = (record, column) => new RegExp(`struct ${record} [^}]*std::string [^;]*\\b${column}\\b`).test(code.client);
for (const { file, text } of sources.filter(({ file }) => file.startsWith('sandbox/answers')))
  for (const { index, 1: property, 2: record, 3: column } of text.matchAll(/\.Set\("(\w+)", wish\.\w+\)|\b(\w+)::Of\([^;]*\.(\w+) = wish\.\w+/g)) {
    if (record && !isTyped(record, column)) continue;
    const shown = new RegExp(`\\bSetText\\([^,;]*,[^;]*${property ? `GetPropString\\("${property}"` : `\\w(?:\\.|->)${column}\\b`}[^;]*;`, 'g');
    for (const screen of sources.filter(({ file, text }) => file.startsWith('client/features') && text.includes(property ?? `${record}::`)))
      for (const { index: at, 0: call } of screen.text.matchAll(shown))
        if (!call.includes('PlainText(')) found.push(`${placeOf(screen.file, screen.text, at)}: a player has typed this, at ${placeOf(file, text, index)}, and it may hold marks: PlainText(...)`);
  }

// ---- what a later step takes back: a start of the server forgets the step, and keeps the property

const [, passing] = /\bpassing\{([^}]*)\}/.exec(sources.find(({ file }) => file.endsWith('world/saves.cpp')).text);
for (const { file, text } of sources.filter(({ file }) => file.startsWith('sandbox/answers')))
  for (const { index, 0: step } of text.matchAll(/\bAfter\([^{;]*\{&p, \[(?:.*\}\}\);|[^]*?\n *\}\}\);)/g))
    for (const [, property] of step.matchAll(/\bp\.Set\("(\w+)"/g))
      if (!passing.includes(`"${property}"`) && !new RegExp(`When\\(SceneEntered(?:(?!\\n  \\}\\);)[^])*"${property}"`).test(text))
        found.push(`${placeOf(file, text, index)}: a start of the server forgets this step, and keeps "${property}": When(SceneEntered, ...) looks at it again, or Lasts in world/saves.cpp leaves it out`);

for (const line of found) console.error(line);
process.exit(found.length || !columnsOf.size || !answers.size ? 1 : 0);
