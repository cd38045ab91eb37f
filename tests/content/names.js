// Reports names in code that don't exist in the game: texts, screens, classes, pictures and
// properties. Screens would stay empty without an error.
import { files, matches, nameOf, orNearest, placeOf, read, sheets, sources, tables, texts, wholeFrom } from './content.js';

const code = sources.filter(({ file }) => !/^client\/(packer|devtools\/patterns)/.test(file)), // these show words of their own
  found = new Set();
const tell = (kind, name, names, place) => found.add(`${place}: there is no ${kind} "${name}"${orNearest(name, names)}`);

// ---- texts, screens, classes and pictures
// The check finds out which kind of name each argument of a function takes. If most calls of
// Notice("guild_full") have text keys there, all must have one.

const registered = sources.flatMap(({ text }) => [...text.matchAll(/REGISTER(?:_AS)?\((?:\w+, *"?)?(\w+)"?\)/g)].map(match => match[1]));
const panels = sheets.map(({ file }) => nameOf(file));
const icons = files('content/pictures', /\.tsv$/).flatMap(file => read(file).split('\n').map(line => line.split('\t')[0]));
const kinds = {
  text: new Set(texts.keys()),
  screen: new Set([...panels, ...registered.filter(name => /Panel$/i.test(name)), 'LoginTestPanel']), // platforms can add that one
  class: new Set([...panels, ...registered, 'LoginTestPanel']),
  picture: new Set([...files('content/pictures', /\.(png|svg)$/).map(nameOf), ...icons]),
};

// Returns "Notice 0" for the first argument of Notice, and "" outside a call.
function callAround(text, index) {
  let depth = 0, argument = 0;
  for (let i = index - 1; i >= 0; --i) {
    if (')}]'.includes(text[i])) ++depth;
    else if ('([{'.includes(text[i]) && depth-- == 0) {
      const call = text[i] == '(' && /(\w+)(?:<[\w<>]*>)?$/.exec(text.slice(Math.max(0, i - 60), i))?.[1];
      return call && !/^(if|while|for|switch|return)$/.test(call) ? `${call} ${argument}` : '';
    } else if (depth == 0 && text[i] == ',') ++argument;
    else if (depth == 0 && text[i] == ';') return '';
  }
  return '';
}
const said = new Map(), phrases = []; // by these arguments; names with several words, which only pictures have
for (const { file, text } of code) {
  const brackets = text.replace(/"(?:\\.|[^"\\\n])*"|'(?:\\.|[^'\\\n])+'/g, quoted => quoted.replace(/[(){}[\],;]/g, ' '));
  for (const { index, 1: name, 2: goesOn } of text.matchAll(/(?<![!=]= |\+ )"(\w+)"(\s*\+)?/g)) {
    const call = callAround(brackets, index);
    said.set(call, [...(said.get(call) ?? []), { name, goesOn, place: placeOf(file, text, index) }]);
  }
  for (const { index, 1: name } of text.matchAll(/"(\w+(?: \w+)+)"/g))
    phrases.push({ name, call: callAround(brackets, index), place: placeOf(file, text, index) });
}
const isOf = (names, { name, goesOn }) => (goesOn ? [...names].some(each => each.startsWith(name)) : names.has(name));

// ---- properties

const properties = new Set([
  ...tables.filter(({ table }) => /^(properties|records)$/.test(table)).flatMap(({ head, rows }) => [head, ...rows].map(row => row[0])),
  ...tables.flatMap(({ head }) => head), // items have the properties of their rows
  'RobotFlag', 'ProfRank', // other servers send them
]);
for (const name of properties) if (name.startsWith('REC_')) properties.add(name.slice(4)); // records of the client itself
for (const { text } of sources)
  for (const [, set, field] of text.matchAll(/(?:SetProp\w+|SendVirtualRecord)\(\s*"(\w+)"|FIELD\([^;]*?, (\w+)\)/g))
    properties.add(set ?? field);
// ---- operations: CallPanel("GiftPanel", "ShowGift")

const classes = new Map(); // the operations and the base of each class
for (const { text, index, 1: name, 2: base } of matches(sources, /^class (\w+)(?: final)?(?: : public (\w+)[^{;]*)? \{/gm))
  classes.set(name, { base, own: [...wholeFrom(text, text.indexOf('{', index)).matchAll(/\bOPERATION\((\w+)\)/g)].map(match => match[1]) });
for (const { 1: name, 2: as } of matches(sources, /REGISTER_AS\((\w+), "(\w+)"\)/g)) classes.set(as, { base: name, own: [] });
const operationsOf = name => (classes.has(name) ? [...classes.get(name).own, ...operationsOf(classes.get(name).base)] : []);
const ofAnybody = [...classes.keys()].flatMap(operationsOf); // for calls whose panel is named elsewhere
const calls = /\b(?:(?:Call|Ask)(?:Panel|Manager|Open|Operation)(?:<[^;()]*?>)?|OpenWith)\((?:"(\w+)"|[^",;]*),(?: UILAYER::\w+,)?\s*"(\w+)"/g;
for (const { place, 1: owner, 2: name } of matches(code, calls)) {
  const known = operationsOf(owner).length ? operationsOf(owner) : ofAnybody;
  if (!known.includes(name)) tell('operation', name, known, place);
}

// ---- paths of nodes, {cell, "Foot/needles"}: nothing happens if a node is missing

const inSheets = new Set(['content/panels', 'content/look'].flatMap(folder => files(folder, /\.(sheet|txt)$/)).flatMap(file => read(file).match(/\w+/g) ?? []));
// nodes of other sheets, figures and effects count, too
const ofOthers = new Set(
  (
    'direction_ico lock_Button cancle_button montage skill_cancel_ico joyicon scale_control head_01 ' +
    'boss1 boss2 person_boss forbidden_place frozen_snow lose_tower boss_home_tab'
  ).split(' '),
);
const seeks = /\{\s*(?:[\w.>():*&-]|\[[^\]]*\])+(?:,\s*(?:"[^"\n]*"|nullptr|\{\}))+|\b(?:Find|FindChild|FindBelow)\("[^"\n]*"\)/g;
const called = new Set([...matches(code, /\b(?:OPERATION\(|HANDLER\(|Routine )(\w+)\b/g)].map(({ 1: name }) => name));
const isElse = name => /^\d+$|_$/.test(name) || properties.has(name) || called.has(name) || Object.values(kinds).some(names => names.has(name));
for (const { place, 0: seeking } of matches(code.filter(({ file }) => /^client\/(ui|hud|kits|features|login)\//.test(file)), seeks))
  for (const [, path] of seeking.matchAll(/"(\w+(?:\/\w+)*)"/g))
    for (const name of path.split('/'))
      if (!inSheets.has(name) && !ofOthers.has(name) && !isElse(name)) tell('widget', name, inSheets, place);

// ---- other words with an underscore
// If such a word occurs once in code and never in content, it is probably a text key without a text.

const inContent = new Set(files('content', /\.(tsv|xml|json|js|txt|sheet)$/).flatMap(file => [nameOf(file), ...(read(file).match(/\w+/g) ?? [])]));
const inCode = new Map();
for (const { text } of sources)
  for (const word of text.match(/\w+/g) ?? []) inCode.set(word, (inCode.get(word) ?? 0) + 1);
// names of nodes, pictures and functions in other content
const ownWords = ['disabled_role', 'local_time_activity', 'task_right_bg', 'person_boss', 'forbidden_place', 'frozen_snow', 'lose_tower', 'boss_home_tab'];
const namers = /^client\/(base|platform|core|records|tables|devtools)\//; // these name settings, records, tables and commands
const isLostKey = ({ name, goesOn, place }) =>
  /^[a-z]+(_[a-z0-9]+)+$/.test(name) && !goesOn && !namers.test(place) && !inContent.has(name) && inCode.get(name) == 1 && !ownWords.includes(name);

// For functions with few calls, their headers tell: "const std::string& photo".
const takesPicture = new Set(
  code.flatMap(({ text }) => [...text.matchAll(/\b(\w+)\(((?:[^()]*, )?)const std::string& photo\b/g)].map(([, name, before]) => `${name} ${before.split(',').length - 1}`)),
);

const taking = new Map(); // the kind of name that each argument takes
for (const [call, all] of said) {
  const strangers = kind => all.filter(each => !isOf(kinds[kind], each));
  const least = kind => (kind == 'picture' ? 5 : 3); // ordinary words can be names by chance
  const isMostly = kind => all.length - strangers(kind).length >= Math.max(least(kind), 2 * strangers(kind).length + 1);
  const kind = call && (Object.keys(kinds).find(isMostly) ?? (takesPicture.has(call) ? 'picture' : ''));
  taking.set(call, kind);
  const mayBeText = !call || strangers('text').length == 1;
  if (kind)
    for (const each of strangers(kind)) properties.has(each.name) || tell(kind, each.name, kinds[kind], each.place);
  else if (mayBeText) for (const each of all.filter(isLostKey)) tell('text', each.name, kinds.text, each.place);
}
for (const { name, call, place } of phrases)
  if (taking.get(call) == 'picture' && !kinds.picture.has(name)) tell('picture', name, kinds.picture, place);

// ---- scripts beside the sheets, which prepare a screen

for (const file of files('content/panels', /\.txt$/))
  if (nameOf(file) != 'tour' && !kinds.class.has(nameOf(file))) tell('screen', nameOf(file), kinds.screen, file);

// ---- names in played scripts: a script would notice them a minute later, or never, such as in "wait closed"

for (const file of [...files('tests/play', /\.txt$/), ...files('content/panels', /\.txt$/)]) {
  const script = read(file), place = index => placeOf(file, script, index);
  for (const { index, 1: name } of script.matchAll(/^(?:\d |all )?(?:open|close|click|press|type|show|check|stays|call|wait (?:panel|closed|shown|hidden)) (\w*[a-z]Panel\w*)/gm))
    if (!kinds.class.has(name)) tell('screen', name, kinds.screen, place(index));
  for (const { index, 1: what, 2: name } of script.matchAll(/^(?:\d |all )?wait (prop|rows) (\w+)/gm))
    if (!properties.has(name)) tell(what == 'rows' ? 'record' : 'property', name, properties, place(index));
}

// ---- "wait gone" with a misspelt text, which is never there

const readable = [...texts.values(), ...[...matches(sheets, /"([^"]*)"/g)].map(({ 1: words }) => words)].map(words => words.replace(/<[^>]*>/g, ''));
const scripts = files('tests/play', /\.txt$/).map(file => ({ file, text: read(file) }));
for (const { place, text, index, 1: words } of matches(scripts, /^(?:\d |all )?wait gone "?(\w+ .*?)(?: \d+)?"?(?: \d+)?$/gm)) {
  const isSaid = [text.slice(0, index), ...readable].some(each => each.includes(words)), nearest = isSaid ? '' : orNearest(words, readable);
  if (nearest) found.add(`${place}: no text says "${words}"${nearest}`);
}

for (const line of [...found].sort()) console.error(line);
process.exit(found.size || !kinds.text.size || !properties.size ? 1 : 0);
