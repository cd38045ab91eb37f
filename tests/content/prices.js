// Names what is sold for more than the same costs elsewhere: in another shop, as its parts, or for silver; sales that say
// "was 800" of what is 405 on any day; trades that take more than they give; days that cost more to make up for than they
// bring; deals that say more than they are worth; and gear that wears out and is dearer by the use than a plainer piece.
import { rowsOf, rules, texts } from './content.js';

const prayer = rules.find(({ file }) => /\/1004\.xml$/.test(file)).text.match(/t="1" b="(\d+)" r="(\d+)"/);
const silverForGold = prayer[1] / prayer[2];
const called = id => `${texts.get(`name_${id}`)} (${id})`;
const round = gold => Math.round(gold * 100) / 100;

// ---- what is sold: { thing, count, gold, before, where }

const gold = 1, boundGold = 2, silver = 3;
const shops = [...rowsOf('store_cfg'), ...rowsOf('back_shop_cfg')].flatMap(row => {
  const currency = +row.CapitalType || (row.ShopType == 4 ? boundGold : gold);
  if (currency > silver) return [];
  const isRare = [row.DayLimit, row.WeekLimit, row.VIPLevel, row.VIPType].some(limit => +limit > 0);
  return { thing: row.ItemID, count: 1, gold: row.SellValue / (currency == silver ? silverForGold : 1), currency, isRare, where: `${row.file}, ${row.ID}` };
});
// Festivals: <Row b="99_20210033_1" n="380,405" c="60,4" />, with the price before, for whom; and the trader's chest, <Row c="0_0_20210033" e="380" />.
const valueOf = (row, name) => row.match(new RegExp(` ${name}="([^"]*)"`))?.[1] ?? '';
const sales = rules.flatMap(({ file, text }) =>
  (text.match(/<Row [^>]*>/g) ?? []).flatMap(row => {
    const [, thing, count] = /^\d+_(\d+)_(\d+)$/.exec(valueOf(row, 'b')) ?? [], [, now, before] = /^(\d+),\D*(\d+)$/.exec(valueOf(row, 'n')) ?? [];
    const where = `${file}, ${valueOf(row, 'a')}`;
    if (thing && now && /^\d+,\d+$/.test(valueOf(row, 'c'))) return { thing, count: +count, gold: +now, before: +before, where };
    const [, inChest] = /^\d+_\d+_(\d+)$/.exec(valueOf(row, 'c')) ?? [];
    return inChest && +valueOf(row, 'e') ? { thing: inChest, count: 1, gold: +valueOf(row, 'e'), isChest: true, where } : [];
  }),
);

// ---- what it costs at best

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
    if (offer(recipe.GetItem, sum, `made of ${partsOf(recipe).map(([part, count]) => `${count} × ${called(part)}`)}`)) isNew = true;
  }
}
// What no shop has is worth no more than what is made of it,
for (const thing of new Set(recipes.flatMap(recipe => partsOf(recipe).map(([part]) => part))))
  if (!least.has(thing)) {
    const made = recipes.filter(recipe => partsOf(recipe).length == 1 && partsOf(recipe)[0][0] == thing).map(recipe => [recipe, least.get(recipe.GetItem)?.gold / partsOf(recipe)[0][1]]);
    const [recipe, worth] = made.reduce((one, other) => (one[1] >= other[1] ? one : other), [null, 0]);
    if (worth && made.every(([, each]) => each)) offer(thing, worth, `it becomes ${called(recipe.GetItem)}`);
  }
// and what the chest alone has costs that.
for (const each of sales) if (each.isChest && !least.has(each.thing)) offer(each.thing, each.gold, each.where);

// ---- compared

const found = new Map();
for (const each of [...shops, ...sales]) {
  const best = least.get(each.thing);
  if (!best) continue;
  const usual = best.gold * each.count;
  if (each.gold > usual + 0.001) found.set(`${called(each.thing)}, ${each.where}`, `${round(each.gold)} gold, and ${round(usual)} elsewhere: ${best.where}`);
  else if (each.before > usual + 0.001) found.set(`${called(each.thing)}, ${each.where}`, `it never cost ${each.before}, but ${round(usual)}: ${best.where}`);
}

// <Row c="99_20210023_2" b="99_20210032_3" /> takes c for b; <Row b="5" n="99_20210024_1" r="15" /> is the gift of a day, and
// what it costs later; <Row b="150" n="5" c="99_20210033_1" /> adds c to the gold of a product, and says that both are worth b
// percent of that. What no shop has counts for nothing.
const worthOf = list => list.split(';').reduce((sum, each) => sum + (least.get(each.split('_')[1])?.gold ?? 0) * each.split('_')[2], 0);
const goldOf = new Map(rowsOf('buy_gold_cfg').map(row => [row.ID, +row.Gold]));
const isList = value => /^\d+_\d+_\d+/.test(value);
for (const { file, text } of rules)
  for (const row of text.match(/<Row [^>]*>/g) ?? []) {
    const [taken, given, gift, gold] = ['c', 'b', 'n', 'r'].map(name => valueOf(row, name));
    const where = `${file}, ${valueOf(row, 'a')}`;
    if (isList(taken) && isList(given) && worthOf(given) > 0 && worthOf(taken) > worthOf(given))
      found.set(`A trade, ${where}`, `it takes what is worth ${round(worthOf(taken))} gold, and gives ${round(worthOf(given))}`);
    if (isList(gift) && /^\d+$/.test(gold) && +gold > Math.max(1, worthOf(gift)))
      found.set(`A day to make up for, ${where}`, `${gold} gold, and its gift is worth ${round(worthOf(gift))}`);
    const percent = isList(taken) && /^\d+$/.test(given) && goldOf.get(gift) ? 100 * (1 + worthOf(taken) / goldOf.get(gift)) : Infinity;
    if (+given > percent) found.set(`A deal, ${where}`, `it says ${given} %, and is worth ${round(percent)} %`);
  }

const worn = rowsOf('item_main_cfg').filter(row => +row.DurabilityValue > 0 && least.has(row.ID));
for (const better of worn)
  for (const plain of worn) {
    const byUse = row => least.get(row.ID).gold / row.DurabilityValue;
    if (better.Type == plain.Type && +better.DurabilityValue > +plain.DurabilityValue && byUse(better) > byUse(plain) + 0.00001)
      found.set(`${called(better.ID)}, ${better.file}`, `it does what ${called(plain.ID)} does, and is ${round(byUse(better) / byUse(plain))} times as dear by the use`);
  }

// A wash takes gold or what gold buys, and brings the same.
const washes = rowsOf('reset_equip_main_cfg');
for (const forGold of washes.filter(row => row.Rtype == 2)) {
  const forWater = washes.find(row => row.Rtype == 1 && ['Equip', 'WeaponType', 'Lockcount'].every(column => row[column] == forGold[column]));
  const [count, water] = forWater.use1Array.split(';');
  if (+forGold.use2Array > least.get(water).gold * count)
    found.set(`A wash, ${forGold.file}`, `${forGold.use2Array} gold, and ${count} × ${called(water)} for ${least.get(water).gold} each does the same`);
}
for (const [what, why] of found) console.error(`${what}: ${why}`);
process.exit(found.size || !shops.length || !sales.length ? 1 : 0);
