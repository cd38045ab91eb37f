// Who leads in the first days of a server: what the places of a ranking give, where the player stands, and all who are
// listed.
#include "behaviour/links/hyperlink_manager.h"
#include "figures/show_models.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_page.h"
#include "services/activities/activity_ranking.h"
#include "tables/activity_deals.h"
#include "tables/hyperlinks.h"
#include "tables/roles.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

ENUM(OpenServerActivityType, FightRank = 21011, LevelRank, RechargeRank, RidingRank, GemRank, Faction, PetRank = 21020,
    WingRank, SkillRank);

// What counts: a property of the player, what a place of it takes, and what helps.
static constexpr struct Contest {
  OpenServerActivityType type;
  const char *property, *place, *ways;
} contests[] = {
    {OpenServerActivityType::FightRank, "FightPower", "activity_Carnival_10", "activity_Carnival_13"},
    {OpenServerActivityType::LevelRank, "Level", "activity_Carnival_01", "activity_Carnival_12"},
    {OpenServerActivityType::RechargeRank, "TotalRecharge", "activity_Carnival_08", "activity_Carnival_15"},
    {OpenServerActivityType::RidingRank, "", "activity_Carnival_07", "activity_Carnival_14"},
    {OpenServerActivityType::GemRank, "TotalJewelLevel", "activity_Carnival_09", "activity_Carnival_13"},
    {OpenServerActivityType::Faction, "", "", "activity_Carnival_13"},
    {OpenServerActivityType::PetRank, "TotalPetFightpower", "activity_Carnival_18", "activity_Carnival_13"},
    {OpenServerActivityType::WingRank, "TotalWingFightpower", "activity_Carnival_19", "activity_Carnival_13"},
    {OpenServerActivityType::SkillRank, "TotalSkillFightpower", "activity_Carnival_20", "activity_Carnival_13"},
};

struct OpenServerRankPanelManifest {
  WIDGET(LoopVerticalScrollView, rankScroll, ActivityRankCell);
  WIDGET(Text, title);
  WIDGET(Text, name);
  WIDGET(Text, progress);
};
class OpenServerRankPanel : public UIBase {
 public:
  void SetRankInfo(const std::vector<ActivityRankInfo>& ranking, OpenServerActivityType type) {
    using enum OpenServerActivityType;
    ranking_.Open(ranking);
    SetText(ui.title, GetLanguageText(Format("activity_lord_ring_{0}", {int(type) * 10})));
    SetText(ui.name, GetLanguageText("PanelTextTools_24"));
    const bool isPower = type == FightRank || type == PetRank || type == WingRank || type == SkillRank;
    SetText(ui.progress,
        GetLanguageText(isPower                        ? "common_rank_1"
                : type == GemRank || type == LevelRank ? "common_rank_2"
                                                       : "rank_reached"));
  }

 private:
  OpenServerRankPanelManifest ui;
  ListRows<ActivityRankInfo> ranking_;

  void Init() override {
    ReadManifest(ui);
    ranking_.Use(ui.rankScroll, {this, [](Ref<LoopViewPoolCell> cell, const ActivityRankInfo& row) {
      cell.As<ActivityRankCell>()->SetRankInfo(row);
    }});
  }
};
REGISTER(OpenServerRankPanel);

struct OpenSActCellManifest {
  WIDGET(Text, Condition);
  WIDGET(Rect, items);
};
class OpenSActCell : public CellOf<OpenSActCellManifest> {};
REGISTER(OpenSActCell);

struct OpenServerActivityUIPanelManifest {
  WIDGET(Text, myRankDes);
  WIDGET(Text, myRank);
  WIDGET(Text, progressDes);
  WIDGET(Text, progress);
  WIDGET(Text, ways);
  WIDGET(TriggerListener, desBtn);
  WIDGET(RenderRotation, m_render);
  WIDGET(Rect, effectPos);
  WIDGET(Rect, Buttons);
};

class OpenServerActivityUIPanel : public ActivityPage<activity_template_3Loader, OpenSActCell> {
  using enum OpenServerActivityType;
  HANDLER(ShowRank);
  HANDLER(BeginHref);
  OpenServerActivityUIPanelManifest ui;
  std::vector<ActivityRankInfo> rankInfos;
  std::vector<int> hrefEventList;

  OpenServerActivityType Type() const { return OpenServerActivityType(Activity()); }
  const Contest* Its() const {
    auto contest = std::ranges::find(contests, Type(), &Contest::type);
    return contest == std::end(contests) ? nullptr : contest;
  }
  bool HasPrizeModel() const {
    return Type() == RidingRank || Type() == PetRank || Type() == WingRank || Type() == SkillRank;
  }

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
    ExplainOnClick(ui.desBtn, "text_ui_openrank");
  }
  void OnStart() override {
    ActivityPage::OnStart();
    constexpr int opening = 8000084;
    PlayUIEffect(opening, ui.effectPos, SortTypeEnum::FRONT, true);
    rankInfos.clear();
    SetText(ui.progressDes, GetLanguageText(Format("activity_Carnival_{0}", {Activity()})));
    SetText(ui.ways, Its() ? GetLanguageText(Its()->ways) : "");
    SetText(ui.myRankDes, GetLanguageText(Type() == Faction ? "activity_Carnival_17" : "activity_Carnival_16"));
    SetText(ui.myRank, "");
    SetText(ui.progress, OwnProgress());
    ShowLinks();
    ShowPrizeModel();
    if (Activity() > 0) Send(AskWhoLeads{Activity()});
  }
  void Register() override {
    ActivityPage::Register();
    for (const Contest& contest : contests)
      if (*contest.property)
        Listen(MainPlayer(), contest.property, {this, [this] { SetText(ui.progress, OwnProgress()); }});
    Listen<LeadingPlayers>({this, &OpenServerActivityUIPanel::OnRanking});
    Listen<LeadingGuilds>({this, &OpenServerActivityUIPanel::OnGuilds});
    Listen<LeaderLook>({this, &OpenServerActivityUIPanel::OnFirst});
  }

  // It counts until the end of its own day of the server.
  void ShowTime() override {
    const NewActivityManage& server = *NewActivityManage::Instance();
    const bool isOver = !Menu() || Shown().empty() || Menu()->GoingDay < server.serverOpenDay;
    if (isOver) {
      StopTime(TimeText());
      return SetText(TimeText(), GetLanguageText("system_91000062"));
    }
    ShowTimeLeft(TimeText(), server.openServerTime.Date() + TimeSpan::FromDays(Menu()->GoingDay), ActivityTime);
  }
  std::string OwnProgress() const {
    if (Type() == RidingRank) {
      Ref<NetObject> mount = NetObjectManager::GetNetObject(VIEW_ID_MOUNT_BOX, 1);
      return mount
          ? Format("Lv.{0} {1}", {mount->Get(prop::Level), GetLanguageText(Format("name_{0}", {mount->ConfigID()}))})
          : GetLanguageText("activity_Carnival_11");
    }
    if (Type() == Faction)
      return MainPlayer()->Get(prop::GuildName).empty() ? GetLanguageText("activity_Carnival_02") : "";
    if (!Its()) return "";
    const Variant value = MainPlayer()->GetProp(Its()->property);
    return std::to_string(value.type() == VariantType::DOUBLE ? int64_t(value.GetDouble()) : value.GetInt64());
  }

  void ShowRow(OpenSActCell& cell, const INewActvity&, const RankActivityCfg& row) override {
    const int first = row.RangeLeft(), last = row.RangeRight();
    const std::string places = first == last ? std::to_string(first) : Format("{0}-{1}", {first, last});
    std::string text;
    if (Type() == Faction) text = GetLanguageText(Format("activity_Carnival_0{0}", {std::min(first, 4) + 2}));
    else if (Its()) text = GameItemUtil::GetLanguageThenFormat(Its()->place, {places, row.Condition, "1"});
    SetText(cell.ui.Condition, text);
    ShowItems(cell.ui.items, ForPlayer(row.itemInfoList));
  }

  // ---- ways to do better; the first one that nobody knows ends them

  void ShowLinks() {
    std::vector<Row<HyperlinkEventCfg>> links;
    if (Menu())
      for (std::string_view id : SplitList(Menu()->hreflink, ',')) {
        auto link = FindLink(ParseInt(id));
        if (!link) break;
        links.push_back(link);
      }
    const auto buttons = ShowChildren(ui.Buttons->node, int(links.size()));
    hrefEventList.clear();
    for (size_t i = 0; i < links.size(); ++i) {
      hrefEventList.push_back(links[i]->ID);
      SetPhoto({buttons[i], "Icon"}, links[i]->PhotoIcon);
      SetCaption(buttons[i], GetLanguageText(links[i]->AvenueDescribe));
    }
  }
  void BeginHref(int, Ref<Node> button) {
    const int link = hrefEventList.at(size_t(button->SiblingIndex()));
    ClosePanel("OpenActivitySeleceUIPanel");
    Close();
    HyperlinkManager::BeginHyperlink(link);
  }

  // ---- what there is to win, or who leads

  void ShowPrizeModel() {
    const int prize = Menu() ? Menu()->iConfig : 0;
    SetActive(ui.m_render, HasPrizeModel() && prize > 0);
    if (!HasPrizeModel() || prize == 0) return;
    if (Type() == WingRank) return ShowWing(ui.m_render, prize, uiName);
    if (Type() == SkillRank) return ShowEffect(ui.m_render, prize, uiName);
    ShowNpc(ui.m_render, prize, uiName, Vec3(0));
  }
  void OnFirst(const LeaderLook& look) {
    if (HasPrizeModel()) return;
    auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfigByFaction(look.style, look.sex);
    Ref<NetObject> figure = NetObjectManager::CreateClientObject(0);
    figure->Set(prop::RoleKey, role ? role->ID : look.sex + 1);
    const std::pair<const char*, int> properties[] = {{"Sex", look.sex}, {"Faction", look.style},
        {"Weapon", look.weapon}, {"Wing", look.wing}, {"Body", look.body}, {"Head", look.head}};
    for (auto [property, value] : properties) figure->SetPropInt(property, value);
    SetActive(ui.m_render, true);
    ShowFigure(ui.m_render, figure, uiName);
  }

  // ---- who is listed

  void ShowOwnRank(int rank) {
    SetText(ui.myRank, rank >= 1 ? std::to_string(rank) : GetLanguageText("RankMainPanel_6"));
  }
  void OnRanking(const LeadingPlayers& leading) {
    ActivityRanking ranking(leading);
    if (ranking.activity != Activity()) return;
    ShowOwnRank(ranking.PlaceOf(MainPlayer()->Get(prop::Name)));
    rankInfos = std::move(ranking.places);
    constexpr int grade = 1000;  // of a mount, which counts before its level
    if (Type() == RidingRank)
      for (ActivityRankInfo& place : rankInfos)
        if (const int reached = ParseInt(place.Progress); reached >= grade)
          place.Progress = GameItemUtil::GetLanguageThenFormat("mount_reached", {reached / grade, reached % grade});
  }
  void OnGuilds(const LeadingGuilds& leading) {
    if (leading.activity != Activity()) return;
    ActivityRanking guilds;
    for (const LeadingGuild& guild : leading.guilds)
      if (!guild.name.empty())
        guilds.places.push_back({guild.place, guild.name,
            GetLanguageText(Format("LeagueGrade_{0}", {guild.grade})) + std::to_string(guild.funds)});
    const std::string own = MainPlayer()->Get(prop::GuildName);
    ShowOwnRank(own.empty() ? 0 : guilds.PlaceOf(own));
    rankInfos = std::move(guilds.places);
    for (const ActivityRankInfo& guild : rankInfos)
      if (!own.empty() && guild.PlayerName == own) SetText(ui.progress, guild.Progress);
  }
  void ShowRank(int, Ref<Node>) {
    if (auto list = OpenPanel("OpenServerRankPanel").As<OpenServerRankPanel>()) list->SetRankInfo(rankInfos, Type());
  }
};
REGISTER(OpenServerActivityUIPanel);
