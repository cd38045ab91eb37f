// The arena: the player's place and its daily reward, and three better players to challenge for their place.
#include <algorithm>

#include "figures/other_player.h"
#include "figures/ui_model.h"
#include "hud/role/power_digits.h"
#include "net/network_manager.h"
#include "records/arena.h"
#include "records/events.h"
#include "records/friends.h"
#include "services/events/event_checks.h"
#include "tables/event_shows.h"
#include "tables/rules.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/shop.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

// Shows the opponents the player can challenge and the player's own place with its prizes, and
// sends the requests behind the buttons. OnStart asks the server for opponents; an ArenaRivals
// record replaces fighterList_, and ShowFrom lays a window of it, starting at first_, over the
// three slots. A click goes the other way: FighterOf turns the button back into an entry of
// fighterList_, so slots, first_ and the list must agree. ArenaAward records arrive separately and
// set myRank_, which decides whether other opponents may be asked for.
struct ArenaMainPanelManifest {
  WIDGET(TriggerListener, m_Exit);
  WIDGET(SImage, m_prof_photo);
  WIDGET(Text, m_self_rank_text);
  WIDGET(Text, m_surplus_count_text);
  WIDGET(Text, m_award_time_text);
  WIDGET(Rect, m_reward);
  WIDGET(LoopHorizontalScrollView, m_fightPowerScrollView, CityPanelFightPowerCell);
  WIDGET(Rect, m_rank_list_1);
  WIDGET(Rect, m_rank_list_2);
  WIDGET(Rect, m_rank_list_3);
  WIDGET(TriggerListener, m_left);
  WIDGET(TriggerListener, m_right);
  WIDGET(TriggerListener, m_rank_btn);
  WIDGET(TriggerListener, m_shop_btn);
  WIDGET(TriggerListener, m_refresh_btn);
};

class ArenaMainPanel : public UIBase {
  HANDLER(OnBeginFight);
  HANDLER(OnSeeRoleInfo);
  HANDLER(OnRewardClick);
  static constexpr int shownAtOnce = 3, secondPage = 2;  // the second page repeats one opponent of the first
  static constexpr int canNotRefreshRank = 20;  // players above this place can't ask for other opponents

  ArenaMainPanelManifest ui;
  Ref<RuleCfg> ruleCfg_;
  // FighterAt and FighterOf return pointers into this vector. OnFighters replaces its contents, so
  // such a pointer must not be kept beyond the handler that asked for it.
  std::vector<ArenaRivals::Rival> fighterList_;
  size_t first_ = 0;  // the first opponent that is shown
  // Zero until the first ArenaAward arrives. That is below the limit, so until then the refresh
  // button sends nothing.
  int myRank_ = 0;

  Refs<Node> Places() const { return {ui.m_rank_list_1->node, ui.m_rank_list_2->node, ui.m_rank_list_3->node}; }

  void Init() override {
    ReadManifest(ui);
    FollowRedPoints(node);
    SetBtnClick(ui.m_Exit, {this, [] { DestroyPanel("ArenaMainPanel"); }});
    SetBtnClick(ui.m_rank_btn, {this, [] { OpenPanel("ArenaRankPanel"); }});
    SetBtnClick(ui.m_shop_btn, {this, [] { OpenPanel(SeeShop{.tab = "store_5"}); }});
    SetBtnClick(ui.m_left, {this, [this] { ShowFrom(0); }});
    SetBtnClick(ui.m_right, {this, [this] { ShowFrom(secondPage); }});
    SetBtnClick(ui.m_refresh_btn, {this, [this] {
      if (myRank_ > canNotRefreshRank) Send(SeeRivals());
    }});
  }
  void OnStart() override {
    Ref<NetObject> self = MainPlayer();
    ui.m_fightPowerScrollView->node->GetOrAdd<PowerDigits>()->Show(
        ui.m_fightPowerScrollView, self->Get(prop::FightPower), true);
    ruleCfg_ = FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("ArenaMainPanel")));
    // The fights left are the rule's number minus those done: 10 and 3 would show 7.
    if (ruleCfg_)
      SetText(ui.m_surplus_count_text, ruleCfg_->Int("CompletedCount") - RuleUtils::GetEventFinishCount(ruleCfg_->ID));
    SetPhoto(ui.m_prof_photo, Format("icon_role_{0}", {self->Get(prop::Sex) == 0 ? 1 : 2}));
    if (fighterList_.empty()) ShowFrom(0);
    Send(SeeRivals());
  }
  void Register() override {
    Listen<ArenaRivals>({this, &ArenaMainPanel::OnFighters});
    Listen<ArenaAward>({this, &ArenaMainPanel::OnAward});
  }

  // ---- opponents

  void OnFighters(const ArenaRivals& told) {
    fighterList_ = told.rivals;
    ShowFrom(0);
  }
  void ShowFrom(size_t first) {
    const bool hasMore = fighterList_.size() > shownAtOnce;
    // A list that fits into the slots starts at 0, whatever was asked for. With five opponents the
    // first page shows indexes 0 to 2 and the second 2 to 4; with four, the second page shows 2
    // and 3 and hides the third slot.
    first_ = hasMore ? first : 0;
    SetActive(ui.m_left, hasMore && first_ > 0);
    SetActive(ui.m_right, hasMore && first_ == 0);
    for (size_t place = 0; place < shownAtOnce; ++place) {
      const ArenaRivals::Rival* fighter = FighterAt(int(place));
      SetActive(Places()[place], fighter);
      if (fighter) ShowFighter(Places()[place], *fighter);
    }
  }
  const ArenaRivals::Rival* FighterAt(int place) const {
    const size_t index = first_ + size_t(place);
    return index < fighterList_.size() ? &fighterList_[index] : nullptr;
  }
  void ShowFighter(const Ref<Node>& place, const ArenaRivals::Rival& fighter) {
    SetText({place, "rank_text"}, fighter.place);
    SetText({place, "name"}, PlainText(fighter.name));
    SetText({place, "fight_num/num"}, fighter.fightPower);
    if (Ref<UIModel> figure = GetComponentInChildren<UIModel>(place, "fight_button/RawImage"))
      figure->ChangeNetObjModel(FigureOf({fighter.style, std::clamp(fighter.sex, 0, 1), fighter.body, fighter.head,
                                    fighter.weapon, fighter.wing}),
          true);
  }
  // The opponent of a button, which is in the opponent's slot or in a node named after the opponent's place.
  const ArenaRivals::Rival* FighterOf(const Ref<Node>& button) const {
    // Places() builds a new list at each call, so one copy is kept: the iterators compared below
    // must come from the same list.
    const auto places = Places();
    const auto place = std::ranges::find_if(places, [&](auto& each) { return button->IsBelow(each.get()); });
    // The slot number becomes a list index through first_: on the second page, slot 1 is index 3.
    if (place != places.end()) return FighterAt(int(place - places.begin()));
    // A button outside the slots is matched by the place its node is named after, whichever page
    // is shown.
    const auto fighter = std::ranges::find(fighterList_, KeyOf(button), &ArenaRivals::Rival::place);
    return fighter == fighterList_.end() ? nullptr : &*fighter;
  }
  void OnBeginFight(int, Ref<Node> button) {
    const ArenaRivals::Rival* fighter = FighterOf(button);
    if (fighter && ruleCfg_)
      Send(JoinEvent{.event = ruleCfg_->ID, .company = JoinEvent::Alone, .place = fighter->place});
  }
  void OnSeeRoleInfo(int, Ref<Node> button) {
    const ArenaRivals::Rival* fighter = FighterOf(button);
    // Computer opponents and nameless entries have no player to look up, so the click is ignored.
    if (fighter && fighter->isComputer < 1 && !fighter->name.empty()) Send(SeePlayer{fighter->name});
  }

  // ---- the player's own place

  Things award_;  // for the player's place
  void OnRewardClick(int, Ref<Node> icon) {
    const auto place = size_t(KeyOf(icon, "reward_"));
    if (place < award_.size()) TipsUtil::OnlyShowTipsByID(award_[place].thing);
  }
  void OnAward(const ArenaAward& told) {
    myRank_ = told.place;
    SetText(ui.m_self_rank_text, myRank_);
    SetText(ui.m_award_time_text, told.time);
    // Place 20 still greys the button and 21 is the first that can refresh. The click handler in
    // Init tests the same limit, so the two must change together.
    SetGrey(ui.m_refresh_btn, myRank_ <= canNotRefreshRank);
    award_.clear();
    for (auto& [thing, count] : told.prizes) award_.emplace_back(ParseInt(thing), ParseInt(count));
    ShowAmounts(ui.m_reward, "reward_{0}", award_, 1);
  }
};
REGISTER(ArenaMainPanel);
