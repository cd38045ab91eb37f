/*
 * Draws the player's progress towards a ring and plays a star effect when it grows or changes.
 * SetUp comes first, as Begin draws on bar_ at once. From then on OnRecord drives it: a new row is
 * drawn immediately, while a changed value starts Fly and is drawn only when the third star has
 * finished.
 */
#include "hud/old_main_screen/ring_bar.h"

#include "behaviour/links/hyperlink_manager.h"
#include "records/tasks.h"
#include "tables/tasks.h"
#include "ui/effects/ui_effect.h"
#include "ui/motion/simple_tween.h"
#include "ui/widgets/shortcuts.h"

void RingBar::SetUp(const Ref<Node>& bar, const Ref<Node>& effect) {
  bar_ = bar;
  effect_ = effect;
  SetActive({bar_, "flying"}, false);
}
void RingBar::Begin() {
  changes_.EndAll();
  changes_.Listen<RingProgress>(MainPlayer(), {this, &RingBar::OnRecord});
  Draw();
}
void RingBar::Show(bool show) {
  // The wish is remembered apart from the visibility, so that Draw can apply it again when a ring
  // appears or is gone.
  isMeant_ = show;
  SetActive(bar_, isMeant_ && taskCJGID_ > 0);
}
void RingBar::OnRecord(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
  if (change == NetObjectRecordChangeTypes::SetValue) Fly();
  if (change == NetObjectRecordChangeTypes::AddRow) Draw();
}

void RingBar::Draw() {
  const RingProgress his = RingProgress::Of(MainPlayer())[0];
  taskCJGID_ = his.ring;
  Show(isMeant_);
  Row<RingMainCfg> ring = ConfigManager::Get<RingMainCfgLoader>()->GetConfig(taskCJGID_);
  if (!ring) return;
  SetPhoto({bar_, "photo/icon"}, ring->SkillIcon);
  SetText({bar_, "headline"},
      GameItemUtil::GetLanguage(Format("{0}_{1}", {ring->TitleContent, MainPlayer()->Get(prop::Prof)})));
  SetSlider({bar_, "Slider"}, his.Share());
  // The share is a fraction: 0.5 fills half of the slider and reads "50%".
  SetText({bar_, "Slidertext"}, NumberText(his.Share() * 100) + "%");
  SetActive({bar_, "bgxuanzhong"}, his.Share() == 1);
}

void RingBar::Fly() {
  SetActive({bar_, "flying"}, true);
  // Stars are numbered from 0. Number 2 redraws the bar and number 4 hides them all, so a bar
  // without these two nodes would lose that step.
  for (int i = 0; i < 5; ++i) {
    Ref<Node> star = bar_->Find(Format("flying/stars{0}", {i}));
    if (!star) continue;
    SetActive(star, true);
    PlayUIEffect(7000006, star, SortTypeEnum::FRONT, true);
    SetSimpleTweenResetPlay(star,
        i == 2       ? Callback<void()>(this, &RingBar::OnThreeStarsFinished)
            : i == 4 ? Callback<void()>(this, &RingBar::OnLastStarsFinished)
                     : Callback<void()>());
  }
}
void RingBar::OnThreeStarsFinished() {
  Draw();
  PlayUIEffect(8000025, effect_, SortTypeEnum::FRONT, true);
}
void RingBar::OnLastStarsFinished() { SetActive({bar_, "flying"}, false); }

void RingBar::Follow() {
  if (taskCJGID_ < 1) return LogError("OnTaskCJGTrace m_taskCJGID == 0.");
  Row<RingMainCfg> ring = ConfigManager::Get<RingMainCfgLoader>()->GetConfig(taskCJGID_);
  if (ring && ring->ClickHrefevent > 0) HyperlinkManager::BeginHyperlink(ring->ClickHrefevent);
}
