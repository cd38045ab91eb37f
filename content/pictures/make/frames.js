// Draws all frames of the interface to ../basic_ui/*.png and lists them in ../basic_ui/frames.json. Colours, corners
// and cuts follow the tables of the look. PNG: 1x, straight alpha, with colour under clear pixels.
// To run it: npm install --no-package-lock && node frames.js
const fs = require('fs'), path = require('path'), zlib = require('zlib');
const { Resvg } = require('@resvg/resvg-js');
const OUT = path.join(__dirname, '..', 'basic_ui');

const C = {
  cloth9: '#1A2833', cloth7: '#263A4A', cloth5: '#3E566A', paper1: '#FCF7EA', paper2: '#F2E9D5', paper3: '#E4D8BD', line: '#BFAE8A',
  ink: '#2B2622', soft: '#62584A', thread: '#EDE2C6', lantern: '#F0A53F', lanternInk: '#2C1C0C', seal: '#A83325', jade: '#1F6647',
};
const QUALITY = [['#645F54', '#454B4D', '#FFF3D2'], ['#62B294', '#2B6457', '#FFF3D2'], ['#2478B8', '#1F527E', '#FFF3D2'], ['#5A2484', '#452868', '#FFF3D2'], ['#F4D35E', '#7C5418', '#4A3608'], ['#F0A0A8', '#7E2E3C', '#4A1018'], ['#E8F4EC', '#2E6E74', '#16383C']]; // edge, ground, stitches

// ---- pixels and files
const hex = h => [1, 3, 5].map(i => parseInt(h.slice(i, i + 2), 16));
function straight(px) { // premultiplied to straight alpha
  const o = Buffer.from(px);
  for (let i = 0; i < o.length; i += 4) { const a = o[i + 3]; if (a && a < 255) for (let k = 0; k < 3; k++) o[i + k] = Math.min(255, Math.round(o[i + k] * 255 / a)); }
  return o;
}
function bleed(px, w, h) { // clear pixels take a neighbour's colour, so that scaled pictures have no dark rims
  let edge = [];
  const seen = new Uint8Array(w * h);
  for (let i = 0; i < w * h; i++) if (px[i * 4 + 3]) { seen[i] = 1; edge.push(i); }
  while (edge.length) {
    const next = [];
    for (const i of edge) { const x = i % w; for (const j of [x ? i - 1 : -1, x < w - 1 ? i + 1 : -1, i - w, i + w]) if (j >= 0 && j < w * h && !seen[j]) { seen[j] = 1; px.copy(px, j * 4, i * 4, i * 4 + 3); next.push(j); } }
    edge = next;
  }
  return px;
}
const crcT = Array.from({ length: 256 }, (_, n) => { for (let k = 0; k < 8; k++) n = n & 1 ? 0xEDB88320 ^ (n >>> 1) : n >>> 1; return n >>> 0; });
function chunk(type, data) {
  const b = Buffer.concat([Buffer.from(type), data]); let c = 0xFFFFFFFF; for (const v of b) c = crcT[(c ^ v) & 255] ^ (c >>> 8);
  const o = Buffer.alloc(b.length + 8); o.writeUInt32BE(data.length, 0); b.copy(o, 4); o.writeUInt32BE((c ^ 0xFFFFFFFF) >>> 0, b.length + 4); return o;
}
function png(px, w, h) {
  const pack = filter => {
    const raw = Buffer.alloc(h * (w * 4 + 1));
    for (let y = 0, o = 0; y < h; y++) { raw[o++] = filter; for (let i = 0; i < w * 4; i++) { const p = (y * w * 4) + i, a = i > 3 ? px[p - 4] : 0, b = y ? px[p - w * 4] : 0; raw[o++] = px[p] - (filter == 1 ? a : filter == 2 ? b : 0); } }
    return zlib.deflateSync(raw, { level: 9 });
  };
  const idat = [0, 1, 2].map(pack).sort((a, b) => a.length - b.length)[0], ihdr = Buffer.alloc(13);
  ihdr.writeUInt32BE(w, 0); ihdr.writeUInt32BE(h, 4); ihdr.set([8, 6, 0, 0, 0], 8);
  return Buffer.concat([Buffer.from([137, 80, 78, 71, 13, 10, 26, 10]), chunk('IHDR', ihdr), chunk('IDAT', idat), chunk('IEND', Buffer.alloc(0))]);
}
const list = {};
function save(name, w, h, px, o) {
  fs.writeFileSync(path.join(OUT, name + '.png'), png(bleed(px, w, h), w, h));
  list[name] = { size: [w, h], ...o };
}
const svg = (w, h, body) => new Resvg(`<svg xmlns="http://www.w3.org/2000/svg" width="${w}" height="${h}">${body}</svg>`).render().pixels;
const draw = (name, w, h, cut, use, body, o = {}) => save(name, w, h, straight(svg(w, h, body)), { ...(cut ? { cut } : {}), ...o, use });
// one colour, alpha by formula: keeps faint shades exact
function tone(name, w, h, cut, use, col, alpha, o = {}) {
  const px = Buffer.alloc(w * h * 4), c = hex(col);
  for (let y = 0, i = 0; y < h; y++) for (let x = 0; x < w; x++, i += 4) { px.set(c, i); px[i + 3] = Math.round(255 * Math.min(1, Math.max(0, alpha(x + .5, y + .5)))); }
  save(name, w, h, px, { ...(cut ? { cut } : {}), ...o, use });
}

// ---- shapes
let ids = 0;
const R = (x, y, w, h, r, f, more = '') => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${f}" ${more}/>`;
const box = (x, y, w, h, r, col, width, op = 1) => R(x + width / 2, y + width / 2, w - width, h - width, Math.max(0, r - width / 2), 'none', `stroke="${col}" stroke-width="${width}" stroke-opacity="${op}"`);
const L = (a, b, c, d, col, w) => `<line x1="${a}" y1="${b}" x2="${c}" y2="${d}" stroke="${col}" stroke-width="${w}" stroke-linecap="round"/>`;
const P = (d, col, w, fill = 'none') => `<path d="${d}" fill="${fill}" stroke="${col}" stroke-width="${w}" stroke-linecap="round" stroke-linejoin="round"/>`;
const grad = (a, b) => { const id = 'g' + ids++; return [`<linearGradient id="${id}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${a}"/><stop offset="1" stop-color="${b}"/></linearGradient>`, `url(#${id})`]; };
const disc = (c, r, f, op = 1) => `<circle cx="${c}" cy="${c}" r="${r}" fill="${f}" fill-opacity="${op}"/>`;
// a circle drawn in one stroke of the brush: thick where it lands, thin where it leaves
function ring(c, r, w, col, from = 2.2) {
  const out = [], inn = [], n = 120;
  for (let k = 0; k <= n; k++) {
    const t = k / n, a = from + t * (Math.PI * 2 - .1), th = w * (.35 + .65 * Math.pow(Math.sin(Math.PI * Math.min(1, t * 1.02 + .06)), .55)) * (1 - .35 * t) + w * .12 * Math.sin(t * 23), wob = Math.sin(t * 5) * r * .006;
    out.push([r + th / 2 + wob, a]); inn.unshift([r - th / 2 + wob, a]);
  }
  return `<path d="M${out.concat(inn).map(([q, a]) => (c + q * Math.cos(a)).toFixed(2) + ' ' + (c + q * Math.sin(a)).toFixed(2)).join('L')}Z" fill="${col}"/>`;
}

fs.rmSync(OUT, { recursive: true, force: true }); fs.mkdirSync(OUT, { recursive: true });

// ---- grounds
draw('page', 64, 64, [20, 20, 20, 20], ['page of every book and dialog'], R(0, 0, 64, 64, 10, '#CDBB95') + R(0, 0, 64, 62, 10, C.paper2) + box(.75, .75, 62.5, 60.5, 10, '#FFFDF4', 1.5, .8));
draw('cloth', 64, 64, [20, 20, 20, 20], ['cover of every book and dialog', 'toast'], R(0, 0, 64, 64, 10, '#121D26') + R(0, 0, 64, 61, 10, C.cloth7) + box(.25, .25, 63.5, 60.5, 10, '#5C768A', 1.5, .55));
tone('plate', 64, 64, [20, 20, 20, 20], ['ground of text over the world'], C.cloth9, rounded(0, 0, 64, 64, 12, .8));
draw('slip', 64, 64, [20, 20, 20, 20], ['title slip', 'name of the game'], R(0, 0, 64, 64, 4, '#8F7E5C') + R(0, 0, 64, 61, 4, C.paper1) + box(5, 5, 54, 51, 2, C.ink, 3) + box(11, 11, 42, 39, 0, C.ink, 1));
draw('row', 48, 48, [16, 16, 16, 16], ['list row', 'form row', 'tile', 'tip'], R(0, 0, 48, 48, 8, '#D8C9A6') + R(0, 0, 48, 46.5, 8, C.paper1));
draw('row_chosen', 48, 48, [16, 16, 16, 16], ['list row, chosen'], R(0, 0, 48, 48, 8, C.lantern) + R(4, 4, 40, 40, 5, '#FFF6DF'));
draw('inset', 48, 48, [16, 16, 16, 16], ['side part of a page', 'purse'], R(0, 0, 48, 48, 8, '#C9B890') + R(0, 2, 48, 46, 8, C.paper3));
draw('field', 48, 48, [16, 16, 16, 16], ['input', 'choice'], R(0, 0, 48, 48, 8, C.soft) + R(2.5, 2.5, 43, 43, 6, C.paper1));
draw('picture', 48, 48, [16, 16, 16, 16], ['line around a picture or a stage'], box(0, 0, 48, 48, 7, C.ink, 4));
draw('tag', 32, 32, [10, 10, 10, 10], ['count on a slot or skill'], R(0, 0, 32, 32, 6, C.cloth9, 'fill-opacity=".86"'));
function rounded(x, y, w, h, r, a = 1) { return (px, py) => { const dx = Math.max(0, Math.abs(px - x - w / 2) - w / 2 + r), dy = Math.max(0, Math.abs(py - y - h / 2) - h / 2 + r); const d = Math.hypot(dx, dy) - r + (dx && dy ? 0 : 0); return a * Math.min(1, Math.max(0, .5 - d)); }; }
const soft = Array.from({ length: 12 }, (_, i) => rounded(4 + i * 2.2, 4 + i * 2.2, 88 - i * 4.4, 88 - i * 4.4, 30 - i * 1.6, .035));
tone('shade', 96, 96, [40, 40, 40, 40], ['soft dark frame behind every book and dialog'], '#141C24', (x, y) => 1 - soft.reduce((p, f) => p * (1 - f(x, y)), 1), { out: [18, 28, 42, 28] });

// ---- buttons: face 81 high over a lip of 7
const corners = (col, dy) => [[9, 9, 1, 1], [55, 9, -1, 1], [9, 72, 1, -1], [55, 72, -1, -1]].map(([x, y, a, b]) => L(x, y + dy + b * 7, x + a * 7, y + dy, col, 3)).join('');
function button(kind, use, top, foot, lip, o = {}) {
  const face = (g, y, h) => g[0] + R(0, y, 64, h, 12, g[1]) + (o.line ? box(0, y, 64, h, 12, o.line, 3) : '') + (o.stitch ? corners(o.stitch, y) : '');
  draw('button_' + kind, 64, 88, [24, 24, 28, 24], [use], R(0, 20, 64, 68, 12, lip) + face(grad(top, foot), 0, 81), { face: [0, 7], text: o.text });
  if (o.down) draw(`button_${kind}_pressed`, 64, 88, [24, 24, 28, 24], [use + ', pressed'], face(grad(...o.down), 6, 82), { face: [6, 0], text: o.text });
}
button('primary', 'the one thing to do next', '#F9BC5C', '#EC9A33', '#A8611A', { stitch: '#8A4E12', text: C.lanternInk, down: ['#E39530', '#EFA53F'] });
button('secondary', 'every other button on paper, close', C.paper1, '#F3EAD4', '#9C8A64', { line: C.soft, text: C.ink, down: ['#E9DEC5', '#F1E7D0'] });
button('cloth', 'button on cloth or over the world', '#3E566A', '#324859', '#131E27', { line: '#8296A3', text: C.thread, down: ['#2C4050', '#354C5E'] });
button('danger', 'button that destroys or leaves', '#BE4433', '#A33224', '#64190F', { stitch: '#F3C9B4', text: '#FFF4E4', down: ['#98301F', '#AB3828'] });
button('disabled', 'any button that cannot be used now', '#D9CDB2', '#D2C5A8', '#C3B594', { text: '#574E3D' });

// ---- tab, bars
draw('tab', 64, 64, [20, 8, 20, 20], ['tab that is on'], `<path d="M10 0H64V64H10A10 10 0 0 1 0 54V10A10 10 0 0 1 10 0Z" fill="${C.paper2}"/>` + R(0, 12, 8, 40, 0, C.lantern));
draw('bar', 32, 32, [12, 12, 12, 12], ['ground of a bar on cloth and plates'], R(0, 0, 32, 32, 8, '#0F1820') + R(2, 2, 28, 28, 6, '#33434F'));
draw('bar_paper', 32, 32, [12, 12, 12, 12], ['ground of a bar on paper'], R(0, 0, 32, 32, 8, '#B8A67F') + R(0, 2, 32, 30, 7, '#D3C5A4'));
for (const [n, use, a, b] of [['health', 'health', '#BC4231', '#9C2F21'], ['energy', 'energy', '#3E8FBA', '#27668D'], ['progress', 'progress on cloth', '#F9BC5C', '#EC9A33'], ['jade', 'progress on paper', '#3B8A66', '#28704F']]) { const g = grad(a, b); draw('fill_' + n, 32, 32, [8, 8, 8, 8], ['fill of a bar: ' + use], g[0] + R(0, 0, 32, 32, 6, g[1]), { inside: 3 }); }

// ---- slots: a small book with as many stitches as its quality; the game shows the item between ground and frame
QUALITY.forEach(([edge, body, thread], i) => {
  const d = 'M20 4H118A6 6 0 0 1 124 10V115A6 6 0 0 1 118 121H20Z', gap = i < 5 ? 17 : 14;
  const st = Array.from({ length: i + 1 }, (_, k) => L(5, 62.5 + (k - i / 2) * gap, 15, 62.5 + (k - i / 2) * gap, thread, 4.5)).join('');
  const sh = `<linearGradient id="s${i}" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#fff" stop-opacity=".10"/><stop offset="1" stop-color="#0E1820" stop-opacity=".34"/></linearGradient>`;
  draw('quality_bg_' + (i + 1), 128, 128, null, [`ground of an item of quality ${i + 1}`], sh + R(0, 20, 128, 108, 10, '#17222C') + R(1, 1, 126, 123, 10, body) + `<path d="${d}" fill="url(#s${i})"/>`);
  draw('quality_' + (i + 1), 128, 128, null, [`frame of an item of quality ${i + 1}`], `<path fill-rule="evenodd" fill="${edge}" d="M10 0H118A10 10 0 0 1 128 10V115A10 10 0 0 1 118 125H10A10 10 0 0 1 0 115V10A10 10 0 0 1 10 0Z${d}"/>` + st);
});
for (const n of ['quality_bg', 'article_bg_1']) draw(n, 128, 128, [20, 20, 20, 20], ['ground of an empty slot, as it looks without a frame, too'], R(0, 0, 128, 128, 11, '#E9DEC5') + box(0, 0, 128, 128, 11, '#CFC09B', 3));
draw('quality_frame', 128, 128, [20, 20, 20, 20], ['frame of an empty slot'], box(0, 0, 128, 128, 11, '#CFC09B', 3));
draw('jie_bg', 32, 32, [10, 10, 10, 10], ['ground of an item\'s rank'], R(0, 0, 32, 32, 6, C.cloth9, 'fill-opacity=".86"'));
draw('slot_chosen', 136, 136, [24, 24, 24, 24], ['line around the chosen slot'], box(0, 0, 136, 136, 17, C.lantern, 6) + box(6, 6, 124, 124, 11, C.lanternInk, 2), { out: [4, 4, 4, 4] });

// ---- ornament
{ // weave: 8 px pattern, repeated here so that few quads cover a book
  const n = 256, px = Buffer.alloc(n * n * 4);
  for (let y = 0, i = 0; y < n; y++) for (let x = 0; x < n; x++, i += 4) { const up = (x & 4) == (y & 4), dark = up && (y & 3) == 3; px.set(dark ? [0, 0, 0, 31] : up ? [255, 255, 255, 7] : [255, 255, 255, 0], i); }
  save('weave', n, n, px, { tile: true, inside: 4, use: ['on cloth'] });
}
{ // fibres: short hairs, light and dark, running over the tile's edge to the other side
  let s = 77; const rnd = () => (s = (s * 1664525 + 1013904223) >>> 0) / 4294967296, n = 512;
  const mask = count => { let b = ''; for (let k = 0; k < count; k++) { const x = rnd() * n, y = rnd() * n, l = 20 + rnd() * 70, a = (rnd() - .5) * .34, q = (rnd() - .5) * 9, w = .5 + rnd() * .5, d = `M0 0Q${(l / 2 * Math.cos(a)).toFixed(1)} ${(l / 2 * Math.sin(a) + q).toFixed(1)} ${(l * Math.cos(a)).toFixed(1)} ${(l * Math.sin(a)).toFixed(1)}`; for (const ox of [-n, 0, n]) for (const oy of [-n, 0, n]) if (x + ox > -100 && x + ox < n + 10 && y + oy > -60 && y + oy < n + 60) b += `<path d="${d}" transform="translate(${(x + ox).toFixed(1)} ${(y + oy).toFixed(1)})" fill="none" stroke="#fff" stroke-opacity="${(.35 + .65 * rnd()).toFixed(2)}" stroke-width="${w.toFixed(2)}"/>`; } return svg(n, n, b); };
  const dark = mask(190), light = mask(150), px = Buffer.alloc(n * n * 4), cd = hex('#7A6440');
  for (let i = 0; i < px.length; i += 4) { const a = dark[i + 3] * .08, b = light[i + 3] * .17; px.set(a * 2 > b ? [...cd, Math.round(a)] : [255, 253, 244, Math.round(b)], i); }
  save('fibre', n, n, px, { tile: true, inside: 3, use: ['on paper'] });
}
{ // beyond the edge of a map: woods like those on it, a little paler, running over the tile's edge to the other side
  let r = 31; const rnd = () => (r = (r * 1664525 + 1013904223) >>> 0) / 4294967296, n = 512, over = [-n, 0, n], trees = [], lines = [];
  const apart = (x, y) => Math.min(...trees.map(t => Math.hypot(Math.min(Math.abs(t[0] - x), n - Math.abs(t[0] - x)), Math.min(Math.abs(t[1] - y), n - Math.abs(t[1] - y)))));
  while (trees.length < 78) { const x = rnd() * n, y = rnd() * n; if (!trees.length || apart(x, y) > 27) trees.push([x, y, 5.6 + rnd() * 3, rnd()]); }
  while (lines.length < 12) lines.push([rnd() * n, rnd() * n, 24 + rnd() * 30]);
  const tree = (x, y, s, k) => k < .78 ? `<path d="M${x} ${y - 2.3 * s}l${1.6 * s} ${3.6 * s}h${-3.2 * s}z" fill="#83A68A" stroke="#6F8F76"/>` : `<circle cx="${x}" cy="${y}" r="${1.6 * s}" fill="#AABD83" stroke="#98A672"/>`;
  const all = lines.map(l => [l[1] - n, (x, y) => `<path d="M${l[0] + x} ${l[1] + y}h${l[2]}" stroke="#DCCDAA" stroke-width="1.5"/>`]).concat(trees.map(t => [t[1], (x, y) => tree(t[0] + x, t[1] + y, t[2], t[3])])).sort((a, b) => a[0] - b[0]);
  draw('map_around', n, n, null, ['beyond the edge of a map'], R(0, 0, n, n, 0, '#EADFC6') + over.map(y => over.map(x => all.map(one => one[1](x, y)).join('')).join('')).join(''), { tile: true });
}
// ink hills: ridges, darkest at the crest, fading down
function hills(name, w, h, col, seed, op, use) {
  let r = seed; const rnd = () => (r = (r * 1664525 + 1013904223) >>> 0) / 4294967296, layers = [];
  for (let l = 0; l < 3; l++) {
    const b = h * (.18 + .26 * l), a = h * (.34 - .06 * l), p = rnd() * 9, q = rnd() * 9, ys = [];
    for (let i = 0; i <= 26; i++) { const t = i / 26; ys.push(b + a * (.5 - .5 * Math.sin(t * 5 + p) * .8 - .22 * Math.sin(t * 13 + q) - .10 * rnd())); }
    layers.push({ ys, top: Math.min(...ys), op: op * (.5 + .25 * l) });
  }
  tone(name, w, h, null, use, col, (x, y) => 1 - layers.reduce((k, l) => { const t = x / w * 26, i = Math.min(25, Math.floor(t)), c = l.ys[i] + (l.ys[i + 1] - l.ys[i]) * (t - i); return k * (1 - Math.min(1, Math.max(0, y - c + .5)) * l.op * Math.max(0, 1 - (y - l.top) / (h - l.top))); }, 1));
}
hills('hills_cloth', 264, 300, '#8FB0BE', 8, .34, ['foot of a wide spine']);
hills('hills_paper', 1024, 190, '#8A8F7C', 15, .126, ['foot of a page, stretched to its width']);
tone('fold', 28, 8, [0, 0, 0, 0], ['shade where the page meets the spine'], '#5A4628', x => .26 * (1 - x / 28));
tone('edge_top', 8, 190, [0, 0, 0, 0], ['quiet shade at the top of the world view'], '#14202A', (x, y) => .42 * (1 - y / 190));
tone('edge_foot', 8, 220, [0, 0, 0, 0], ['quiet shade at the foot of the world view'], '#14202A', (x, y) => .40 * y / 220);
// start/start_edge.png, under the letters of the first screens: the same with .92 * Math.sin(Math.PI / 2 * y / 220) ** 1.4
const TH = '#E7DBBB';
draw('binding', 28, 128, [56, 0, 56, 0], ['thread at the left edge of a book'], L(24, 10, 24, 116, '#fff', 3) + L(1, 40, 24, 40, '#fff', 3.4) + L(1, 88, 24, 88, '#fff', 3.4) + L(1, 18, 24, 40, '#fff', 2.6) + L(1, 108, 24, 88, '#fff', 2.6), { tint: TH });
draw('stitch', 28, 8, null, ['stitch between the ends of the binding, about every 190'], L(1, 4, 24, 4, '#fff', 3.4), { tint: TH });
draw('spine', 28, 48, [16, 0, 16, 16], ['strip in the colour of the quality at the left of a tip'], `<path d="M8 0H28V46.5H8A8 8 0 0 1 0 38.5V8A8 8 0 0 1 8 0Z" fill="#fff"/>`, { tint: '#F4D35E' });

// ---- rings, skills, stick
draw('brush_ring', 216, 216, null, ['ring around anything round'], ring(108, 97, 10.8, '#fff'), { tint: C.thread });
for (const [n, d] of [['', 216], ['_small', 136]]) {
  const k = d / 200, c = d / 2, use = d == 216 ? 'main skill' : 'other skills, potion';
  draw('skill' + n, d, d, null, [use], disc(c, 89 * k, C.cloth9, .74) + ring(c, 90 * k, 10 * k, C.thread));
  draw('skill_called' + n, d, d, null, [use + ', called for'], disc(c, 88 * k, C.cloth9, .78) + ring(c, 89 * k, 14 * k, C.lantern));
  tone('skill_cooling' + n, d, d, null, ['cool-down shade, shown from the top down: ' + use], '#0B1218', (x, y) => .72 * Math.min(1, Math.max(0, 86 * k + .5 - Math.hypot(x - c, y - c))));
}
draw('stick_ring', 288, 288, null, ['joystick'], disc(144, 130, C.cloth9, .34) + ring(144, 131, 8.6, C.thread, 1.2) + [0, 1, 2, 3].map(k => `<g transform="rotate(${k * 90} 144 144)">${P('M134 29L144 17L154 29', C.thread, 5)}</g>`).join(''));
draw('stick_knob', 124, 124, null, ['joystick knob'], disc(62, 57, C.thread, .9) + `<circle cx="62" cy="62" r="46" fill="none" stroke="${C.cloth7}" stroke-opacity=".35" stroke-width="2.5"/>`);
draw('portrait_round', 136, 136, null, ['round portrait; the picture, 112 across, needs round corners of its own'], `<circle cx="68" cy="70" r="60" fill="none" stroke="#121D26" stroke-width="12"/><circle cx="68" cy="67" r="60" fill="none" stroke="${C.cloth7}" stroke-width="12"/><circle cx="68" cy="67" r="65.2" fill="none" stroke="#5C768A" stroke-opacity=".55" stroke-width="1.5"/><circle cx="68" cy="67" r="60" fill="none" stroke="${C.thread}" stroke-width="3" stroke-linecap="round" stroke-dasharray="9 6.708"/>`);
draw('portrait_square', 48, 48, [16, 16, 16, 16], ['portrait of the hero'], box(0, 0, 48, 48, 11, C.thread, 6));
draw('disc', 128, 128, null, ['any round ground'], disc(64, 63.5, '#fff'), { tint: C.cloth9 });
draw('pip', 32, 32, null, ['a small round mark'], disc(16, 15.5, '#fff'), { tint: C.cloth9 });

// ---- controls
const tick = (x, y, col, w = 6) => P(`M${x} ${y + 9}L${x + 9} ${y + 18}L${x + 25} ${y}`, col, w);
for (const [n, col] of [['on', C.jade], ['off', '#A99A78']]) draw('toggle_' + n, 136, 64, null, ['toggle, ' + n], R(0, 0, 136, 64, 12, col) + R(4, 4, 128, 4, 2, C.cloth9, 'fill-opacity=".22"'), { knob: n == 'on' ? [72, 5] : [6, 5] });
const knob = R(0, 0, 58, 52, 8, '#D8C9A6') + R(0, 0, 58, 50.5, 8, C.paper1);
draw('toggle_knob_on', 58, 52, null, ['knob of a toggle that is on'], knob + tick(17, 16, C.jade));
draw('toggle_knob_off', 58, 52, null, ['knob of a toggle that is off'], knob + R(16, 22, 26, 6, 3, C.soft));
draw('slider_line', 32, 16, [0, 10, 0, 10], ['line of a slider'], R(0, 0, 32, 16, 8, '#D3C5A4'));
draw('slider_fill', 32, 16, [0, 10, 0, 10], ['line of a slider, left of the knob'], R(0, 0, 32, 16, 8, C.cloth7));
{ const g = grad('#3E566A', '#324859'); draw('slider_knob', 52, 64, null, ['knob of a slider'], R(0, 12, 52, 52, 12, '#131E27') + g[0] + R(0, 0, 52, 57, 12, g[1]) + box(0, 0, 52, 57, 12, '#8296A3', 3) + R(17, 18, 4, 22, 0, C.thread) + R(30, 18, 4, 22, 0, C.thread)); }
draw('scroll_line', 12, 32, [8, 0, 8, 0], ['scroll bar'], R(0, 0, 12, 32, 6, '#D3C5A4'));
draw('scroll_thumb', 12, 32, [8, 0, 8, 0], ['thumb of a scroll bar'], R(0, 0, 12, 32, 6, C.soft));
draw('dot', 28, 28, null, ['news, on the upper right corner'], disc(14, 13, C.paper1) + disc(14, 9.5, C.seal));
draw('badge', 40, 40, [0, 19, 0, 19], ['number of news'], R(0, 0, 40, 40, 20, C.paper1) + R(4, 4, 32, 32, 16, C.seal));
draw('check_box', 48, 48, null, ['box of a choice among several'], R(0, 0, 48, 48, 8, C.soft) + R(2.5, 2.5, 43, 43, 6, C.paper1));
draw('check_on', 48, 48, null, ['box, ticked'], R(0, 0, 48, 48, 8, C.soft) + R(2.5, 2.5, 43, 43, 6, C.paper1) + tick(11.5, 15, C.jade));

// ---- signs: white, because the game tints them
const sign = (n, w, h, use, body, tint = C.ink) => draw('sign_' + n, w, h, null, use, body, { tint });
sign('tick', 40, 40, ['done, agreed'], tick(7.5, 11, '#fff'), C.jade);
sign('cross', 40, 40, ['close, refused'], P('M6 6L34 34M34 6L6 34', '#fff', 6));
sign('minus', 40, 40, ['less'], P('M7 20H33', '#fff', 6)); sign('plus', 40, 40, ['more'], P('M7 20H33M20 7V33', '#fff', 6));
sign('down', 32, 28, ['opens a choice'], P('M5 7L16 20L27 7', '#fff', 5)); sign('up', 32, 28, ['closes a choice'], P('M5 21L16 8L27 21', '#fff', 5));
sign('right', 28, 40, ['go there, next'], P('M5 5L22 20L5 35', '#fff', 6)); sign('left', 28, 40, ['back'], P('M23 5L6 20L23 35', '#fff', 6));
sign('gain', 20, 20, ['a value that rises'], P('M10 4L18 16H2Z', '#fff', 1.5, '#fff'), C.jade); sign('loss', 20, 20, ['a value that falls'], P('M10 16L18 4H2Z', '#fff', 1.5, '#fff'), C.seal);
draw('better', 28, 28, null, ['better than what is worn, upper right of a slot'], `<path d="M14 3L25 16H18V25H10V16H3Z" fill="#8FD6AE" stroke="#10202A" stroke-width="2.5" stroke-linejoin="round"/>`);
draw('worse', 28, 28, null, ['worse than what is worn, upper right of a slot'], `<path d="M14 25L3 12H10V3H18V12H25Z" fill="#F0A08E" stroke="#10202A" stroke-width="2.5" stroke-linejoin="round"/>`);
draw('state_good', 32, 32, null, ['server: free'], disc(16, 11, C.jade)); draw('state_busy', 32, 32, null, ['server: busy'], `<path d="M16 3L30 28H2Z" fill="#C27A12"/>`);
draw('state_full', 32, 32, null, ['server: full'], R(5, 5, 22, 22, 0, C.seal)); draw('state_closed', 32, 32, null, ['server: closed'], `<circle cx="16" cy="16" r="10" fill="none" stroke="${C.soft}" stroke-width="4"/>`);
const diamond = (f, s) => `<path d="M26 2.5L48 28L26 61.5L4 28Z" fill="${f}" stroke="${s}" stroke-width="4" stroke-linejoin="round"/>`, bang = c => P('M26 15V30M26 39V40', c, 6);
draw('quest_next', 52, 64, null, ['over the one who has the next step'], diamond(C.lantern, C.lanternInk) + bang(C.lanternInk));
draw('quest_open', 52, 64, null, ['over one who has a task'], diamond(C.thread, C.cloth9) + bang(C.cloth9));
draw('quest_done', 52, 64, null, ['over one who waits for a finished task'], diamond(C.thread, C.cloth9) + P('M16 29L23 36L36 21', C.jade, 6));
draw('map_self', 32, 36, null, ['the hero on a map, pointing north'], `<path d="M16 3L28 32L16 25L4 32Z" fill="${C.seal}" stroke="#FFF6E2" stroke-width="3" stroke-linejoin="round"/>`);
draw('cursor', 48, 48, null, ['mouse pointer, a folded corner of paper'], `<path d="M5 4L8 40L18 31L34 31Z" fill="${C.cloth9}" fill-opacity=".35" transform="translate(2 4)"/><path d="M5 4L6 38L16 28Z" fill="${C.paper1}"/><path d="M5 4L16 28L30 27Z" fill="#D3C5A4"/>` + P('M5 4L6 38L16 28L30 27Z', C.ink, 3), { spot: [4, 3] });

draw('clear', 8, 8, null, ['a picture that is not there yet'], '');

// ---- parts that need no texture
const plain = { rule: { color: C.line, height: 2 }, tab_rule: { color: '#5C768A80', height: 2, use: 'under a tab that is off, 12 from its left and 20 from its right' }, dim: { color: '#1A28339E', use: 'over the world behind a book' } };
const row = ([k, v]) => `  ${JSON.stringify(k)}: ${JSON.stringify(v)}`;
fs.writeFileSync(path.join(OUT, 'frames.json'), `{\n "about": "size: width, height. cut: top, right, bottom, left; none: drawn whole. out: how far the frame stands outside its part, top, right, bottom, left. inside: how far within. face: free space above and below a button's face. text: colour of the label. tint: colour to multiply with. tile: repeats. spot: point of the cursor. knob: place of the knob.",\n "frames": {\n${Object.entries(list).map(row).join(',\n')}\n },\n "plain": {\n${Object.entries(plain).map(row).join(',\n')}\n }\n}\n`);
console.log(Object.keys(list).length, 'frames');
