// Reports messages and commands that only one side knows: messages that the local server never sends or no screen
// hears, and commands that it doesn't handle or no screen sends. messages.txt lists those that are meant.
import { finish, matches, read, sources, within } from './content.js';

// The messages' names in client/records. Code uses the name instead of the number.
const names = new Map();
for (const { file, text } of sources)
  if (/^client\/.*\.h$/.test(file))
    for (const [, name, number] of text.matchAll(/struct (\w+) \{(?:(?!\nstruct )[^])*?\b(?:SUB)?MESSAGE\((SERVER_\w+|\d+)/g))
      names.set(name, /\d/.test(number[0]) ? name : number);
const said = whole => {
  const text = whole.replace(/\b(SUB)?MESSAGE\([^;]*;|\bstruct \w+|\/\/.*/g, '');
  return (text.match(/\b[A-Z]\w+/g) ?? []).flatMap(word => word.startsWith('SERVER_') ? word : names.get(word) ?? []);
};

// Both sides use the rooms for records and tables. Developer tools and the packer don't listen.
const isShared = file => /^client\/(records|tables|net|devtools|packer)\//.test(file);
const sent = new Set(sources.filter(({ file }) => file.startsWith('sandbox') || isShared(file)).flatMap(({ text }) => said(text)));
const found = new Map();
for (const { file, text } of sources)
  if (file.startsWith('client') && !isShared(file))
    for (const message of said(text))
      if (message != 'SERVER_CUSTOM_MESSAGE_ENUM' && !sent.has(message))
        found.set(message, `${file} waits for it, but the local server never sends it`);

const answered = new Set(sources.filter(({ file }) => file.startsWith('sandbox')).flatMap(({ text }) => text.match(/\w+/g) ?? []));
for (const { place, 1: name, 2: number } of matches(sources, /(?<!^template .*\n)^struct (\w+) \{(?:(?!\bstruct )[^])*?\b(?:SUB)?COMMAND\((\w+)/gm))
  if (!answered.has(name) && !(/^CLIENT_/.test(number) && answered.has(number)))
    found.set(name, `the local server doesn't answer this command of ${place}. Add On<${name}>(...) to sandbox/answers`);

// Commands that no screen sends, and messages that no screen hears.
const inGame = new Set(sources.filter(({ file }) => file.startsWith('client') && !file.startsWith('client/records/')).flatMap(({ text }) => text.replace(/\bstruct \w+/g, '').match(/\w+/g) ?? []));
const sentTwice = place => { // names a command that is sent twice, perhaps by mistake
  const header = read(place.replace(/:\d+$/, ''));
  const sends = [...matches(within('client/'), /\bSend\((\w+)\{/g)].filter(send => new RegExp(`\\bstruct ${send[1]} \\{`).test(header));
  const twice = sends.filter(send => sends.some(other => other != send && other[1] == send[1]));
  return twice.length ? `, perhaps in place of ${twice.map(send => `${send[1]} at ${send.place}`).join(' or ')}` : '';
};
for (const { place, 1: name, 2: kind } of matches(within('client/records/'), /(?<!^template .*\n)^struct (\w+) \{(?:(?!\bstruct )[^])*?\b(?:SUB)?(COMMAND|MESSAGE)\(/gm))
  if (!inGame.has(name) && !found.has(name))
    found.set(name, kind == 'COMMAND' ? `no screen sends this command of ${place} with Send(${name}{...})${sentTwice(place)}` : `no screen hears this message of ${place}. Add Listen<${name}>(...) to a Register`);
finish(found, 'messages.txt');
