// Every head that a player can choose, under every hat that he can wear: head_ponytail_hood. A hat takes the place of
// what stands up from the hair; fringes, tails and beards stay.
//
// A new hat: add it here, a row for each head to content/tables/outfits/change_head_cfg.tsv, and its hundred to the
// column HeadSkinID of what is worn.
const { box, cyl, cone, ico, loft } = require('./mesh');
const { fringe, beard } = require('./hair');
const wear = require('./wear');
const BRASS = '#C9A15C';

// ---- what is seen of the hair

const hair = {
  head_topknot: (p, c) => fringe(p, c, 2),
  head_ponytail(p, c) {
    fringe(p, c);
    c.tail(0.062, 0.5, 0, -0.03);
  },
  head_jadecrown: (p, c) => c.tail(0.1, 0.42),
  head_twinloops(p, c) {
    fringe(p, c, 4);
    c.tail(0.105, 0.52);
  },
  head_strawhat: (p, c) => c.tail(0.07, 0.3),
  head_elder(p, c) {
    c.K = { lo: 0.8, hi: 1.1, v: 0.05 };
    beard(p, c, 0.17, 0.062);
  },
};

// ---- hats

// A helmet that is open to the face, with a guard for the neck.
function helmet(p, c, iron, dark, rim) {
  const bowl = [
    [-0.02, 0.2, 0.2],
    [0.015, 0.172, 0.174],
    [0.09, 0.166, 0.168],
    [0.16, 0.108, 0.112],
    [0.2, 0.03, 0.03],
  ];
  const o = { at: c.at(0, 0.08, -0.015), r: [-0.08, 0, 0], both: true, lo: 0.78, hi: 1.15 };
  p.add(loft(bowl, 10, { head: true }), iron, c.H, o);
  p.add(cyl(0.176, 0.18, 0.022, 10), rim, c.H, { at: c.at(0, 0.1, -0.017), r: [-0.08, 0, 0] });
  const neckGuard = [
    [-0.17, 0.19, 0.19, 0, -0.03],
    [-0.02, 0.176, 0.176, 0, -0.02],
  ];
  p.add(wear.shell(neckGuard, -9, -3, 12, 0), dark, c.H, { at: c.at(0, 0.06, 0), both: true, lo: 0.8, v: 0.08 });
}

const hats = {
  straw(p, c) {
    const hat = [
      [-0.03, 0.34, 0.34],
      [0.035, 0.24, 0.24],
      [0.1, 0.13, 0.13],
      [0.165, 0.012, 0.012],
    ];
    const r = [-0.12, 0, 0];
    p.add(loft(hat, 14), '#D9B56B', c.H, { at: c.at(0, 0.085, -0.015), r, both: true, lo: 0.74, hi: 1.14, v: 0.07 });
    p.add(cyl(0.124, 0.172, 0.032, 14), '#A94B33', c.H, { at: c.at(0, 0.184, -0.028), r });
  },

  // From the brow over the head down to the shoulders, and a point behind.
  hood(p, c) {
    const CLOTH = '#7C9A58';
    const sides = [
      [-0.2, 0.2, 0.185, 0, -0.03],
      [-0.1, 0.182, 0.178, 0, -0.025],
      [0.06, 0.186, 0.186, 0, -0.02],
    ];
    const top = [
      [0.06, 0.186, 0.186, 0, -0.02],
      [0.13, 0.178, 0.184, 0, -0.025],
      [0.2, 0.13, 0.145, 0, -0.045],
      [0.25, 0.03, 0.04, 0, -0.1],
    ];
    const o = { at: c.at(0, 0.01, 0), both: true, lo: 0.76, hi: 1.12, v: 0.06 };
    p.add(wear.shell(sides, 2, 10, 12, 0), CLOTH, c.H, o);
    p.add(loft(top, 12, { head: true }), CLOTH, c.H, o);
    const edge = [
      [0.05, 0.192, 0.192, 0, -0.02],
      [0.085, 0.188, 0.19, 0, -0.02],
    ];
    p.add(wear.shell(edge, -2, 2, 12, 0), '#D9B56B', c.H, { at: c.at(0, 0.01, 0), both: true });
  },

  // Soft, with a band, and a heron's feather at the side.
  cap(p, c) {
    const cloth = [
      [0, 0.17, 0.172],
      [0.05, 0.19, 0.19, 0, -0.005],
      [0.115, 0.16, 0.165, 0, -0.02],
      [0.15, 0.06, 0.065, 0, -0.03],
    ];
    const r = [-0.12, 0, 0];
    p.add(loft(cloth, 10, { head: true }), '#2C6A70', c.H, { at: c.at(0, 0.085, -0.024), r, lo: 0.8, hi: 1.12 });
    p.add(cyl(0.177, 0.175, 0.036, 10), '#EFE3C8', c.H, { at: c.at(0, 0.09, -0.024), r });
    p.add(ico(0.026, 0), '#D9702F', c.H, { at: c.at(0.155, 0.105, 0.055) });
    const feather = [
      [0, 0.004, 0.006],
      [0.07, 0.007, 0.028, 0, -0.02],
      [0.17, 0.007, 0.034, 0, -0.07],
      [0.25, 0.002, 0.004, 0, -0.135],
    ];
    p.add(loft(feather, 4), '#FBF4E4', c.H, { at: c.at(0.158, 0.1, 0.05), r: [-0.1, 0, -0.16], lo: 0.9, hi: 1.05 });
  },

  ridge(p, c) {
    helmet(p, c, '#9AA5A8', '#7B888D', BRASS);
    p.add(cyl(0.012, 0.014, 0.09, 5), BRASS, c.H, { at: c.at(0, 0.3, -0.03) });
    for (const [y, z, lean, long] of [
      [0.375, -0.045, 2.9, 0.13],
      [0.35, -0.1, 2.35, 0.2],
    ])
      p.add(cone(0.058, long, 5), '#B5432F', c.H, { at: c.at(0, y, z), r: [lean, 0, 0], s: [0.7, 1, 1], lo: 0.85 });
  },

  // Gold, with waves all round and a stone of the river.
  crown(p, c) {
    const r = [-0.12, 0, 0];
    p.add(cyl(0.158, 0.162, 0.04, 12), '#E9BE55', c.H, { at: c.at(0, 0.115, -0.024), r, lo: 0.95, hi: 1.15 });
    for (let i = 0; i < 8; i++) {
      const angle = ((i + 0.5) / 8) * Math.PI * 2,
        high = Math.abs(Math.cos(angle / 2)) > 0.9 ? 0.13 : 0.085;
      const at = c.at(Math.sin(angle) * 0.148, 0.125 + high / 2 - Math.cos(angle) * -0.018, Math.cos(angle) * 0.148 - 0.026);
      p.add(cone(0.042, high, 4), '#F3C766', c.H, { at, r: [0, angle, 0], s: [1, 1, 0.4], lo: 0.95, hi: 1.15 });
    }
    p.add(ico(0.03, 0), '#5FB7C4', c.H, { at: c.at(0, 0.14, 0.14), s: [1, 1.3, 0.6] });
  },

  // Black iron that carries a burning lantern.
  lantern(p, c) {
    helmet(p, c, '#3A3440', '#2E2A34', '#E0A03C');
    p.add(cyl(0.02, 0.028, 0.05, 6), '#E0A03C', c.H, { at: c.at(0, 0.295, -0.03) });
    p.add(cyl(0.04, 0.034, 0.085, 6), '#FFC25A', c.H, { at: c.at(0, 0.355, -0.03), lo: 1.1, hi: 1.3 });
    p.add(cone(0.06, 0.05, 6), '#B5432F', c.H, { at: c.at(0, 0.42, -0.03) });
    p.pair((s) =>
      p.add(cone(0.026, 0.15, 4), '#E0A03C', c.H, { at: c.at(s * 0.17, 0.19, -0.02), r: [0, 0, -s * 0.45], s: [1, 1, 0.6] }),
    );
    p.add(box(0.05, 0.05, 0.02), '#D9702F', c.H, { at: c.at(0, 0.125, 0.162), r: [-0.1, 0, 0.785] });
  },
};

const overNeck = ['hood', 'ridge', 'lantern']; // long hair goes under them

module.exports = (heads) =>
  Object.fromEntries(
    Object.keys(hair).flatMap((head) =>
      Object.keys(hats).map((hat) => {
        const make = (p, c) => {
          hair[head](p, overNeck.includes(hat) ? { ...c, tail() {} } : c);
          hats[hat](p, c);
        };
        return [`${head}_${hat}`, { ...heads[head], make }];
      }),
    ),
  );
