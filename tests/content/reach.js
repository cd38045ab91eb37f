// Names the screens that no way leads to, the prey that doesn't live where a task sends its hunter, the people whom nobody
// sees, and the levels that nobody reaches.
import { existsSync } from 'node:fs';
import { files, nameOf, read, rowsOf, rules, sources as code, tables, texts } from './content.js';

const found = [];

// ---- levels

// 999 means never. Some go on counting things, whose levels have nothing to do with the player's.
const highest = Math.max(...rowsOf('level_upgrade_exp_cfg').map(row => +row.ID)) + 1;
for (const { file, head, rows } of tables)
  for (const column of ['NeedLevel', 'UnlockNum', 'OpenLevel', 'TopLevel'])
    for (const row of head.includes(column) ? rows : []) {
      const level = +row[head.indexOf(column)];
      if (level > highest && level != 999) found.push(`${file}: ${row[0]} waits for level ${level}, and ${highest} is the highest`);
    }

// ---- prey

// A task leads to those who have to be hunted in the scene that it names.
const called = new Map(rowsOf('npcs').map(row => [row.config, row.name])),
  scenes = new Map(rowsOf('scenes').map(row => [row.id, row]));
for (const { file, ID, MonsterID, SubmitScene } of rowsOf('task_hunt_cfg')) {
  const prey = MonsterID.split(',')[0],
    { place, kind } = scenes.get(SubmitScene) ?? {},
    layout = `content/places/${place}.json`,
    lives = existsSync(layout) && read(layout).includes(`"${called.get(prey)}"`),
    comes = rules.some(({ file: rule, text }) => (kind != 'world' || rule.includes(`/${place}.`)) && text.includes(`config="${prey}"`));
  if (!lives && !comes) found.push(`${file}: the prey of task ${ID}, ${called.get(prey)}, doesn't live in ${SubmitScene}`);
}

// ---- places

// A place says nothing of its land: a link leads to the land first. What the words of a link name lives where it ends;
// others end beside somebody, or where a task begins its walk.
const linkRows = rowsOf('hyperlinkevent_cfg'),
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

// ---- people

// Somebody without a row or a figure stands in his place, and nobody sees him.
const parted = [...read('content/figures/figures.json').matchAll(/"(\w+)":/g)].map(match => match[1]),
  figures = new Set([...files('content/figures', /\.glb$/).map(nameOf), ...parted]),
  kinds = new Map(['npc_function_cfg', 'npc_attack_cfg'].flatMap(rowsOf).map(row => [row.ID, row]));
for (const { file, name, config } of rowsOf('npcs')) {
  const kind = kinds.get(config);
  if (!kind) found.push(`${file}: ${name} is number ${config}, which no table has`);
  else if (kind.ModelName && !figures.has(kind.ModelName)) found.push(`${kind.file}: ${name} has no figure ${kind.ModelName}`);
}

// Who gives a task, and who waits for its end, stands somewhere.
const standing = new Set(rowsOf('npcs').map(({ config }) => config));
for (const { file, ID, AcceptNPC, SubmitNPC } of rowsOf('task_main_cfg'))
  for (const who of new Set([AcceptNPC, SubmitNPC]))
    if (+who && !standing.has(who)) found.push(`${file}: task ${ID} leads to ${who}, and nobody has that number`);

// Where players are sent, the place has a spot for them.
for (const { file, id, place, spawn } of scenes.values())
  if (spawn && !(layoutOf(place).spawns ?? []).some(({ name }) => name == spawn)) found.push(`${file}: ${place} has no "${spawn}" for ${id}`);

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
  for (const [, name] of text.matchAll(/PAGE\w*\(\w+, *"?(\w+Panel)/g)) reached.add(name);
}
const aside = /^(levelone|full_screen)_panel_cfg|red_point_cfg|commond_help_cfg|button_control_cfg/;
for (const file of files('content', /\.(tsv|xml|sheet|txt)$/))
  if (!aside.test(nameOf(file)) && (file.endsWith('.sheet') || !file.includes('/panels/')))
    for (const [name] of read(file).matchAll(/\b\w+Panel\b/g)) if (name != nameOf(file)) reached.add(name);
for (const name of panels.sort()) if (!reached.has(name) && !without.has(name)) found.push(`no way leads to ${name}`);

found.forEach(line => console.log(line));
process.exit(found.length ? 1 : 0);
