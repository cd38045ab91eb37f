/*
 * Fills the section of the result screen that belongs to the kind of event, and counts down to the
 * closing of the instance. A concrete panel's Init calls Begin first, which stores the closing
 * time and the rule, and then passes the returned section to the parts that it needs. ShowHero and
 * ShowRunes take nextCloneEvent_ from that rule, and GoOnInTower uses it afterwards. The helpers
 * in WonInstance work without a panel, on the scene's properties and the nodes passed to them.
 */
#include "kits/instances/win_panel.h"

#include "core/config/system_cfg.h"
#include "figures/ui_model.h"
#include "net/server_time_manager.h"
#include "platform/scene/scene.h"
#include "tables/runes.h"
#include "tables/skill_clones.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/look/narrow_layout.h"
#include "ui/widgets/node_looks.h"

using GameItemUtil::GetLanguageThenFormat;

namespace WonInstance {
// Both times are in milliseconds, but the configured wait is in seconds, so it is subtracted after
// the division. With a start at 1,000,000, a finish at 1,100,000 and a wait of 10, this returns
// 100 - 10 = 90.
int64_t ClearTime(int64_t finishTime) {
  const int stay = ParseInt(SystemValue("clonescene", "finish_wait_time"));
  return (finishTime - NetObjectManager::Scene()->Get(prop::StartTime)) / 1000 - stay;
}
// Part of a second is cut off: 1,999 ms before `when` this returns 1, and after it 0.
int64_t SecondsTo(int64_t when) { return std::max<int64_t>(0, (when - ServerTimeManager::GetServerTime()) / 1000); }
// The property counts from 0 and the pictures from 1, so level 0 gives "score_1".
std::string Grade() { return Format("score_{0}", {NetObjectManager::Scene()->Get(prop::LCScoreLevel) + 1}); }

void ClearDrops(const Ref<Node>& row, const Ref<Node>& pattern) {
  // Walks through a copy of the list, because destroying a child may change the row's own list.
  for (const Ref<Node>& before : std::vector(row->Children()))
    if (before != pattern) Scene::DestroyNow(before);
}
void ShowDrop(const Ref<Node>& cell, int thing, const std::string& count, bool hasFrame) {
  const ItemLook look = FindLook(thing);
  SetActive(cell, true);
  FillSlot({cell, "icon", nullptr, nullptr, "num"}, look, count);
  if (!hasFrame) return;
  for (const char* ground : {"bg1", "bg"}) ShowQuality({cell, ground}, {cell, "bg2"}, look.color);
}
}  // namespace WonInstance

void WinPanel::Init() {
  ReadManifest(ui);
  SetBtnClick(ui.exitBtn, {this, [this] { DoClick(); }});
}
void WinPanel::DoClick() {
  Send(LeaveInstance{});
  ClosePanel(node->name);
}
void WinPanel::OnUpdate() {
  SetText(ui.exitText, GetLanguageThenFormat("stringui_71", {WonInstance::SecondsTo(finishTime_)}));
}

Ref<Node> WinPanel::Begin(const QuickVarList& args, EventDefine kind, std::string_view name) {
  const auto [event, finishTime] = ArgumentsAs<int, int64_t>(args);
  // These are set before the kind is checked, so the countdown and NextEvent work even if no
  // section is returned.
  finishTime_ = finishTime;
  rule_ = FindRule(event);
  SetActive(ui.exitBtn, true);
  // EventDefine::None accepts an event of every kind.
  if (kind != EventDefine::None && !Is(kind)) return nullptr;
  const Ref<Node> section = Section(name);
  SetActive(section, true);
  if (kind == EventDefine::PaoXiao) return section;  // its time doesn't matter
  const int64_t seconds = WonInstance::ClearTime(finishTime);
  // Up to 59 seconds are shown as seconds alone. 60 gives 1 and 0, and 125 gives 2 and 5.
  SetText({section, "text1/value"},
      seconds > 59 ? GetLanguageThenFormat("FightWinPanel_1", {seconds / 60, seconds % 60})
                   : GetLanguageThenFormat("FightWinPanel_4", {seconds}));
  return section;
}

void WinPanel::BuildDrops(const Ref<Node>& section, const Things& drops, bool hasFrames) {
  const Ref<Node> row = section->FindBelow("drop"), pattern = section->FindBelow("dropTemplate");
  // Without this, the cells of an earlier call would stay in front of the new ones. The pattern
  // survives, as the copies below are made from it.
  WonInstance::ClearDrops(row, pattern);
  for (const ThingCount& drop : drops)
    if (GameItemUtil::GetItemMainCfg(drop.thing))
      WonInstance::ShowDrop(NarrowLayout::CopyInto(row, pattern), drop.thing, std::to_string(drop.count), hasFrames);
}

// ---- parts for certain kinds of events

void WinPanel::ShowTraining(const Ref<Node>& section, const std::string& experience) {
  SetText({section, "text2/value"}, NetObjectManager::Scene()->Get(prop::Temp1));
  SetText({section, "text3/value"}, experience);
}
void WinPanel::FollowRecord(std::string_view section) {
  // The name is copied into the listener, since the string behind the view may be gone when the
  // record arrives.
  Listen<BestVisit>({this, [this, name = std::string(section)](const BestVisit& visit) {
    const auto [before, now] = visit;
    // Shows nothing without an earlier result or without progress. This also keeps the division
    // below from dividing by 0.
    if (before <= 0 || before >= now) return;
    const Ref<Node> training = Section(name);
    SetActive({training, "text4"}, true);
    // The gain in whole percent, rounded down: from 200 to 250 gives 25, from 300 to 400 gives 33.
    SetText({training, "text4"}, GetLanguageThenFormat("FightWinPanel_7", {(now - before) * 100 / before}));
    SetActive({training, "donghua"}, true);
  }});
}

void WinPanel::ShowHero(const Ref<Node>& section, const Things& drops, const Ref<Text>& nextText, bool hasFrames) {
  // Lets CountToNext run, which does nothing before this.
  isNext_ = false;
  for (size_t i = 0; auto& slot : ShowChildren(section->FindBelow("drop"), int(drops.size()))) {
    // The index moves on even if the slot is then hidden for lack of an item, so slots and drops
    // stay paired.
    const auto [thing, count] = drops[i++];
    slot->SetActive(bool(GameItemUtil::GetItemMainCfg(thing)));
    if (slot->IsActiveSelf())
      WonInstance::ShowDrop(slot, thing, GameItemUtil::FormatMoneyToString(count, 0), hasFrames);
  }
  SetPhoto({section, "donghua/photo"}, WonInstance::Grade());
  SetActive(Section("continue"), false);
  nextCloneEvent_ = NextEvent();
  SetActive({section, "text4"}, nextCloneEvent_ < 1);
  // The countdown needs both score level 0 and a next event; otherwise the "close" section is
  // shown. At level 1 with a next event, "close" appears but "text4" stays hidden, because that
  // depends on the event alone.
  const bool goesOn = NetObjectManager::Scene()->Get(prop::LCScoreLevel) == 0 && nextCloneEvent_ >= 1;
  SetActive(Section("close"), !goesOn);
  SetActive(nextText, goesOn);
}
void WinPanel::CountToNext(const Ref<Text>& nextText) {
  if (isNext_) return;
  nextTime_ -= FrameClock::FrameTime();
  // The fraction is cut off, so 4.98 shows as 4. The time itself runs on below 0, but the text
  // stops there.
  SetText(nextText, GetLanguageThenFormat("system_91000092", {std::max(0, int(nextTime_))}));
}

// Takes the reference by value, so that the waiting routine holds the cell itself and not a
// reference to the caller's variable.
static Routine Appear(Ref<Node> cell, float after) {
  co_await Seconds(after);
  cell->SetActive(true);
}
void WinPanel::ShowRunes(const Ref<Node>& section, const Things& drops, bool hasGrounds) {
  constexpr int essence = 20280003;
  constexpr float step = 0.5f;
  nextCloneEvent_ = NextEvent();
  const auto cells = ShowChildren(section->FindBelow("drop"), int(drops.size()));
  // All cells start hidden. Those of the essence and of drops that aren't runes stay so.
  for (auto& cell : cells) cell->SetActive(false);
  SetActive({section, "text1"}, false);
  float after = 0;
  for (size_t i = 0; auto& cell : cells) {  // each drop has its own cell; the essence is shown elsewhere, but counts
    const ThingCount& drop = drops[i++];
    if (drop.thing == essence) {
      SetActive({section, "text1"}, true);
      SetText({section, "text1/value"}, drop.count);
      continue;
    }
    auto rune = ConfigManager::Get<RuneMainCfgLoader>()->GetConfig(drop.thing);
    if (!rune) continue;
    WonInstance::ShowDrop(cell, drop.thing, std::to_string(drop.count), hasGrounds);
    ShowQuality({}, {cell, "bg2"}, rune->Color);
    // ShowDrop has just activated the cell, so it must be hidden again until its turn.
    cell->SetActive(false);
    // Only runes add to the delay: for a rune, the essence and another rune, the runes appear
    // after 0.5 and 1 second.
    StartRoutine(Appear(cell, after += step));
  }
}
void WinPanel::GoOnInTower() {
  // Stays 0 until ShowHero or ShowRunes has looked up the next event, and also if the rule names
  // none.
  if (nextCloneEvent_ <= 0) return;
  OpenPanel("FuwentaPanel", UILAYER::NORMAL, {true});
  ClosePanel(node->name);
  Send(GoOnToEvent{.event = nextCloneEvent_});
}

void WinPanel::ShowSkill(const Ref<Node>& section, int event) {
  constexpr int pages = 8000040;
  auto duel = ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(event);
  if (!duel) return;
  if (Ref<UIModel> model = section->GetBelow<UIModel>()) {
    model->ChangeObjectModel(duel->ModelName, Format("models/mdl_{0}.bundle", {duel->ModelName}));
    model->IsSwitch = true;
    model->objScale(Vec3(2));
  }
  // The item depends on the player's profession. If there is none, the names stay as they are, but
  // the effect below still plays.
  if (auto manual = GameItemUtil::GetItemMainCfg(duel->GetItemByProf(MainPlayer()->Get(prop::Prof)))) {
    const std::string name = GetLanguageText("skill_name_" + manual->CustomArgs);
    SetText({section, "donghua/name"}, name);
    SetText({section, "text2/value"}, GetLanguageThenFormat("FightWinPanel_2", {name}));
  }
  PlayUIEffect(pages, ui.bookEffect, SortTypeEnum::FRONT, true);
}
