// Reports bad prices. An item costs more than elsewhere: in another shop, as its parts, or for silver. A
// sale says "was 800", but the item always costs 405. Gear that lasts longer costs more per use than
// simpler gear. A pack, draw, level, trade, deal or missed day costs more than it gives. A shop with a
// currency of its own sells an item far too dear.
import { rowsOf, rules, texts } from './content.js';

const prayer = rules.find(({ file }) => /\/1004\.xml$/.test(file)).text.match(/t="1" b="(\d+)" r="(\d+)"/);
const silverForGold = prayer[1] / prayer[2];
const called = id => `${texts.get(`name_${id}`)} (${id})`;
const round = gold => Math.round(gold * 100) / 100;

// ---- all offers: { thing, count, gold, before, where }

const gold = 1, boundGold = 2, silver = 3;
const shops = [...rowsOf('store_cfg'), ...rowsOf('back_shop_cfg')].flatMap(row => {
  const currency = +row.CapitalType || (row.ShopType == 4 ? boundGold : gold);
  if (currency > silver) return [];
  const isRare = [row.DayLimit, row.WeekLimit, row.VIPLevel, row.VIPType].some(limit => +limit > 0);
  return { thing: row.ItemID, count: 1, gold: row.SellValue / (currency == silver ? silverForGold : 1), currency, isRare, where: `${row.file}, ${row.ID}` };
});
// Festivals: <Row b="99_20210033_1" n="380,405" c="60,4" />: the item, the price now and before, and the levels. The
// trader's chest: <Row c="0_0_20210033" e="380" />.
const valueOf = (row, name) => row.match(new RegExp(` ${name}="([^"]*)"`))?.[1] ?? '';
const sales = rules.flatMap(({ file, text }) =>
  (text.match(/<Row [^>]*>/g) ?? []).flatMap(row => {
    const [, thing, count] = /^\d+_(\d+)_(\d+)$/.exec(valueOf(row, 'b')) ?? [], [, now, before] = /^(\d+),\D*(\d+)$/.exec(valueOf(row, 'n')) ?? [];
    const where = `${file}, ${valueOf(row, 'a')}`;
    if (thing && now && /^\d+,\d+$/.test(valueOf(row, 'c')))
      return { thing, count: +count, gold: +now, before: +before, where };
    const [, inChest] = /^\d+_\d+_(\d+)$/.exec(valueOf(row, 'c')) ?? [];
    return inChest && +valueOf(row, 'e') ? { thing: inChest, count: 1, gold: +valueOf(row, 'e'), isChest: true, where } : [];
  }),
);

// ---- the lowest price of each item

const least = new Map(); // { gold, where }
const offer = (thing, price, where) => {
  if (price < (least.get(thing)?.gold ?? Infinity) - 0.001) return Boolean(least.set(thing, { gold: price, where }));
};
for (const each of shops) if (!each.isRare) offer(each.thing, each.gold, each.where);
const partsOf = recipe => recipe.NeedItemList.split(';').map(part => part.split(','));
const recipes = rowsOf('composite_item_cfg').filter(recipe => recipe.Rate == 100);
for (let isNew = true; isNew; ) {
  isNew = false;
  for (const recipe of recipes) {
    const sum = partsOf(recipe).reduce((all, [part, count]) => all + (least.get(part)?.gold ?? Infinity) * count, 0);
    if (offer(recipe.GetItem, sum, `made of ${partsOf(recipe).map(([part, count]) => `${count} × ${called(part)}`)}`))
      isNew = true;
  }
}
// An item that no shop sells is worth as much as what players can make of it.
for (const thing of new Set(recipes.flatMap(recipe => partsOf(recipe).map(([part]) => part))))
  if (!least.has(thing)) {
    const made = recipes.filter(recipe => partsOf(recipe).length == 1 && partsOf(recipe)[0][0] == thing).map(recipe => [recipe, least.get(recipe.GetItem)?.gold / partsOf(recipe)[0][1]]);
    const [recipe, worth] = made.reduce((one, other) => (one[1] >= other[1] ? one : other), [null, 0]);
    if (worth && made.every(([, each]) => each)) offer(thing, worth, `it becomes ${called(recipe.GetItem)}`);
  }
// An item that only the chest has is worth its price there.
for (const each of sales) if (each.isChest && !least.has(each.thing)) offer(each.thing, each.gold, each.where);

// ---- prices above the lowest one

const found = new Map();
for (const each of [...shops, ...sales]) {
  const best = least.get(each.thing);
  if (!best) continue;
  const usual = best.gold * each.count;
  if (each.gold > usual + 0.001)
    found.set(`${called(each.thing)}, ${each.where}`, `${round(each.gold)} gold, and ${round(usual)} elsewhere: ${best.where}`);
  else if (each.before > usual + 0.001)
    found.set(`${called(each.thing)}, ${each.where}`, `it never cost ${each.before}, but ${round(usual)}: ${best.where}`);
}

const worn = rowsOf('item_main_cfg').filter(row => +row.DurabilityValue > 0 && least.has(row.ID));
for (const better of worn)
  for (const plain of worn) {
    const byUse = row => least.get(row.ID).gold / row.DurabilityValue;
    if (better.Type == plain.Type && +better.DurabilityValue > +plain.DurabilityValue && byUse(better) > byUse(plain) + 0.00001)
      found.set(`${called(better.ID)}, ${better.file}`, `it does what ${called(plain.ID)} does, and is ${round(byUse(better) / byUse(plain))} times as dear by the use`);
  }

// ---- packs, draws and offers for real money

const seasonCoins = -25; // a trial pass costs 20 of them, or 20 gold
const money = { [-gold]: 1, [-boundGold]: 1, [-silver]: 1 / silverForGold, [seasonCoins]: 1 };
const plainWorth = new Map(rowsOf('item_main_cfg').map(row => [row.ID, row.SellValue / silverForGold])); // what traders pay for it
const worth = (thing, count) => (money[thing] ?? least.get(thing)?.gold ?? plainWorth.get(thing) ?? 0) * count;
const worthOf = text => // "20210003,5;-3,800", or with the sex or profession first: "99_20210003_5"
  text.split(';').filter(Boolean).reduce((sum, entry) => sum + worth(...entry.split(/[,_]/).slice(entry.includes('_') ? 1 : 0)), 0);
const mean = (rows, chance, gain) => rows.reduce((sum, row) => sum + chance(row) * gain(row), 0) / rows.reduce((sum, row) => sum + chance(row), 0);
const rowsOfType = type =>
  rowsOf('localMenu').filter(activity => activity.t == type).map(({ b }) => rules.find(({ file }) => file.endsWith(`/${b}.xml`)).text.match(/<Row [^>]*>/g));

const deals = []; // [name, price in gold, worth in gold]
for (const row of rowsOf('vip_gift_cfg'))
  deals.push([`The gift of VIP ${row.VipLevel}`, +row.PriceBuy, worthOf(row.OnceGiftItems)]);
const products = rowsOf('buy_gold_cfg');
for (const pack of products.filter(row => row.Type == 1)) {
  const goldForOne = Math.max(...products.filter(row => row.Type == 0 && +row.PayMoney <= +pack.PayMoney).map(row => row.Gold / row.PayMoney));
  deals.push([`${texts.get(pack.Name)}, for the gold that ${pack.PayMoney} buys`, goldForOne * pack.PayMoney, worthOf(pack.ItemList)]);
}
for (const row of rowsOfType(14).flat()) { // the extra items of a product: together with its gold they must be worth this many percent of the gold
  const has = +products.find(product => product.ID == valueOf(row, 'n')).Gold;
  deals.push([`The deal ${valueOf(row, 'a')}, which says ${valueOf(row, 'b')} %`, (has * valueOf(row, 'b')) / 100, has + worthOf(valueOf(row, 'c'))]);
}
for (const row of rowsOfType(1).flat())
  deals.push([`The trade ${valueOf(row, 'a')}`, worthOf(valueOf(row, 'c')), worthOf(valueOf(row, 'b'))]);
for (const row of rowsOfType(53).flat()) // gifts of missed days
  if (valueOf(row, 'r'))
    deals.push([`Making up for day ${valueOf(row, 'b')}`, +valueOf(row, 'r'), Math.max(1, worthOf(valueOf(row, 'n')))]);
const [pass, levelPrice] = [rowsOf('season_card_main_cfg'), rowsOf('season_card_public_cfg').find(row => row.Key == 'LevelPrize').Value.split(',')[1]];
for (const row of pass)
  if (row.Level > 1) deals.push([`Level ${row.Level} of the season`, +levelPrice, worthOf(row.SilverPrize)]);
for (const [type, prize, chance] of [[12, 'c', 'b'], [11, 'n', 'c']])
  for (const rows of rowsOfType(type)) {
    const ticket = Math.max(...rows.map(row => +valueOf(row, 'e'))), prizes = rows.filter(row => (type == 12 ? valueOf(row, 'r') != 2 : valueOf(row, 'b') == 1));
    deals.push([`A ticket of ${valueOf(rows[0], 'a')}`, ticket, mean(prizes, row => +valueOf(row, chance), row => worthOf(valueOf(row, prize)))]);
  }
const partyDraw = rowsOf('party_draw_cfg');
for (const id of new Set(partyDraw.map(row => row.GroupID))) {
  const group = partyDraw.filter(row => row.GroupID == id);
  deals.push([`A draw at the festival, ${group[0].Level}`, +group[0].Cost, mean(group, row => +row.Percent, row => worthOf(row.Item))]);
}
// The trader's chest: players pay for each look. It offers six items, one to three of each.
const ordinary = rowsOfType(101).flat().filter(row => valueOf(row, 'n') == 0);
const saved = mean(ordinary, () => 1, row => Math.max(0, worth(valueOf(row, 'c').split('_')[2], 1) - valueOf(row, 'e')));
deals.push(['A look into the chest', +rowsOf('rare_item_cfg').find(row => row.Key == 'PerPrice').Value, saved * 6 * 2]);
for (const lot of rowsOf('auction_lots')) // the auction limits the price to that of the shops
  if (/xml/.test(least.get(lot.thing)?.where))
    deals.push([`${called(lot.thing)} at the auction`, lot.lowest * 5, worth(lot.thing, lot.count)]);
for (const [what, takes, brings] of deals)
  if (takes > brings + 0.001) found.set(what, `it takes ${round(takes)} gold, and is worth ${round(brings)}`);

// A reroll costs gold, or an item that players can buy for gold. Both ways must cost the same.
const washes = rowsOf('reset_equip_main_cfg');
for (const forGold of washes.filter(row => row.Rtype == 2)) {
  const forWater = washes.find(row => row.Rtype == 1 && ['Equip', 'WeaponType', 'Lockcount'].every(column => row[column] == forGold[column]));
  const [count, water] = forWater.use1Array.split(';');
  if (+forGold.use2Array > least.get(water).gold * count)
    found.set(`A wash, ${forGold.file}`, `${forGold.use2Array} gold, and ${count} × ${called(water)} for ${least.get(water).gold} each does the same`);
}

// In a shop with a currency of its own, all items should give about the same worth per coin.
// Only items that gold can buy as well are compared.
const forCoins = [
  ...[...rowsOf('store_cfg'), ...rowsOf('back_shop_cfg')].map(row => [`${row.file} ${row.ShopType}`, row.ItemID, 1, +row.CapitalType > silver && row.SellValue]),
  ...rowsOf('season_card_shop_cfg').map(row => [row.file, row.ItemID, row.Count, row.Price]),
  ...rowsOf('shop_treasure_cfg').flatMap(row => row.ItemID.split(';').map(entry => [row.file, ...entry.split('_').slice(2), row.Price])),
].filter(([, thing, , coins]) => coins && least.has(thing));
const byCoin = ([, thing, count, coins]) => worth(thing, count) / coins;
for (const each of forCoins) {
  const best = forCoins.filter(([shop]) => shop == each[0]).reduce((one, other) => (byCoin(one) >= byCoin(other) ? one : other));
  if (byCoin(each) < byCoin(best) / 10)
    found.set(`${called(each[1])}, ${each[0]}`, `a coin buys ${round(byCoin(best) / byCoin(each))} times as much there in ${called(best[1])}`);
}
for (const [what, why] of found) console.error(`${what}: ${why}`);
process.exit(found.size || !shops.length || !sales.length ? 1 : 0);
