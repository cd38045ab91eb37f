// Names what a screen or an offer does in the wrong step, or leaves out of it: it would work the first time, or never.
import { placeOf, sources, texts } from './content.js';

const found = [];
// Of a class: what stands in one of its functions, to its closing bracket.
const stepsOf = (text, name) => [...text.matchAll(new RegExp(`^( *)void (?:\\w+::)?${name}\\([^;{}]*\\)(?: override)? \\{(?:([^\\n]*)\\}$|([^]*?)\\n\\1\\})`, 'gm'))].map(({ index, 2: line, 3: lines }) => ({ index, body: line ?? lines }));

for (const { file, text } of sources.filter(({ file }) => /^client\/(?!devtools)/.test(file))) {
  const tell = (index, what) => found.push(`${placeOf(file, text, index)}: ${what}`);
  for (const { index, body } of stepsOf(text, 'Init'))
    if (/(?<![.>\w])Listen(<\w+>)?\(/.test(body)) tell(index, 'what Init listens to ends when the screen opens again: Listen stands in Register');
  for (const { index, body } of stepsOf(text, 'OnCloseEvent'))
    if (!/Close|Destroy|Leave/.test(body)) tell(index, 'nothing closes this screen: OnCloseEvent calls that of its base');
  for (const { index, body } of stepsOf(text, 'OnUpdate'))
    if (/\bSend\(/.test(body) && !/\b(if|return|while|for)\b|\?/.test(body)) tell(index, 'this asks the server in every frame');
  for (const { index, 1: name, 2: body } of text.matchAll(/^class (\w+) : public OfferKind \{([^]*?)^\};/gm))
    if (!/\bAdd(Another)?\(/.test(body)) tell(index, `nobody adds a ${name}: Add() in Follow does`);
}

// ---- words for players: they stand in content/texts, under a key

const takesKey = /\b(?:card\.Say|\.Notice|Inform|GetLanguage|GetLanguageThenFormat|ShowSystemMessageByLanguage)\([^;"]*"([^"]* [^"]*)"/g;
for (const { file, text } of sources.filter(({ file }) => !/^client\/(devtools|packer)/.test(file))) {
  for (const { index, 1: words } of text.matchAll(takesKey))
    if (!texts.has(words) && /[a-z]{2}/.test(words.replace(/<[^>]*>/g, ''))) found.push(`${placeOf(file, text, index)}: this takes the key of a text; "${words}" belongs into content/texts`);
  for (const { index, 1: words } of text.matchAll(/\bSetText\([^;"]*, "([^"]*[a-z]{2,}[^"]*)"\)/g)) found.push(`${placeOf(file, text, index)}: "${words}" belongs into content/texts, and GetLanguage finds it there`);
}

for (const line of found) console.error(line);
process.exit(found.length || !sources.length ? 1 : 0);
