#pragma once
#include "base/curve.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

// One number over a head. Its kind has a label of its own, which is all that is written; at its end it goes back to
// its pool.

// VA, PAR, CIR: deadly, parried, critical
enum class FlyFontTypeEnum { DAMAGE, ADDHP, ADDMP, VA, PAR, CIR, Clone = 97, Beauty, MISS };
enum class AnimationCurveEnum { PLAY, MONSTER, Drag, Beauty, VACRA };

// How a number flies: its way, its size and its opacity over time; in sheets with "/" between them.
struct FlyCurves {
  Curve way, size, opacity;
  FlyCurves() {}
  friend bool operator==(const FlyCurves&, const FlyCurves&) = default;
};
void Parse(std::string_view text, FlyCurves& curves);
void Read(MsgReader& in, FlyCurves& curves);
void Write(MsgWriter& out, const FlyCurves& curves);

struct BattleItemCellManifest {
  WIDGET(Text, playerlabel);  // what the player suffers
  WIDGET(Text, beautylabel);
  WIDGET(Text, playerValabel);
  WIDGET(Text, playerCIRlabel);
  WIDGET(Text, monsterlabel);  // what he does to others
  WIDGET(Text, HPdraglabel);
  WIDGET(Text, MPdraglabel);
  WIDGET(Text, Clonelabel);
};

class BattleItemCell : public LoopViewPoolCell {
 public:
  FIELD(FlyCurves, m_playerAni);
  FIELD(FlyCurves, m_monsterAni);
  FIELD(FlyCurves, m_dragAni);
  FIELD(FlyCurves, m_VRAni);
  FIELD(FlyCurves, m_beautyAni);
  FIELD(Ref<SimpleTween>, m_tween);
  FIELD(Ref<LoopViewPool>, m_pool);  // none: the one that it came from

  void Execute(AnimationCurveEnum curves, FlyFontTypeEnum type, const std::string& text,
      const std::vector<Vec2>& scales, const std::vector<Vec2>& positions, const std::vector<float>& alphas);
  void Init() override;
  void Reset() override;

 private:
  void SetLable(AnimationCurveEnum curves, const std::string& text, FlyFontTypeEnum type);
  const FlyCurves& GetCurve(AnimationCurveEnum curves) const;
  void OnTweenComplete() {
    if (Ref<LoopViewPool> home = m_pool ? m_pool : pool) home->PutItem(node, true);
  }

  BattleItemCellManifest m_manifest;
};
