// Reports texts that players can't read as intended: a mark that isn't closed, a {0} without a value,
// a letter that the font lacks, and texts in code.
import { execFileSync } from 'node:child_process';

import { files, matches, read, sheets, sources, texts } from './content.js';

const found = [];
for (const file of files('content/texts', /(?<!\.tsv|\.md)$/))
  found.push(`${file}: the game ignores this file: the name of a file with texts ends in .tsv`);

const written = [...files('content/texts', /\.tsv$/).map(file => ({ file, text: read(file) })), ...sheets];
const lines = written.flatMap(({ file, text }) => text.split('\n').map((line, i) => ({ place: `${file}:${i + 1}`, line })));

// ---- marks that aren't closed: they colour all text that follows

for (const { place, line } of lines.filter(({ place }) => place.startsWith('content/texts')))
  for (const tag of ['color', 'size', 'b', 'i'])
    if (line.split(new RegExp(`<${tag}\\b`)).length != line.split(`</${tag}>`).length)
      found.push(`${place}: each <${tag}> needs a </${tag}>`);

// ---- letters that the game's font lacks: players see a box instead

const font = /^default\t([^\t\n]*)/m.exec(read('content/fonts/fonts.tsv'))[1];
const charset = execFileSync('fc-query', ['-i', '0', '--format=%{charset}', font], { encoding: 'utf8' });
const letters = charset.split(' ').map(range => range.split('-').map(code => parseInt(code, 16)));
const isKnown = letter => letter <= ' ' || letters.some(([first, last = first]) => letter.codePointAt(0) >= first && letter.codePointAt(0) <= last);
for (const { place, line } of lines) {
  const unknown = line.startsWith('#') ? undefined : [...line].find(letter => !isKnown(letter));
  if (unknown) found.push(`${place}: the font has no "${unknown}"`);
}

// ---- texts that get more or fewer values than they have places, such as {0}

const needsNone = ['Laojun_Win_2']; // it gets the seconds of something else
const placesIn = key => Math.max(0, ...[...(texts.get(key) ?? '').matchAll(/\{(\d+)/g)].map(([, place]) => +place + 1));
const within = /"(?:\\.|[^"\\])*"|\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\)|\{[^{}]*\}|\[[^\]]*\]|<[\w:, ]*>/g; // a value that contains commas
const countOf = values => (values.trim() ? values.replace(within, '').split(',').length : 0);
const fills = /\b(GetLanguageThenFormat|SetLanguageTextFormat|ShowSystemMessageByLanguage|Notice|Inform|Format|SetTextFormat)\((?:[^()";]*,)?\s*(?:(?:GameItemUtil::)?GetLanguage(?:Text)?\()?"(\w+)"\)?(?:,\s*\{((?:[^{}]|\{[^{}]*\})*)\})?\)/g;
for (const { place, 1: call, 2: key, 3: values = '' } of matches(sources, fills)) {
  const places = placesIn(key), given = countOf(values);
  const isForNothing = given && !places && texts.get(key) && !needsNone.includes(key) && call != 'SetLanguageTextFormat'; // other texts can have a {0} there
  const home = lines.find(({ line }) => line.startsWith(`${key}\t`))?.place, has = places ? `{${places - 1}}` : 'no {0}';
  if (given < places || isForNothing)
    found.push(`${place}: the text "${key}", at ${home}, has ${has}, but gets ${given || 'no'} value${given == 1 ? '' : 's'}`);
}
for (const { place, 1: key } of matches(sources, /(?<!\bFormat\((?:GameItemUtil::)?)\bGetLanguage(?:Text)?\("(\w+)"\)/g))
  if (placesIn(key)) found.push(`${place}: the text "${key}" has {0}, which GetLanguageThenFormat fills`);
for (const { place, 1: look, 2: key } of matches(sources, /\bShowTime\w+\([^;]*?\{([^;{}]*)\.text = "(\w+)"/g))
  if (!/Parts/.test(look) && placesIn(key) > 1)
    found.push(`${place}: the text "${key}" has {${placesIn(key) - 1}}, and the time stands at {0}`);

// ---- texts for players in code: they belong in content/texts, with a key

const code = sources.filter(({ file }) => !/^client\/(devtools|packer)/.test(file));
for (const { place, 1: words } of matches(code, /\b(?:card\.Say|\.Notice|Inform|GetLanguage|GetLanguageThenFormat|ShowSystemMessageByLanguage)\([^;"]*"([^"]* [^"]*)"/g))
  if (!texts.has(words) && /[a-z]{2}/.test(words.replace(/<[^>]*>/g, '')))
    found.push(`${place}: this needs the key of a text. Put "${words}" into content/texts`);
for (const { place, 0: call } of matches(code, /\bSetText\([^;]*;/g))
  for (const [, words, isPath] of call.matchAll(/"((?:[^"\\]|\\.)*)"(\})?/g))
    if (isPath || words == 'Max') continue; // {node, "Path to/a text"}, and words that are the same in every language
    else if (call.endsWith(`, "${words}");`) ? /[a-z]{2}/.test(words) : / /.test(words) && /(^| )[A-Z]?[a-z]{2,}[.,!?:;]?( |$)/.test(words))
      found.push(`${place}: put "${words}" into content/texts, and get it with GetLanguage`);

for (const line of found) console.error(line);
process.exit(found.length || !texts.size || !sources.length ? 1 : 0);
