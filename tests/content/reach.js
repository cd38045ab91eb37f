// Reports screens that players can't open or can't close. The packer checks names in tables, rules and places.
import { files, nameOf, read, rowsOf, sources as code } from './content.js';

const found = [];

// Screens that players needn't reach, because the server opens them, or for another reason.
const without = new Set(read('tests/content/without_door.txt').split('\n').map(line => line.replace(/\s.*/, '')));

const sources = code.map(({ text }) => text),
  sheets = new Set(files('content/panels', /Panel\.sheet$/).map(nameOf)),
  named = expression => sources.flatMap(text => [...text.matchAll(expression)].map(match => match[1])),
  classes = new Set(named(/^class (\w+Panel) (?:final )?: public (?:UIBase|Activity\w+|\w+Panel)\b/gm)),
  panels = named(/REGISTER(?:_AS)?\((?:\w+, *"?)?(\w+Panel)"?\)/g).filter(name => sheets.has(name) || classes.has(name));

// Links that a button starts must be in the tables. These two belong to a scene that only other servers have.
const links = new Set(['16011614', '16011616', ...rowsOf('hyperlinkevent_cfg').map(row => row.ID)]);
for (const text of sources)
  for (const [, link] of text.matchAll(/BeginHyperlink\((\w+)\)/g)) {
    const id = /^\d+$/.test(link) ? link : text.match(new RegExp(`constexpr int [^;]*\\b${link} = (\\d+)`))?.[1];
    if (id && !links.has(id)) found.push(`the game uses link ${id}, but no hyperlinkevent_cfg.tsv has it`);
  }
const reached = new Set(); // code that asks whether a screen is open doesn't open it, and developer tools don't count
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
    `Players can't reach ${name}. Open it from a button (opens=${name}), a person (npcs.tsv) or an item, ` +
      `or list it with a reason in tests/content/without_door.txt.`,
  );

// A screen that a button opens needs a frame with a cross, or another way to close it. Pages close with their book.
const pages = new Set(named(/PAGE\(\w+, (\w+)/g));
const sheetFiles = new Map(files('content/panels', /\.sheet$/).map(file => [nameOf(file), file]));
for (const name of new Set([...sheetFiles.values()].flatMap(file => read(file).match(/(?<=\bopens=)\w+/g) ?? []))) {
  const file = pages.has(name) ? null : sheetFiles.get(name);
  if (file && !/^(book|window|dialog)\b|\bClose\b|OnCloseEvent|cross/im.test(read(file)))
    found.push(`${file}: players can't close this screen. Begin it with book "Its title", or add a button named Close`);
}

found.forEach(line => console.log(line));
process.exit(found.length ? 1 : 0);
