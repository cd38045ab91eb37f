// The chain of rings: the player's progress with the current one. Stars fly when it grows.
#include "behaviour/links/hyperlink_manager.h"
#include "hud/tracker/city_task_ui_panel.h"
#include "records/tasks.h"
#include "tables/items.h"
#include "tables/rules.h"
#include "tables/skill_clones.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/simple_tween.h"

// Hooks the star tweens to the ring block. The third star (index 2) refreshes the numbers when it
// lands, and the last star hides them all. A star without a node or a tween is skipped, so its
// handler isn't added.
void CityTaskUIPanel::InitRings() {
  for (int i = 0; i < stars; ++i) {
    Ref<Node> star = Star(i);
    Ref<SimpleTween> tween = star ? star->Get<SimpleTween>() : nullptr;
    if (tween && i == 2)
      tween->finished.Add({this, [this] {
        ShowRing();
        PlayUIEffect(8000025, ui.m_taskEffect);
      }});
    if (tween && i == stars - 1) tween->finished.Add({this, [this] { ShowStars(false); }});
  }
  ShowStars(false);
}
Ref<Node> CityTaskUIPanel::Star(int index) const {
  return GetTargetNode("list_panel/progress/flying/stars" + std::to_string(index));
}
void CityTaskUIPanel::ShowStars(bool on) {
  SetActive(ui.taskCJGFlyingTarget, on);
  for (int i = 0; i < stars; ++i) SetActive(Star(i), on);
}

// A new row is shown at once. A changed value only starts the stars, and the block keeps its old
// numbers until the tween handler from InitRings calls ShowRing.
void CityTaskUIPanel::OnRingCtl(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
  if (change == NetObjectRecordChangeTypes::AddRow) ShowRing();
  if (change != NetObjectRecordChangeTypes::SetValue) return;
  ShowStars(true);
  for (int i = 0; i < stars; ++i)
    if (Ref<Node> star = Star(i)) {
      PlayUIEffect(7000006, star);
      if (auto tween = star->Get<SimpleTween>()) tween->Play();
    }
}

// Fills the block. It stays hidden until the screen has a place for it.
void CityTaskUIPanel::ShowRing() {
  const Ref<Node> block = ui.m_taskTracker->node->Find("progress");
  // Hidden and cleared before the checks, so that each early return below leaves the block hidden.
  // A player who has won every ring also leaves ring_ at 0, which makes OnTaskCJGTrace do nothing
  // but log.
  SetActive(block, false);
  ring_ = 0;
  if (WonRings::Of(player_).Count() >= ConfigManager::Get<RingMainCfgLoader>()->GetRingCount()) return;
  const RingProgress his = RingProgress::Of(player_)[0];
  // Set before the remaining lookups, so a tap can still follow the ring's link when the icon's
  // data is incomplete.
  ring_ = his.ring;
  auto ring = ConfigManager::Get<RingMainCfgLoader>()->GetConfig(ring_);
  if (!ring || !block) return;
  auto event = ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(ring->NeedEventID);
  if (!event) return LogError(Format("没有找到法宝配置--------------->ID = {0}", {ring->NeedEventID}));
  const int profession = player_->Get(prop::Prof);
  // The icon is found through a chain: the ring's event, the item for the player's profession,
  // then the rule whose id is in that item's CustomArgs.
  auto thing = GameItemUtil::GetItemMainCfg(event->GetItemByProf(profession));
  Ref<RuleCfg> skill = thing ? FindRule(ParseInt(thing->CustomArgs)) : nullptr;
  if (!skill) return;
  const float share = his.Share();
  SetPhoto({block, "photo/icon"}, skill->SkillIcon);
  SetText({block, "headline"}, GetLanguageText(ring->TitleContent + "_" + std::to_string(profession)));
  SetSlider({block, "Slider"}, share);
  // Adding 0.5 rounds to the nearest percent: a share of 0.456 gives 46.1, which is cut to 46%.
  SetText({block, "Slidertext"}, Format("{0}%", {int(share * 100 + 0.5f)}));
  SetActive({block, "bgxuanzhong"}, share >= 1);
}

void CityTaskUIPanel::OnTaskCJGTrace() {
  if (ring_ < 1) return LogInfo("OnTaskCJGTrace m_taskCJGID == 0.");
  auto ring = ConfigManager::Get<RingMainCfgLoader>()->GetConfig(ring_);
  if (ring && ring->ClickHrefevent >= 1) HyperlinkManager::BeginHyperlink(ring->ClickHrefevent);
}
