/*
 * Fills one label of a pooled cell and plays its animation. Execute takes the kind for the label
 * and the AnimationCurveEnum for the three curves that drive position, size and opacity. SetLable
 * doesn't clear the other labels, so Reset has to run before each new use. When the tween
 * finishes, OnTweenComplete puts the node back into a pool.
 */
#include "hud/numbers/battle_item_cell.h"

#include "base/text.h"

REGISTER(BattleItemCell);

// Parts are matched by place: way, size, opacity. With only two parts the opacity keeps the curve
// it had, and a fourth part is ignored.
void Parse(std::string_view text, FlyCurves& curves) {
  Curve* each[] = {&curves.way, &curves.size, &curves.opacity};
  auto parts = Split(text, '/');
  for (size_t i = 0; i < parts.size() && i < std::size(each); ++i) Parse(Trim(parts[i]), *each[i]);
}
void Read(MsgReader& in, FlyCurves& curves) {
  Read(in, curves.way);
  Read(in, curves.size);
  Read(in, curves.opacity);
}
// The order must stay the same as in Read, which takes the curves one after another.
void Write(MsgWriter& out, const FlyCurves& curves) {
  Write(out, curves.way);
  Write(out, curves.size);
  Write(out, curves.opacity);
}

void BattleItemCell::Init() {
  ReadManifest(manifest_);
  if (m_tween) m_tween->finished.AddOnce({this, &BattleItemCell::OnTweenComplete});
}

void BattleItemCell::Reset() {
  LoopViewPoolCell::Reset();
  auto& m = manifest_;
  for (auto& label : {m.playerlabel, m.beautylabel, m.playerValabel, m.playerCIRlabel, m.monsterlabel, m.HPdraglabel,
           m.MPdraglabel, m.Clonelabel})
    SetText(label, "");
}

void BattleItemCell::Execute(AnimationCurveEnum curves, FlyFontTypeEnum type, const std::string& text,
    const std::vector<Vec2>& scales, const std::vector<Vec2>& positions, const std::vector<float>& alphas) {
  if (!m_tween) return;
  const FlyCurves& own = GetCurve(curves);
  m_tween->Reset();
  SetLable(curves, text, type);
  m_tween->SetTweenPosition(positions, own.way);
  m_tween->SetTweenScale(scales, own.size);
  m_tween->SetTweenAlpha(alphas, own.opacity);
  m_tween->Play();
}

const FlyCurves& BattleItemCell::GetCurve(AnimationCurveEnum curves) const {
  switch (curves) {
    case AnimationCurveEnum::PLAY: return m_playerAni;
    case AnimationCurveEnum::MONSTER: return m_monsterAni;
    case AnimationCurveEnum::Drag: return m_dragAni;
    case AnimationCurveEnum::VACRA: return m_VRAni;
    // Beauty lands here; the panel uses it for the companion's hits and for those of others in an
    // instance.
    default: return m_beautyAni;
  }
}

void BattleItemCell::SetLable(AnimationCurveEnum curves, const std::string& text, FlyFontTypeEnum type) {
  using enum FlyFontTypeEnum;
  switch (type) {
    case DAMAGE:
    case PAR:
    case MISS:
      // These three kinds share two labels, so the curves tell whose number it is. With other
      // curves no label is filled.
      if (curves == AnimationCurveEnum::MONSTER) SetText(manifest_.monsterlabel, text);
      if (curves == AnimationCurveEnum::PLAY) SetText(manifest_.playerlabel, text);
      return;
    case ADDHP: return SetText(manifest_.HPdraglabel, text);
    case ADDMP: return SetText(manifest_.MPdraglabel, text);
    case VA: return SetText(manifest_.playerValabel, text);
    case CIR: return SetText(manifest_.playerCIRlabel, text);
    case Clone: return SetText(manifest_.Clonelabel, text);
    case Beauty: return SetText(manifest_.beautylabel, text);
  }
}
