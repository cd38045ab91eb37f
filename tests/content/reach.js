// Names the things that screens ask for and nothing in the game gives, and the screens that no way leads to.
import { existsSync, readFileSync, readdirSync } from 'node:fs';

const files = (folder, ending) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter(f => f.isFile() && ending.test(f.name))
    .map(f => `${f.parentPath ?? f.path}/${f.name}`);
const read = file => readFileSync(file, 'utf8');
const nameOf = file => file.replace(/.*\//, '').replace(/\..*/, '');
const found = [];

// ---- things

// Where things come from: columns of prizes, drops, shops and recipes. All other columns that name a thing ask for it,
// but those that only show it.
const gives = new Set(
  `achievement_main_cfg.AwardItemList active_award_cfg.ItemCfgID active_getback_cfg.CoinItem active_getback_cfg.GoldItem arena_rank_award.ItemAward back_shop_cfg.ItemID best_league_prize.KillerPrize best_league_prize.Prize
  buy_gold_cfg.ItemList card_prize_view_cfg.RandomPrize common_question_rule_cfg.ItemPrize common_question_rule_cfg.NoItemPrize
  composite_item_cfg.GetItem composite_ticket_cfg.GetItem drop_list_cfg.Drop equip_main_cfg.DecomposeItems first_reward_cfg.itemID
  fishgame_cfg.Item guild_league.Value item_main_cfg.DecomposeItems item_treasure_cfg.ItemID league_prize.Prize
  rune_skill_book_cfg.ItemID shop_treasure_cfg.ItemID store_cfg.ItemID task_collect_cfg.ItemID task_rewardspack_cfg.Item
  treasure_main_cfg.ItemID vip_gift_cfg.DayGiftItems vip_gift_cfg.OnceGiftItems vip_reward_cfg.VipAwards`.split(/\s+/),
);
const shows = /^(skillclone_fight_cfg\.ItemIDs|composite_item_cfg\.ListName|composite_ticket_cfg\.FunctionName|marry_baby_cfg\.itemID|active_show_cfg\.ShowIcon|dropshow_cfg\..*|.*Tips)$/;

const tables = [...files('content/tables', /\.tsv$/), ...files('content/sandbox', /\.tsv$/)].map(file => {
  const [head, ...rows] = read(file)
    .split('\n')
    .filter(line => line && !line.startsWith('#'))
    .map(line => line.split('\t'));
  return { file, table: nameOf(file), head, rows };
});
// Of equipment only what mounts and allies wear: the player's own is given by the piece, as he grows.
const idsOf = (table, column, kind) => tables.filter(t => t.table == table).flatMap(t => t.rows.filter(row => kind.test(row[t.head.indexOf(column)])).map(row => row[0]));
const things = new Set([...idsOf('item_main_cfg', 'ID', /./), ...idsOf('equip_main_cfg', 'EquipType', /^(Mount|Beauty)/)]);
const thingsIn = text => (text.match(/\d{7,8}/g) ?? []).filter(id => things.has(id));

const given = new Set(files('content/documents', /\.xml$/).flatMap(file => thingsIn(read(file)))),
  asked = new Map(idsOf('item_main_cfg', 'Script', /^GrowthEquip$/).map(id => [id, 'keepsakes']));
for (const { file, table, head, rows } of tables)
  for (const row of rows)
    row.forEach((cell, i) => {
      const column = `${table}.${head[i]}`;
      if ((table == 'item_main_cfg' && i == 0) || shows.test(column)) return;
      for (const id of thingsIn(cell))
        if (gives.has(column) || file.startsWith('content/sandbox')) given.add(id);
        else asked.set(id, `${file}, ${head[i]}`);
    });
const names = new Map(files('content/texts', /\.tsv$/).flatMap(file => read(file).split('\n').map(line => line.split('\t'))));
for (const [id, where] of asked) if (!given.has(id)) found.push(`${where}: nothing gives ${names.get(`name_${id}`)} (${id})`);

// ---- prey

// A task leads to those who have to be hunted in the scene that it names.
const rowsOf = name => tables.filter(t => t.table == name && t.rows.length).flatMap(t => t.rows.map(row => ({ file: t.file, ...Object.fromEntries(t.head.map((column, i) => [column, row[i] ?? ''])) })));
const called = new Map(rowsOf('npcs').map(row => [row.config, row.name])),
  scenes = new Map(rowsOf('scenes').map(row => [row.id, row])),
  rules = files('content/documents', /\.xml$/).map(file => [file, read(file)]);
for (const { file, ID, MonsterID, SubmitScene } of rowsOf('task_hunt_cfg')) {
  const prey = MonsterID.split(',')[0],
    { place, kind } = scenes.get(SubmitScene) ?? {},
    layout = `content/places/${place}.json`,
    lives = existsSync(layout) && read(layout).includes(`"${called.get(prey)}"`),
    comes = rules.some(([rule, text]) => (kind != 'world' || rule.includes(`/${place}.`)) && text.includes(`config="${prey}"`));
  if (!lives && !comes) found.push(`${file}: the prey of task ${ID}, ${called.get(prey)}, doesn't live in ${SubmitScene}`);
}

// ---- alerts

// Players may be told of every event of the day that there is, and of no other.
const events = rowsOf('active_time_cfg').filter(row => row.NeedLevel != '999').map(row => names.get(`daily_${row.ID}`)),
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

// ---- screens

// Nobody is led there, and that is meant: the server opens them, or a screen that waits for its turn.
const without = new Set(read('tests/content/without_door.txt').split('\n').map(line => line.replace(/\s.*/, '')));

const sources = ['client', 'sandbox'].flatMap(folder => files(folder, /\.(cpp|h)$/)).map(read),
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
const players = ['client', 'sandbox'].flatMap(folder => files(folder, /\.(cpp|h)$/)).filter(file => !file.startsWith('client/devtools'));
for (const text of players.map(read)) {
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
