#pragma once
#include "base/curve.h"
#include "ui/lists/loop_view_pool.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

// A number over a head. Each kind has its own label, and only that one is filled. When the animation ends, the cell
// returns to its pool.

// VA, PAR, CIR: deadly hit, parried hit, critical hit
enum class FlyFontTypeEnum { DAMAGE, ADDHP, ADDMP, VA, PAR, CIR, Clone = 97, Beauty, MISS };
enum class AnimationCurveEnum { PLAY, MONSTER, Drag, Beauty, VACRA };

// How a number moves: its position, size and opacity over time. Sheets separate the three by "/".
struct FlyCurves {
  Curve way, size, opacity;
  FlyCurves() {}
  friend bool operator==(const FlyCurves&, const FlyCurves&) = default;
};
void Parse(std::string_view text, FlyCurves& curves);
void Read(MsgReader& in, FlyCurves& curves);
void Write(MsgWriter& out, const FlyCurves& curves);

struct BattleItemCellManifest {
  WIDGET(Text, playerlabel);  // damage that the player takes
  WIDGET(Text, beautylabel);
  WIDGET(Text, playerValabel);
  WIDGET(Text, playerCIRlabel);
  WIDGET(Text, monsterlabel);  // damage that the player deals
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
  FIELD(Ref<LoopViewPool>, m_pool);  // none: returns to the pool that it came from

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

  BattleItemCellManifest manifest_;
};
