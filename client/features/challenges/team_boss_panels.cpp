// Bosses for teams: a page of the trials with their list, and the way to the selected one.
#include "records/daily.h"
#include "records/events.h"
#include "core/helpers/convert.h"
#include "figures/ui_model.h"
#include "kits/instances/trial_ways.h"
#include "tables/boss_info.h"
#include "tables/event_shows.h"
#include "tables/npcs.h"
#include "tables/vip.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/drop_cell.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fights.h"
#include "ui/openings/teams.h"
#include "world/instance_entry.h"

namespace {
// Lists the team bosses and opens the panel through which a team enters the chosen one.
// BossFightPanel turns the events named in a table into BossInfo rows, and a click or a boss given
// at opening sends the event's ID on in EnterTeamBoss. BossFightEnterPanel finds the rule and the
// boss again from that ID and shows the drops, the figure and the entries left. Both panels build
// their entries text with the helpers here, so they agree on the numbers.
int LeftToday() { return std::max(0, MainPlayer()->Get(prop::TestBossCount)); }  // today's entries
int Missed() { return RuleUtils::GetActivityCount(8001004); }                // entries missed on earlier days
// With 2 entries left today, 3 allowed and 1 missed, the text gets 2 and 4. Without a rule, the
// second number is just the missed entries.
std::string LeftText(const Ref<RuleCfg>& event) {
  const int allowed = event ? RuleUtils::GetEeventTotalCount(event->ID) : 0;
  return GameItemUtil::GetLanguageThenFormat("BossFightPanel_18", {LeftToday(), allowed + Missed()});
}
}  // namespace

struct BossFightCellManifest {
  WIDGET(SImage, photo);
  WIDGET(Text, bossName);
  WIDGET(Text, CloneName);
  WIDGET(SImage, bg);
  WIDGET(Rect, insufficient_level);
};
class BossFightCell : public CellOf<BossFightCellManifest> {};
REGISTER(BossFightCell);

struct BossFightPanelManifest {
  WIDGET(Text, countText);
  WIDGET(LoopHorizontalScrollView, bosses, BossFightCell, "Scroll View");
  WIDGET(Rect, m_exitBtn, "Back");
};
class BossFightPanel : public UIBase {
  BossFightPanelManifest ui;
  ListRows<Ref<BossInfo>> bosses_;

  void Init() override {
    ReadManifest(ui);
    bosses_.Use(ui.bosses, {this, &BossFightPanel::ShowBoss});
    CloseBy(*this, ui.m_exitBtn);
  }
  void OnStart() override {  // may be opened with a boss, which it then opens
    std::vector<Ref<BossInfo>> all;
    const std::string events = ConfigManager::Get<CommonEventShowLoader>()->GetConfig("BossFightPanel");
    // Events without a boss row are left out, so a cell's index counts the listed bosses and not
    // the events in the text. If the second of three events has no row, the third gets index 1.
    for (std::string_view event : SplitList(events, ','))
      if (auto row = ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(ParseInt(event)))
        all.push_back(BossInfo::CreateBossInfo(row));
    // The rows must be in place before ShowLeft, which takes the allowed entries from the last
    // one.
    bosses_.Open(all);
    ShowLeft();
    const auto [wanted] = Given<int>();
    // The given number is compared with the boss's own ID, not with its event. Zero or less opens
    // nothing.
    auto boss = std::ranges::find_if(all, [&](auto& each) { return wanted > 0 && each->BossConfigID() == wanted; });
    if (boss != all.end()) Open(**boss);
  }
  void Register() override {
    Listen(MainPlayer(), prop::TestBossCount, {this, &BossFightPanel::ShowLeft});
    // The level mark in ShowBoss depends on the player's level, so the cells are drawn again when
    // it changes.
    Listen(MainPlayer(), prop::Level, {this, [this] { bosses_.Show(); }});
  }
  void ShowLeft() { SetText(ui.countText, LeftText(bosses_.Rows().empty() ? nullptr : bosses_.Rows().back()->Rule())); }
  void ShowBoss(Ref<LoopViewPoolCell> cell, const Ref<BossInfo>& boss, int index) {
    cell->node->name = std::to_string(index);  // content finds the row by this name
    auto& its = cell.As<BossFightCell>()->ui;
    const auto npc = FindNpc(boss->BossConfigID());
    // This is only a mark. ChooseBoss opens the boss's panel whatever the player's level is.
    SetActive(its.insufficient_level, npc && MainPlayer()->Get(prop::Level) < npc->Level);
    if (npc) {
      if (!npc->NpcPhoto.empty()) SetPhoto(its.photo, npc->NpcPhoto);
      SetText(its.bossName,
          GameItemUtil::GetLanguageThenFormat(
              "BossHomePanel_4", {GetLanguageText("name_" + std::to_string(npc->ID)), npc->Level}));
    }
    // An empty text is set on purpose for a boss without a rule, since a pooled cell may still
    // show the name of its former row.
    SetText(its.CloneName, boss->Rule() ? GetLanguageText(boss->Rule()->GetProp("Text")) : "");
    SetPhoto(its.bg, boss->Config()->Photo);
    TriggerListener::Get(cell->node)->AddEventListener(PointerKind::Click, {this, &BossFightPanel::ChooseBoss});
  }
  void ChooseBoss(int, Ref<Node> cell) {
    if (auto boss = bosses_.At(cell)) Open(**boss);
  }
  // A boss without a rule has no event to pass on, so choosing it does nothing.
  static void Open(BossInfo& boss) {
    if (boss.Rule()) OpenPanel(EnterTeamBoss{.event = boss.Rule()->ID});
  }
};
REGISTER(BossFightPanel);

class BossFightEnterCell : public BossHomeDropCell {};
REGISTER(BossFightEnterCell);

struct BossFightEnterPanelManifest {
  WIDGET(Text, name, "name");
  WIDGET(LoopScrollView, dropView, BossFightEnterCell);
  WIDGET(UIModel, uiModel);
  WIDGET(Rect, effectPos);
  WIDGET(Text, countText);
  WIDGET(Text, langageText);
  WIDGET(Rect, m_exitBtn, "Esc");
};

// The way to a team boss. Players without entries can still help others and get a small reward.
class BossFightEnterPanel : public TrialWays {
  HANDLER(DoTeam);
  HANDLER(DoAutoMatch);
  FIELD(Ref<Text>, m_moreStart);
  FIELD(Ref<Text>, m_perTimes);
  BossFightEnterPanelManifest ui;
  ListRows<int> drops_;

  void Init() override {
    ReadManifest(ui);
    drops_.Use(ui.dropView,
        {this, [](Ref<LoopViewPoolCell> cell, const int& thing) { SetDropAnew(cell, FindGoodsLook(thing)); }});
    CloseBy(*this, ui.m_exitBtn);
  }
  void OnStart() override {  // opened with the event
    const int id = Given<EnterTeamBoss>().event;
    event_ = FindRule(id);
    auto row = event_ ? ConfigManager::Get<BossCloneLoader>()->GetConfigForModel(event_->ID) : nullptr;
    // Reached if either the rule or the boss row is missing. Nothing below can be filled without
    // both.
    if (!row) return LogError("no team can go into the event " + std::to_string(id));
    ShowLeft();
    const Ref<BossInfo> boss = BossInfo::CreateBossInfo(row);
    drops_.Open(boss->DropID());
    SetText(ui.name, GetLanguageText(event_->GetProp("Text")));
    SetText(ui.langageText, GetLanguageText(ConfigManager::Get<DropShowLoader>()->GetLanguage(event_->ID)));
    constexpr Vec3 place(0, 2.34f, 0);
    constexpr int mist = 8000084;
    // The row can frame its own figure. A size of 0 or less falls back to 4, and an empty position
    // to (0, 2.34, 0).
    ui.uiModel->cameraOrthographicSize(row->Size > 0 ? row->Size : 4);
    ui.uiModel->cameraPos(row->Position.empty() ? place : GameConvert::Vector3Convert(row->Position, ','));
    // The object is created on the client just to give the view a figure.
    ui.uiModel->ChangeNetObjModel(NetObjectManager::CreateClientObject(boss->BossConfigID()), false);
    PlayUIEffect(mist, ui.effectPos, SortTypeEnum::FRONT, true);
  }
  void Register() override {
    // ShowLeft adds today's entries and the missed ones, so a change in either must refresh both
    // the text and the offer to help.
    for (const char* count : {"TestBossCount", MissedActivities::Record})
      Listen(MainPlayer(), count, {this, &BossFightEnterPanel::ShowLeft});
  }
  void SeeTeams(int wanted, bool) override {  // opens the list again if the player has closed it
    Close();  // otherwise the list would cover this panel
    // The order sets what lies on top: first the list, then the boss's panel, then the teams.
    // After Close, the method relies on its argument and no longer on event_.
    OpenPanel("BossFightPanel");
    OpenPanel(EnterTeamBoss{.event = wanted});
    OpenPanel(SeeTeamsFor{.event = -1, .other = wanted});
  }
  void ShowLeft() {
    // The listeners can call this even if OnStart found no rule.
    if (!event_) return;
    SetText(ui.countText, LeftText(event_));
    // Missed entries count as entries here: with 0 left today and 1 missed the sum is 1, so the
    // help for players without entries stays off.
    ShowHelp(LeftToday() + Missed() <= 0, m_moreStart, m_perTimes);
  }
};
REGISTER(BossFightEnterPanel);
