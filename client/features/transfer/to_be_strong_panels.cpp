/*
 * Hosts a window with two tabs and fills its list of areas that raise fight power. On opening, the
 * list page sorts the config rows, hands them to the scroll view's row helper and writes the
 * player's own power. ShowArea then fills a cell from the goal worked out for its row. Changes of
 * the player's values only raise a flag, and the next update redraws from it.
 */
#include "behaviour/links/hyperlink_manager.h"
#include "core/config/system_cfg.h"
#include "features/transfer/strength_areas.h"
#include "ui/lists/list_rows.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window with ways to become stronger, and missed activities.
class ToBeStrongSelectPanel : public TabHost {
  TABS(Rect, selectBtns);
  PAGE(guide_tab, ToBeStrongPanel);
  PAGE(missed_tab, GetResourcePanel);
  WAY_OUT(m_exit);
  HANDLER(OnBtnSelectClick);
  void OnBtnSelectClick(int, Ref<Node> tab) { ChooseTab(tab); }
  void OnStart() override { ShowPage("ToBeStrongPanel"); }  // ignores its arguments
};
REGISTER(ToBeStrongSelectPanel);

struct BeStrongCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Text, fightPower);
  WIDGET(Text, des);
  WIDGET(Text, progress);
  WIDGET(TriggerListener, btn);
  WIDGET(Rect, already);
};
class BeStrongCell : public CellOf<BeStrongCellManifest> {};
REGISTER(BeStrongCell);

struct ToBeStrongPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, BeStrongCell);
  WIDGET(Text, fightPower);
  WIDGET(Text, fightRank);
};

// All ways to get more fight power, with the next goal of each. Unfinished ones come first. A tap leads there.
class ToBeStrongPanel : public UIBase {
  HANDLER(OnHyperLinkEventClick);

  ToBeStrongPanelManifest ui;
  Ref<NetObject> player_ = MainPlayer();
  ListRows<Row<TobestrongCfg>> areas_;
  bool isOutdated_ = false;

  void Init() override {
    ReadManifest(ui);
    areas_.Use(ui.m_LVSV, {this, &ToBeStrongPanel::ShowArea});
  }
  void OnStart() override {
    auto all = ConfigManager::Get<TobestrongCfgLoader>()->GetList();
    // The key is a pair of a bool and the ID, and false sorts before true: unfinished area 7 comes
    // before finished area 2. The order is made only on opening, so an area finished meanwhile
    // keeps its place.
    std::ranges::stable_sort(all, {}, [](auto& area) { return std::pair(AlreadyGet(*area), area->ID); });
    areas_.Open(all);
    SetFightPower();
  }
  void Register() override {
    for (const char* value : {"FightPower", "Level"}) Listen(player_, value, {this, [this] { isOutdated_ = true; }});
  }
  void OnUpdate() override {  // later, because the server sends the fight power before the values behind it
    // Reads and clears the flag in one step, so several changes between two updates cost one
    // redraw.
    if (!std::exchange(isOutdated_, false)) return;
    areas_.Show();
    SetFightPower();
  }

  void SetFightPower() {
    const int64_t power = player_->Get(prop::FightPower);
    SetText(ui.fightPower, std::to_string(power));
    const char* rank = nullptr;
    const char* const ranks[] = {"A", "S", "SS", "SSS"};
    // The last limit that is exceeded wins, which relies on limits that rise. With 100, 200, 300
    // and 400, a power of 250 gives "S", and exactly 200 still gives "A".
    for (int i = 0; i < 4; ++i)
      if (power > ParseInt(SystemValue("ToBeStrong", Format("FightingCapacity{0}", {i + 1})))) rank = ranks[i];
    if (rank) SetText(ui.fightRank, rank);
  }

  void ShowArea(Ref<LoopViewPoolCell> cell, const Row<TobestrongCfg>& row) {
    const TobestrongCfg& area = *row;
    const StrengthArea kind{area.BeStrongType};
    auto& its = cell.As<BeStrongCell>()->ui;
    SetPhoto(its.icon, area.icon);
    if (NameOf(kind).empty()) return;
    // Set for both outcomes, because a pooled cell may have been hidden for its previous row.
    cell->node->SetActive(kind != StrengthArea::KingRing && kind != StrengthArea::SpeedRing);
    const StrengthGoal goal = GoalOf(area);
    SetText(its.des, GameItemUtil::GetLanguageThenFormat(area.language, goal.advice));
    SetTextFormat(
        its.progress, "<color={0}>({1}/{2})</color>", {goal.IsMet() ? "#1F7C0EFF" : "#FF0000FF", goal.has, goal.needs});
    SetText(its.fightPower, std::to_string(goal.power));
    SetActive(its.btn, !goal.IsMet());
    SetActive(its.already, goal.IsMet());
  }
  void OnHyperLinkEventClick(int, Ref<Node> button) {
    // Maps the tapped button back to its row; without a row the tap does nothing.
    if (auto area = areas_.At(button)) HyperlinkManager::BeginHyperlink((*area)->hyperlinkevent);
  }
};
REGISTER(ToBeStrongPanel);
