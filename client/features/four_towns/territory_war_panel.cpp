/*
 * Contains the window that leads to the town war and the one that shows its final ranking. The
 * first fills in what the tables know, then asks for the owners and the guilds; their answers
 * replace owners_ and guilds_ and redraw those parts. Its entrance follows the player's record of
 * daily events. The three prize lists share one function for drawing cells and one for taps, and
 * both tell buffs from items. The second window takes the ranking from its opening data or
 * requests it, and both ways end in Read.
 */
#include "net/server_time_manager.h"
#include "records/daily.h"
#include "records/events.h"
#include "records/four_towns.h"
#include "records/scenes.h"
#include "services/guild.h"
#include "tables/daily_activities.h"
#include "tables/event_shows.h"
#include "tables/mail.h"
#include "tables/rules.h"
#include "tables/territory.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/play_effect_by_color.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct TerritoryWarPanelRewardCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, bg);
  WIDGET(Text, value);
  WIDGET(Rect, effect);
};
class TerritoryWarPanelRewardCell : public CellOf<TerritoryWarPanelRewardCellManifest> {};
REGISTER(TerritoryWarPanelRewardCell);

struct TerritoryWarPanelManifest {
  WIDGET(Text, startTime);
  WIDGET(Text, assessTime);  // the end of the qualification for guilds
  WIDGET(Rect, fourcity);    // the towns, with their owners
  WIDGET(Rect, guildList);
  WIDGET(LoopHorizontalScrollView, rewardLHSV, TerritoryWarPanelRewardCell);  // rewards for the whole war
  WIDGET(Rect, cityInfo);  // details of the tapped town
  WIDGET(Rect, infoBgTrans);
  WIDGET(Text, cityName);
  WIDGET(Text, cityIntro);
  WIDGET(LoopHorizontalScrollView, cityrewardLHSV, TerritoryWarPanelRewardCell);
  WIDGET(LoopHorizontalScrollView, exclusiverewardLHSV, TerritoryWarPanelRewardCell);
  WIDGET(Rect, bufferTips);  // the buffs of the town's owners
  WIDGET(TriggerListener, enterBtn);
  WIDGET(TriggerListener, helpBtn);
  WIDGET(Rect, ingTrans);  // shown during the war
};

// The war over the four towns: their owners, the participating guilds, the rewards, and the way there.
class TerritoryWarPanel : public UIBase {
  HANDLER(OnCityIconClick);
  HANDLER(OnRewardItemClick);
  HANDLER(OnCityInfoCloseClick);

  static constexpr int towns = 4, townWar = 21;  // townWar is an activity type
  TerritoryWarPanelManifest ui;
  Ref<RuleCfg> event_;
  // Has one entry per town, at the town's number minus 1. An empty name means no owner.
  std::vector<std::string> owners_ = std::vector<std::string>(towns);
  std::vector<WarGuilds::Entry> guilds_;
  ListRows<int> prizes_, cityPrizes_, exclusivePrizes_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.enterBtn, {this, [this] { OnEnterBtnClick(); }});
    SetBtnClick(ui.helpBtn, {this, [this] { Explain(GetLanguageText("Territory_rule")); }});
    prizes_.Use(ui.rewardLHSV, {this, &TerritoryWarPanel::ShowPrize});
    cityPrizes_.Use(ui.cityrewardLHSV, {this, &TerritoryWarPanel::ShowPrize});
    exclusivePrizes_.Use(ui.exclusiverewardLHSV, {this, &TerritoryWarPanel::ShowPrize});
    // May be null if the rule isn't found. ShowTime and OnEnterBtnClick check for that.
    event_ = FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("TerritoryWarPanel")));
  }
  void OnStart() override {
    ShowEntrance(0);
    prizes_.Open(ConfigManager::Get<TerritoryCityCfgLoader>()->ShowOutPrizeList());
    ShowTime();
    Send(SeeTownHolders());
    Send(SeeWarGuilds());
  }
  void Register() override {
    Listen<DailyEvents>(MainPlayer(),
        NetObject::RecordCallback{
            this, [this](Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int row, int, const Variant&) {
      // A negative row isn't a single row, so the search begins at the top. Otherwise the changed
      // row must be a town war, and the search that starts there ends there at once: a change in
      // war row 2 shows row 2, and a change in some other activity is ignored.
      if (row < 0 || IsWar(row)) ShowEntrance(std::max(row, 0));
    }});
    Listen<TownHolders>({this, [this](const TownHolders& told) {
      // The owners are cleared first, so a town that the answer leaves out becomes free.
      owners_.assign(towns, "");
      // Towns count from 1, so the guild of town 3 goes to index 2. The bounds check drops numbers
      // that would fall outside the vector.
      for (auto& [town, guild] : told.holders)
        if (town >= 1 && town <= towns) owners_[size_t(town - 1)] = guild;
      ShowTowns();
    }});
    Listen<WarGuilds>({this, [this](const WarGuilds& told) {
      guilds_ = told.guilds;
      ShowGuilds();
    }});
  }

  std::string NameOf(int town) const { return GetLanguageText("Territory_CityName_" + std::to_string(town)); }

  // ---- times

  static bool IsWar(int row) {
    auto activity = FindDailyEvent(DailyEvents::Of(MainPlayer())[row].event);
    return activity && activity->Type == townWar;
  }
  // Shows the entrance as the first town war in the record says, searching from row `from` on.
  void ShowEntrance(int from) {
    for (int row = from; row < DailyEvents::Of(MainPlayer()).Count(); ++row) {
      if (!IsWar(row)) continue;
      const DailyEvents its = DailyEvents::Of(MainPlayer())[row];
      // The way in is open while the war is still to do, and also after taking part if it goes on
      // and the table allows continuing. The table row can be used without a check because IsWar
      // has just found it.
      const bool isOn = its.flag == ToDo ||
          (its.flag == DoneForToday && its.goesOn == 1 && FindDailyEvent(its.event)->IsContinue > 0);
      SetGrey(ui.enterBtn, !isOn);
      SetActive(ui.ingTrans, isOn);
      return;
    }
  }
  // Shows the first weekly time of the rule, as a day in this week or the next one. Without such a
  // time both texts stay as they are.
  void ShowTime() {
    if (!event_ || event_->Times().WeekTimes.empty()) return;
    const auto& war = event_->Times().WeekTimes.front();
    const DateTime now = ServerTimeManager::GetCurrDateTime();
    // The week counts from Sunday as 0 but is meant to end with it, hence the 7. On Wednesday (3),
    // a war on Sunday (7) is still this week; on Sunday, one on Saturday (6) belongs to the next.
    auto day = [](int week) { return week == 0 ? 7 : week; };
    const bool isToday = war.Week == now.DayOfWeek();
    // On the day itself the finishing time decides, so a war in progress still counts as this
    // week's, up to and including its last millisecond.
    const bool isThisWeek =
        isToday ? now.OfDay().milliseconds <= war.FinishTime.milliseconds : day(war.Week) > day(now.DayOfWeek());
    const std::string when = GetLanguageText(isThisWeek ? "GuildLeaguePanel_11" : "GuildLeaguePanel_12") +
        GetLanguageText("GuildLeaguePanel_csz_" + std::to_string(war.Week));
    const std::string qualify = ConfigManager::Get<TerritoryPublicCfgLoader>()->GetConfigValueByKey("QualifyTime");
    // The value is a text with at least two words, and the second one is put after the day. With a
    // single word the label isn't touched.
    if (const auto words = Split(qualify, ' '); words.size() > 1) SetText(ui.assessTime, when + std::string(words[1]));
    // From milliseconds since midnight: 72,300,000 gives 72,300 seconds, so 20 hours, 1205 % 60 =
    // 5 minutes and 0 seconds, shown as 20:05:00.
    const auto seconds = war.StartTime.milliseconds / 1000;
    SetText(ui.startTime, when + Format("{0:D2}:{1:D2}:{2:D2}", {seconds / 3600, seconds / 60 % 60, seconds % 60}));
  }

  // ---- owners of the towns

  void ShowTowns() {
    for (int town = 0; auto& card : ShowChildren(ui.fourcity->node, towns)) {
      // The increment makes `town` an index here and the town's number afterwards: index 0 is
      // read, then NameOf gets 1. These lines can't change places.
      const std::string& owner = owners_[size_t(town++)];
      SetText({card, "Name"}, NameOf(town));
      SetText({card, "occupy_gang/bang_name"}, owner.empty() ? GetLanguageText("NoPeople") : PlainText(owner));
    }
  }
  void ShowGuilds() {
    const Ref<Node> list = ui.guildList->node;
    // The number of lines doesn't shrink below what is there, so lines left from a longer list are
    // blanked: with 6 lines and 4 guilds the last two become empty. If no guild takes part, the
    // first line says so.
    for (size_t i = 0; auto& line : ShowChildren(list, std::max(list->ChildCount(), int(guilds_.size())))) {
      SetText(line, i < guilds_.size() ? PlainText(guilds_[i].name) : i == 0 ? GetLanguageText("NoPeople") : "");
      ++i;
    }
  }

  // ---- details of a town

  void OnCityIconClick(int, Ref<Node> icon) {
    // Cards count from 0, towns from 1. The text keys and the table need the town's number.
    const int town = PlaceInRow(ui.fourcity, icon) + 1;
    const Ref<Node> card = ui.fourcity->node->Child(town - 1);
    if (!card) return;
    SetActive(ui.cityInfo, true);
    SetActive(ui.bufferTips, false);
    // The box is set beside the tapped card, shifted by -235 along x. This works with local
    // positions, so it relies on both parents having matching coordinates.
    ui.infoBgTrans->node->SetLocalPosition(card->LocalPosition() + Vec3(-235, 0, 0));
    SetText(ui.cityName, NameOf(town));
    SetText(ui.cityIntro, GetLanguageText("Territory_CityIntroduction_" + std::to_string(town)));
    auto row = ConfigManager::Get<TerritoryCityCfgLoader>()->GetConfigByCityID(town);
    // Prizes appear only if their mail exists in the table. The lists are opened even when empty,
    // or those of the town tapped before would stay.
    const bool hasPrize = row && ConfigManager::Get<MailMainCfgLoader>()->GetPrizeCfgByID(row->PrizeMailID);
    cityPrizes_.Open(hasPrize ? row->commonList : std::vector<int>());
    std::vector<int> exclusive = hasPrize ? row->exclusiveList : std::vector<int>();
    // The buff of the owners joins the exclusive prizes unless it is listed already: {11, 12} with
    // buff 30 becomes {11, 12, 30}. A list that isn't empty implies that `row` was found, so it
    // can be read here.
    if (!exclusive.empty() && std::ranges::find(exclusive, row->BuffID) == exclusive.end())
      exclusive.push_back(row->BuffID);
    exclusivePrizes_.Open(exclusive);
  }
  void ShowPrize(Ref<LoopViewPoolCell> cell, const int& id) {
    constexpr int rare = 3;
    auto& its = cell.As<TerritoryWarPanelRewardCell>()->ui;
    const Ref<RuleCfg> buff = FindRule(id);
    // An ID with a rule is a buff, whose picture comes from the rule and whose colour is fixed;
    // other IDs are looked up as items.
    const ItemLook look =
        buff ? ItemLook{.thing = id, .photo = buff->GetProp("BufferIcon"), .color = rare} : FindLook(id);
    cell->node->name = std::to_string(id);
    FillSlot({its.icon, its.bg, cell->node->FindBelow("frame")}, look);
    SetActive(its.value, false);
    // The cells are reused, so the effect is set for each prize by its own colour.
    if (its.effect) TransformUtil::PlayEffectByColor(its.effect->node, look.color);
  }
  void OnRewardItemClick(int, Ref<Node> cell) {
    const int id = KeyOf(cell);
    // Items get the usual tips and end here. What follows is for buffs, which have their own box.
    if (!ConfigManager::Get<TerritoryCityCfgLoader>()->IsBufferPrize(id)) return TipsUtil::OnlyShowTipsByID(id);
    const Ref<Node> tips = ui.bufferTips->node;
    SetText({tips, "name"}, GetLanguageText(Format("buff_name_{0}", {id})));
    SetText({tips, "des"}, GetLanguageText(Format("buff_description_{0}", {id})));
    tips->SetActive(true);
    // First the box is put on the cell in world coordinates, then shifted in local ones. In the
    // other order, SetPosition would overwrite the shift.
    tips->SetPosition(cell->GetAbove<TerritoryWarPanelRewardCell>()->node->Position());
    tips->SetLocalPosition(tips->LocalPosition() + Vec3(506, 160, 0));
  }
  // Closes one layer per tap: the buff's box if it is open, and otherwise the details of the town.
  void OnCityInfoCloseClick() {
    const Ref<Node> tips = ui.bufferTips->node;
    SetActive(tips->IsActive() ? tips : ui.cityInfo->node, false);
  }

  void OnEnterBtnClick() {
    // A grey button can still be tapped, so the state that ShowEntrance has set is checked again
    // before joining.
    if (event_ && !IsGrey(ui.enterBtn)) Send(JoinEvent{.event = event_->ID});
  }
};
REGISTER(TerritoryWarPanel);

struct TerritoryWarSettlementPanelCellManifest {
  WIDGET(Rect, rank);  // "1", "2" and "3" are medals; "rank" is the number of other places
  WIDGET(Text, name);
  WIDGET(Text, kill);
  WIDGET(Text, dead);
  WIDGET(Text, tower);
};
class TerritoryWarSettlementPanelCell : public CellOf<TerritoryWarSettlementPanelCellManifest> {};
REGISTER(TerritoryWarSettlementPanelCell);

struct TerritoryWarSettlementPanelManifest {
  WIDGET(LoopVerticalScrollView, m_LVSV, TerritoryWarSettlementPanelCell);
  WIDGET(TriggerListener, m_exit);
};
// The result of the war for all players. If it is opened without the ranking, it asks the server for it.
class TerritoryWarSettlementPanel : public UIBase {
  struct TerritoryWarRankInfo {
    int place, killNum, deadNum;
    std::string playerName;
    int towerNum;
  };
  TerritoryWarSettlementPanelManifest ui;
  ListRows<TerritoryWarRankInfo> ranks_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [] { Send(LeaveInstance{}); }});
    ranks_.Use(ui.m_LVSV, {this, &TerritoryWarSettlementPanel::ShowRank});
  }
  void OnStart() override {
    // Results without fighters count as not given, so the server is asked then too.
    if (auto given = Heard<WarResults>(Data()); given && !given->fighters.empty()) Read(*given);
    else Send(SeeWarResults());
  }
  // The answer to SeeWarResults arrives here and takes the same way as results given at the
  // opening. A later answer replaces the whole list.
  void Register() override { Listen<WarResults>({this, &TerritoryWarSettlementPanel::Read}); }
  void Read(const WarResults& told) {
    std::vector<TerritoryWarRankInfo> all;
    // The place comes from the order in the message: the size before adding is 0 for the first
    // fighter, who gets place 1. Nothing is sorted here.
    for (const WarResults::Entry& each : told.fighters)
      all.push_back({int(all.size()) + 1, each.kills, each.deaths, each.name, each.strongholds});
    ranks_.Open(all);
  }
  void ShowRank(Ref<LoopViewPoolCell> cell, const TerritoryWarRankInfo& info) {
    auto& row = cell.As<TerritoryWarSettlementPanelCell>()->ui;
    const Ref<Node> rank = row.rank->node;
    // The other medals are switched off as well, because a reused cell may have shown another
    // place: going from place 1 to place 5 must hide medal "1".
    for (int medal = 1; medal <= 3; ++medal) SetActive({rank, std::to_string(medal)}, medal == info.place);
    // Places 1 to 3 get an empty number, since the medal stands for it; place 4 is the first
    // written out.
    SetText({rank, "rank"}, info.place > 3 ? std::to_string(info.place) : "");
    SetText(row.name, PlainText(info.playerName));
    SetText(row.kill, info.killNum);
    SetText(row.dead, info.deadNum);
    SetText(row.tower, info.towerNum);
  }
};
REGISTER(TerritoryWarSettlementPanel);
