// Draws the titles that players wear: a strip of cloth with a sign, and the title's name from content/texts.
// To run it: npm install --no-package-lock && node titles.js
const fs = require('fs'), path = require('path');
const { mix, flat, cutout, save } = require('./paper');

const titles = {
  101: ['sailboat', 'water'], 102: ['asian-lantern', 'gold'], 201: ['paper-crane', 'paper'], 301: ['mountain-climbing', 'jade'],
  100001: ['medal', 'silver'], 100002: ['laurels', 'jade'], 100003: ['laurel-crown', 'water'], 100004: ['crown', 'violet'], 100005: ['crowned-heart', 'gold'],
};
const texts = path.join(__dirname, '../../texts'), names = {};
for (const file of fs.readdirSync(texts).filter(name => name.endsWith('.tsv')))
  for (const [, title, name] of fs.readFileSync(path.join(texts, file), 'utf8').matchAll(/^title_name_(\d+)\t(.*)$/gm)) names[title] = name;

const wide = 432, high = 60;
for (const [title, [sign, color]] of Object.entries(titles)) {
  const cloth = mix(color, 'ink', 0.72), edge = mix(color, 'cream', 0.25);
  const strip = inset => [[inset, 3 + inset], [wide - inset, 3 + inset], [wide - 12 - inset, high / 2 - 1], [wide - inset, high - 5 - inset], [inset, high - 5 - inset], [12 + inset, high / 2 - 1]];
  const name = names[title].replace(/&/g, '&amp;').replace(/</g, '&lt;');
  save('honours_ui', `title_${title}`, wide, high,
    flat(strip(0), edge, 3) + flat(strip(3), cloth) + cutout(sign, 48, high / 2 - 1, 42, mix(color, 'cream', 0.3)) +
    `<text x="${(wide + 56) / 2}" y="${high / 2 + 11}" text-anchor="middle" font-family="Vollkorn" font-weight="600" font-size="32" fill="#FFF6E2">${name}</text>`);
}
