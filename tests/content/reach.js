// Names the screens that no way leads to, and the links that lead to bare spots. What a table, a rule or a place names and
// nobody has, the packer tells.
import { existsSync } from 'node:fs';
import { files, nameOf, read, rowsOf, sources as code, tables, texts } from './content.js';

const found = [];

// ---- places

// A place says nothing of its land: a link leads to the land first. What the words of a link name lives where it ends;
// others end beside somebody, or where a task begins its walk.
const linkRows = rowsOf('hyperlinkevent_cfg'),
  scenes = new Map(rowsOf('scenes').map(row => [row.id, row])),
  stops = new Set(rowsOf('perform_npc_line_cfg').flatMap(row => row.Line.split(','))),
  begun = new Set(tables.flatMap(t => t.rows.flatMap(row => row.filter((_, i) => /href|hyperlink/i.test(t.head[i])).flatMap(cell => cell.split(/[;,]/))))),
  layoutOf = place => ['', ...(place.includes('/') ? ['story/'] : [])].reduce((all, folder) => {
    const file = `content/places/${folder}${place.replace(/.*\//, '')}.json`;
    return { ...all, ...(existsSync(file) ? JSON.parse(read(file)) : {}) };
  }, {}),
  stem = word => word.toLowerCase().slice(0, 3);
for (const { file, ID, Type, Args } of linkRows) {
  const before = linkRows.filter(link => link.NextID == ID),
    knowsLand = before.length > 0 && before.every(link => link.Type == '6') && !begun.has(ID);
  const giver = Type == '2' && rowsOf('task_main_cfg').some(task => task.AcceptNPC == Args.split(',')[0]);
  if (!/^[12]$/.test(Type) || stops.has(ID) || giver) continue;
  if (!knowsLand) {
    found.push(`${file}: link ${ID} leads to a place of whichever land one is in`);
    continue;
  }
  for (const { ID: first, Args: land, PhotoDescribe } of before) {
    const { people = [], monsters = [], spawns = [], size } = layoutOf(scenes.get(land.split(',')[0]).place),
      [x, , z] = Args.split(',').slice(-3).map(Number),
      isNear = (atX, atZ) => Math.hypot(atX - x, atZ - z) < 12,
      living = [...people, ...monsters, ...spawns].filter(({ at }) => isNear(at[0], size - at[2])).map(({ name }) => name),
      walkers = rowsOf('task_define_cfg').filter(({ ProcessHrefevent, Argments }) => ProcessHrefevent == first && isNear(...Argments.split(',').slice(1, 3).map(Number))),
      promised = (texts.get(PhotoDescribe) ?? '').split(' ').map(stem),
      isThere = PhotoDescribe ? living.some(name => name.split('_').some(word => promised.includes(stem(word)))) : living.length + walkers.length > 0;
    if (!isThere) found.push(`${file}: link ${first} leads to a bare spot of ${land}`);
  }
}

// ---- alerts

// Players may be told of every event of the day that there is, and of no other.
const events = rowsOf('active_time_cfg').filter(row => row.NeedLevel != '999').map(row => texts.get(`daily_${row.ID}`)),
  alerts = rowsOf('activity_push_cfg').slice(0, -1).map(row => row.ActivityName);
for (const event of events) if (!alerts.includes(event)) found.push(`activity_push_cfg has no ${event}`);
for (const alert of alerts) if (!events.includes(alert)) found.push(`activity_push_cfg: ${alert} is no event of the day`);

// ---- screens

// Nobody is led there, and that is meant: the server opens them, or a screen that waits for its turn.
const without = new Set(read('tests/content/without_door.txt').split('\n').map(line => line.replace(/\s.*/, '')));

const sources = code.map(({ text }) => text),
  sheets = new Set(files('content/panels', /Panel\.sheet$/).map(nameOf)),
  named = expression => sources.flatMap(text => [...text.matchAll(expression)].map(match => match[1])),
  classes = new Set(named(/^class (\w+Panel) (?:final )?: public (?:UIBase|Activity\w+|\w+Panel)\b/gm)),
  panels = named(/REGISTER(?:_AS)?\((?:\w+, *"?)?(\w+Panel)"?\)/g).filter(name => sheets.has(name) || classes.has(name));
for (const name of classes)
  if (sheets.has(name) && !panels.includes(name)) found.push(`${name} has a sheet, and nobody registers its class`);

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
  for (const [page] of text.matchAll(/PAGE\w*\([^)]*/g)) for (const [name] of page.matchAll(/\w+Panel\b/g)) reached.add(name);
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

found.forEach(line => console.log(line));
process.exit(found.length ? 1 : 0);
