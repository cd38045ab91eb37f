// Reports items that players can't get, or can only sell, and rewards that are promised but
// never given. things.txt lists those that are meant.
import { files, finish, matches, nameOf, read, rowsOf, rules, sources, tables, texts } from './content.js';

const found = new Map();
const numbersIn = text => text.match(/(?<![\d.])\d{4,8}(?!\d)/g) ?? [];
const named = new Map([...read('client/tables/named.h').matchAll(/(\w+) = (\d+)/g)].map(([, name, number]) => [`Named::${name}`, number]));
const numbersOf = text => numbersIn(text.replace(/(?<=\d)'(?=\d)/g, '').replace(/\bNamed::\w+/g, name => named.get(name)));
const server = new Set(sources.filter(({ file }) => file.startsWith('sandbox')).flatMap(({ text }) => numbersOf(text)));
const kinds = ['item_main_cfg', 'equip_main_cfg', 'soul_main_cfg', 'rune_main_cfg'];
const things = new Map(kinds.flatMap(table => rowsOf(table).map(row => [row.ID, { table, ...row }])));
const thingsIn = text => numbersIn(text).filter(id => things.has(id));
const called = id => `${texts.get(`name_${id}`) ?? things.get(id)?.Name} (${id})`;

// ---- boxes and loot: the server draws one entry of each list

const drawn = new Map(); // items by list
for (const { ID, Drop } of rowsOf('drop_list_cfg')) drawn.set(ID, [...(drawn.get(ID) ?? []), ...thingsIn(Drop)]);
const boxes = new Map();
for (const { ID, ListID } of rowsOf('drop_main_cfg'))
  boxes.set(ID, [...(boxes.get(ID) ?? []), ...(drawn.get(ListID) ?? [])]);
const inBoxes = text => numbersIn(text).flatMap(id => boxes.get(id) ?? []);

// ---- where items come from, and what they are for

// Columns that give items, and columns that only show them. Items in content/sandbox, in
// rules and in the server's code count as given, too.
const columnsThat = word => {
  const columns = [...read('tests/content/columns.txt').matchAll(new RegExp(`^${word} (.*)`, 'gm'))].flatMap(([, line]) => line.split(' '));
  return new RegExp(`^(${columns.map(column => column.replace('.', '\\.').replace('*', '.*')).join('|')})$`);
};
const gives = columnsThat('gives'), shows = columnsThat('shows');
const opens = /^(npc_attack_cfg\.DropID|common_eventdrop_cfg\.DropID|item_main_cfg\.DropIndex)$/;
const recipes = /^(composite_\w+_cfg|wing_compound_cfg)$/;

// Activities name what they give. Events only name what they take and what is drawn.
const given = new Set([...server, ...rules.flatMap(({ file, text }) => (file.includes('/rule/') ? inBoxes(text) : thingsIn(text)))]),
  asked = new Map(), // the place that needs each item
  columns = new Map(), // the last column with the item that isn't known to give it
  makes = new Map(); // what recipes make from an item
for (const { file, text } of rules) if (file.includes('/rule/')) for (const id of thingsIn(text)) asked.set(id, file);
for (const id of server) {
  for (const thing of [...(drawn.get(id) ?? []), ...(boxes.get(id) ?? [])]) given.add(thing);
  asked.set(id, 'the server');
}
for (const { file, table, head, rows } of tables)
  for (const row of rows) {
    if (recipes.test(table)) {
      const of = name => thingsIn(row[head.indexOf(name)] ?? '');
      for (const thing of of('GetItem')) given.add(thing);
      for (const part of [...of('NeedItemList'), ...of('NeedItem'), ...of('NeedSoulList')]) {
        makes.set(part, [...(makes.get(part) ?? []), ...of('GetItem')]);
        asked.set(part, file);
      }
      continue;
    }
    row.forEach((cell, i) => {
      const column = `${table}.${head[i]}`;
      if (opens.test(column)) inBoxes(cell).forEach(thing => given.add(thing));
      if ((kinds.includes(table) && i == 0) || shows.test(column)) return;
      const isGift = gives.test(column) || file.startsWith('content/sandbox') || (table == 'system_cfg' && /Give|prize|award/i.test(row[head.indexOf('Key')]));
      for (const id of thingsIn(cell)) {
        if (isGift) given.add(id);
        else columns.set(id, column);
        if (!isGift || column == 'task_collect_cfg.ItemID') asked.set(id, `${file}, ${head[i]}`);
      }
    });
  }

// If a request handler gives the items of a column, columns.txt must list the column.
for (const { place, 1: column } of matches(sources, /\b(?:Reward|Give)\(\w+, \w+->([A-Z]\w*)\)/g))
  for (const { table, head, rows } of tables)
    if (!gives.test(`${table}.${column}`) && rows.some(row => thingsIn(row[head.indexOf(column)] ?? '').length))
      found.set(`prize ${table}.${column}`, `${place} gives these things: write "gives ${table}.${column}" into tests/content/columns.txt`);

// An item is useful if players can wear it, use it, make another item of it, or need it somewhere.
const types = new Set(sources.flatMap(({ text }) => text.match(/\b[23]\d{3}\b/g) ?? []));
const isGoodForSomething = (id, through = []) => {
  const thing = things.get(id);
  if (thing.table != 'item_main_cfg' || thing.IsUse == '1' || thing.SubType == 'skill' || types.has(thing.Type))
    return true;
  if (['JewelLevel', 'CapitalType', 'DecomposeCapitalType'].some(column => +(thing[column]?.split(',')[0] ?? 0)))
    return true;
  if (thing.Script == 'GrowthEquip') return true;
  if (thing.DecomposeItems && thing.Script != 'ToolItem') return true; // only manuals can be turned back into materials
  const made = makes.get(id);
  if (made && !through.includes(id)) return made.some(product => isGoodForSomething(product, [...through, id]));
  return asked.has(id);
};
// The item's row says what using it does, see sandbox/answers/bag/use.cpp. Or some code handles its ID.
const known = new Set(sources.flatMap(({ text }) => numbersIn(text.replace(/(?<=\d)'(?=\d)/g, ''))));
const uses = ['CapitalType', 'PropName', 'OfferExp', 'BufferID', 'DropIndex', 'HrefEvent', 'CustomType', 'SubType'];
const doesNothing = (id, { IsUse, Script, ...thing }) =>
  IsUse == '1' && Script == 'ToolItem' && !uses.some(column => thing[column] && thing[column] != '0') && !known.has(id) && !asked.has(id);

const orColumn = id => (columns.has(id) ? `; if ${columns.get(id)} does, write "gives ${columns.get(id)}" into tests/content/columns.txt` : '');
for (const [id, thing] of things) {
  if (!given.has(id) && !+thing.CapitalType) found.set(`source ${id}`, `players can't get ${called(id)}${orColumn(id)}`);
  if (doesNothing(id, thing))
    found.set(`use ${id}`, `${called(id)} has IsUse 1, but does nothing. Say what it does in ${uses.slice(1, 5).join(', ')}, or with When(ThingUsed, ...)`);
  else if (!isGoodForSomething(id)) found.set(`use ${id}`, `players can only sell ${called(id)}`);
}

// ---- quest rewards: everybody can wear what everybody gets, and a choice
// must not offer an item that a quest gives anyway

const rewards = new Set(rowsOf('task_rewardspack_cfg').flatMap(({ Item }) => thingsIn(Item)));
for (const [id, { CustomType, CustomArgs }] of things)
  if (CustomType == '12' && rewards.has(id))
    for (const [, choice] of CustomArgs.matchAll(/(\d+),\d+/g))
      if (rewards.has(choice))
        found.set(`choice ${id}`, `${called(choice)} may be chosen from ${called(id)}, but a quest gives it, too`);
for (const { ID, Item } of rowsOf('task_rewardspack_cfg'))
  for (const [, id] of Item.matchAll(/(?:^|;)0_(\d+)/g))
    if ((things.get(id)?.Prof ?? '99') != '99')
      found.set(`reward ${ID}`, `${called(id)} is for one profession, but everybody gets it`);

// ---- prices: players must not earn silver by buying and selling

const silver = '3';
for (const { ItemID, SellValue, CapitalType } of [...rowsOf('back_shop_cfg'), ...rowsOf('store_cfg')]) {
  const { CanSell, SellValue: back } = things.get(ItemID) ?? {};
  if (CapitalType == silver && +CanSell && +back >= +SellValue)
    found.set(`profit ${ItemID}`, `players buy ${called(ItemID)} for ${SellValue}, and sell it for ${back}`);
}

// ---- rewards that screens promise for monsters and events

const kindOf = new Map(rowsOf('npc_attack_cfg').map(row => [row.ID, row])),
  prizes = new Map(rowsOf('common_eventdrop_cfg').map(row => [row.ID, row])),
  events = new Map(rules.flatMap(({ text }) => [...text.matchAll(/<rule_\w+ ID="(\d+)"[\s\S]*?(?=<rule_\w+ ID=|$)/g)].map(match => [match[1], match[0]])));
const all = (text, attribute) => [...text.matchAll(new RegExp(` ${attribute}="(\\d+)"`, 'g'))].map(match => match[1]);
for (const { ID, DropID } of rowsOf('dropshow_cfg')) {
  const event = events.get(ID) ?? '',
    leaves = new Set([...thingsIn(event), ...all(event, 'config').flatMap(id => inBoxes(`${kindOf.get(id)?.DropID ?? ''},${id}`))]);
  for (const { DropID: box, DropItem, DropHuoBi } of [...all(event, 'common_id'), ...all(event, 'drop_id')].map(id => prizes.get(id) ?? {})) {
    for (const thing of [...inBoxes(box ?? ''), ...thingsIn(DropItem ?? '')]) leaves.add(thing);
    (DropHuoBi ?? '').split(/[,;]/).forEach((part, i) => i % 2 || leaves.add(`-${part}`));
  }
  const missing = DropID.split(',').filter(thing => thing && !leaves.has(thing) && !leaves.has(`-${things.get(thing)?.CapitalType}`));
  if (missing.length) found.set(`promise ${ID}`, `the event promises, but never leaves ${missing.map(called).join(', ')}`);
}

finish(found, 'things.txt');
