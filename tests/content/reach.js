// Names the screens that no way leads to, or none out of. What a table, a rule or a place names and nobody has, the packer tells.
import { files, nameOf, read, rowsOf, sources as code } from './content.js';

const found = [];

// Nobody is led there, and that is meant: the server opens them, or a screen that waits for its turn.
const without = new Set(read('tests/content/without_door.txt').split('\n').map(line => line.replace(/\s.*/, '')));

const sources = code.map(({ text }) => text),
  sheets = new Set(files('content/panels', /Panel\.sheet$/).map(nameOf)),
  named = expression => sources.flatMap(text => [...text.matchAll(expression)].map(match => match[1])),
  classes = new Set(named(/^class (\w+Panel) (?:final )?: public (?:UIBase|Activity\w+|\w+Panel)\b/gm)),
  panels = named(/REGISTER(?:_AS)?\((?:\w+, *"?)?(\w+Panel)"?\)/g).filter(name => sheets.has(name) || classes.has(name));

// A button that begins a link needs it in the tables. Two lead a new role through a scene that only other servers hold.
const links = new Set(['16011614', '16011616', ...rowsOf('hyperlinkevent_cfg').map(row => row.ID)]);
for (const text of sources)
  for (const [, link] of text.matchAll(/BeginHyperlink\((\w+)\)/g)) {
    const id = /^\d+$/.test(link) ? link : text.match(new RegExp(`constexpr int [^;]*\\b${link} = (\\d+)`))?.[1];
    if (id && !links.has(id)) found.push(`the game begins link ${id}, which no table has`);
  }
const reached = new Set(); // whoever asks whether it is open doesn't open it, nor do developers' tools
for (const { file, text } of code) {
  if (file.startsWith('client/devtools')) continue;
  for (const [, call, name] of text.matchAll(/(\w*)\([^()"]*(?<![=!]= *)"(\w+Panel)\b/g))
    if (!/^(ClosePanel|GetPanel|CallPanel|DestroyPanel|REGISTER\w*)$/.test(call)) reached.add(name);
  for (const [, name] of text.matchAll(/(?<![=!])[{,=?:] *"(\w+Panel)\b/g)) reached.add(name);
  for (const [page] of text.matchAll(/PAGE\w*\([^)]*/g))
    for (const [name] of page.matchAll(/\w+Panel\b/g)) reached.add(name);
}
const aside = /^(levelone|full_screen)_panel_cfg|red_point_cfg|commond_help_cfg|button_control_cfg/;
for (const file of files('content', /\.(tsv|xml|sheet|txt)$/))
  if (!aside.test(nameOf(file)) && (file.endsWith('.sheet') || !file.includes('/panels/')))
    for (const [name] of read(file).matchAll(/\b\w+Panel\b/g)) if (name != nameOf(file)) reached.add(name);
for (const name of panels.sort())
  if (!reached.has(name) && !without.has(name)) found.push(
    `no way leads to ${name}: a button opens it (opens=${name} in its sheet), somebody to talk to (npcs.tsv) or a thing; ` +
      `until one does, it stands in tests/content/without_door.txt with its reason`,
  );

// A screen that a button opens has a frame with a cross, or closes in another way; pages do with their book.
const pages = new Set(named(/PAGE\(\w+, (\w+)/g));
const sheetFiles = new Map(files('content/panels', /\.sheet$/).map(file => [nameOf(file), file]));
for (const name of new Set([...sheetFiles.values()].flatMap(file => read(file).match(/(?<=\bopens=)\w+/g) ?? []))) {
  const file = pages.has(name) ? null : sheetFiles.get(name);
  if (file && !/^(book|window|dialog)\b|\bClose\b|OnCloseEvent|cross/im.test(read(file)))
    found.push(`${file}: a button opens this screen, and nothing closes it: begin it with book "Its title", or give it a button named Close`);
}

found.forEach(line => console.log(line));
process.exit(found.length ? 1 : 0);
