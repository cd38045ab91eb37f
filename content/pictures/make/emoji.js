// Draws the smileys of the chat: ../face_ui/face_01.png and so on, to choose from, and all of them in one picture,
// ../emoji.png, with their codes and places in the documents. The codes can't be part of a date or a time.
// To run it: npm install --no-package-lock && node emoji.js
const fs = require('fs'), path = require('path'), { Resvg } = require('@resvg/resvg-js');
const PICTURES = path.join(__dirname, '..'), ONE = path.join(PICTURES, 'face_ui'), CODES = path.join(PICTURES, '../documents/ui/emoji.bundle/emoji_codes.txt');
const ink = '#3A2A1E', red = '#C0432F', water = '#5FA9D0', jade = '#3B8A66';

const P = (d, w = 3.4, fill = 'none', color = ink) => `<path d="${d}" fill="${fill}" stroke="${color}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`;
const dot = (x, y, r, c = ink) => `<circle cx="${x}" cy="${y}" r="${r}" fill="${c}"/>`;
const both = f => f(22) + f(42);

const eyes = {
  open: both(x => dot(x, 28, 3.4)), wide: both(x => dot(x, 27, 5.6, '#fff') + dot(x, 27, 3)), happy: both(x => P(`M${x - 5} 29Q${x} 22 ${x + 5} 29`)),
  shut: both(x => P(`M${x - 5} 27Q${x} 32 ${x + 5} 27`)), flat: both(x => P(`M${x - 5} 28H${x + 5}`)), wink: dot(22, 28, 3.4) + P('M37 28H47'),
  cross: both(x => P(`M${x - 4} 24L${x + 4} 31M${x + 4} 24L${x - 4} 31`)), angry: P('M15 20L26 25M49 20L38 25') + both(x => dot(x, 29, 3.2)), sad: P('M15 25L25 21M49 25L39 21') + both(x => dot(x, 30, 3.2)),
  heart: both(x => `<path d="M${x} 34L${x - 6} 27A3.6 3.6 0 0 1 ${x} 23.5A3.6 3.6 0 0 1 ${x + 6} 27Z" fill="${red}"/>`), up: both(x => dot(x, 27, 5.4, '#fff') + dot(x, 24, 2.6)),
  star: both(x => `<path d="M${x} 20L${x + 2.2} 25.6L${x + 7} 27L${x + 2.2} 28.8L${x} 35L${x - 2.2} 28.8L${x - 7} 27L${x - 2.2} 25.6Z" fill="${ink}"/>`),
};
const mouths = {
  smile: P('M21 39Q32 49 43 39'), grin: P('M20 37H44Q42 50 32 50Q22 50 20 37Z', 3, '#fff'), laugh: P('M19 36H45Q43 52 32 52Q21 52 19 36Z', 3, red), frown: P('M22 46Q32 37 42 46'), flat: P('M24 42H40'),
  oh: `<ellipse cx="32" cy="43" rx="4.6" ry="5.6" fill="${ink}"/>`, wave: P('M20 42Q24 37 28 42T36 42T44 42'), kiss: P('M30 38Q37 40 31 42Q37 44 30 47'), tongue: P('M21 38Q32 46 43 38') + P('M29 42V47A4 4 0 0 0 37 47V41', 2.6, red), small: P('M27 41Q32 45 37 41'),
};
const blush = dot(15, 36, 4, '#E58E6E') + dot(49, 36, 4, '#E58E6E'), tear = x => `<path d="M${x} 32Q${x + 5} 41 ${x} 44Q${x - 5} 41 ${x} 32Z" fill="${water}"/>`;
const face = (eye, mouth, more = '') => `<defs><linearGradient id="f" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#FBE3AE"/><stop offset="1" stop-color="#EDB968"/></linearGradient></defs>` +
  `<circle cx="32" cy="33.5" r="28" fill="#8A5A22"/><circle cx="32" cy="31.5" r="28" fill="url(#f)"/>` + eyes[eye] + mouths[mouth] + more;
const zed = (x, y, s) => P(`M${x} ${y}H${x + s}L${x} ${y + s}H${x + s}`, 2.8, 'none', '#24608A');

const all = [
  ['smile', face('open', 'smile')], ['glad', face('happy', 'smile', blush)], ['laughing', face('happy', 'laugh')], ['grinning', face('open', 'grin')],
  ['winking', face('wink', 'smile')], ['in love', face('heart', 'smile')], ['kiss', face('shut', 'kiss', blush)], ['cheeky', face('wink', 'tongue')],
  ['amazed', face('star', 'laugh')], ['surprised', face('wide', 'oh')], ['shy', face('shut', 'small', blush + blush)], ['calm', face('shut', 'smile')],
  ['bored', face('flat', 'flat')], ['doubting', face('up', 'wave')], ['sad', face('sad', 'frown')], ['crying', face('sad', 'frown', tear(15) + tear(49))],
  ['tears of joy', face('happy', 'laugh', tear(12) + tear(52))], ['angry', face('angry', 'frown')], ['furious', face('angry', 'grin', `<circle cx="32" cy="31.5" r="28" fill="${red}" fill-opacity=".28"/>`)], ['dizzy', face('cross', 'wave')],
  ['asleep', face('shut', 'oh', zed(44, 4, 9) + zed(54, 14, 6))], ['sweating', face('open', 'wave', tear(52))], ['afraid', face('wide', 'wave', `<path d="M8 20A28 28 0 0 1 56 20Q32 30 8 20Z" fill="${water}" fill-opacity=".5"/>`)], ['ill', face('flat', 'frown', `<circle cx="32" cy="31.5" r="28" fill="${jade}" fill-opacity=".3"/>`)],
  ['heart', P('M32 55L9 31A12.5 12.5 0 0 1 32 17A12.5 12.5 0 0 1 55 31Z', 3, red, '#6A1F14')], ['broken heart', P('M32 55L9 31A12.5 12.5 0 0 1 32 17A12.5 12.5 0 0 1 55 31Z', 3, '#8C6A62', '#4A3530') + P('M32 17L26 28L36 35L30 46L32 55', 3, 'none', '#F2E9D5')],
  ['flower', [0, 72, 144, 216, 288].map(a => `<ellipse cx="32" cy="18" rx="8.5" ry="12" fill="#E9A9A0" stroke="#A33224" stroke-width="2.4" transform="rotate(${a} 32 32)"/>`).join('') + dot(32, 32, 6.5, '#F0A53F')],
  ['tea', P('M10 26H46V38Q46 54 28 54Q10 54 10 38Z', 3, '#FCF7EA') + P('M46 30H52Q56 38 46 42') + P('M20 19Q24 14 20 9M32 19Q36 14 32 9', 3, 'none', '#62584A')],
  ['lantern', P('M32 4V11M32 51V60') + P('M16 16Q8 31 16 46H48Q56 31 48 16Z', 3, '#E8663C') + P('M26 16Q20 31 26 46M38 16Q44 31 38 46', 2.4, 'none', '#F9BC5C') + P('M20 13H44M20 49H44', 5)],
  ['star', P('M32 6L39 24L58 25L43 37L48 56L32 45L16 56L21 37L6 25L25 24Z', 3, '#F9BC5C', '#8A4E12')], ['look here', P('M32 8V38', 11, 'none', red) + dot(32, 53, 6.4, red)], ['question', P('M19 20Q20 8 32 8Q46 9 45 21Q44 29 33 33V39', 9, 'none', '#24608A') + dot(33, 53, 6, '#24608A')],
];

fs.mkdirSync(ONE, { recursive: true }); fs.mkdirSync(path.dirname(CODES), { recursive: true });
const columns = 8, cell = 64, size = 512, code = i => String(i + 1).padStart(2, '0');
let sheet = '', codes = 'name\tcode\tpicture\tx\ty\tsize\n';
all.forEach(([name, body], i) => {
  body = body.replace(/id="f"/, `id="f${i}"`).replace(/url\(#f\)/, `url(#f${i})`);
  const x = i % columns, y = Math.floor(i / columns);
  fs.writeFileSync(path.join(ONE, `face_${code(i)}.png`), new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" width="64" height="64">${body}</svg>`).render().asPng());
  sheet += `<g transform="translate(${x * cell} ${y * cell})">${body}</g>`;
  codes += [name, `.${code(i + 60)}.`, `face_${code(i)}`, x * cell / size, 1 - (y + 1) * cell / size, cell / size].join('\t') + '\n';
});
fs.writeFileSync(path.join(PICTURES, 'emoji.png'), new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}">${sheet}</svg>`).render().asPng());
fs.writeFileSync(CODES, codes);
console.log(all.length, 'faces');
