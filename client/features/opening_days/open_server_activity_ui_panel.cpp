// A ranking of the first days of a server: the rewards for its places, the player's place, and a list of all players in
// it.
#include "behaviour/links/hyperlink_manager.h"
#include "effects/effect_manager.h"
#include "figures/other_player.h"
#include "figures/render_rotation.h"
#include "figures/render_texture_manager.h"
#include "figures/ui_model.h"
#include "net/network_manager.h"
#include "properties/opening_days.h"
#include "records/activities.h"
#include "services/activities/activity_rank_cell.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_deals.h"
#include "tables/companions.h"
#include "tables/effects.h"
#include "tables/hyperlinks.h"
#include "tables/mounts.h"
#include "ui/dialogs/text_panels.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/motion/simple_tween.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

// These numbers leave the program: InitData passes them to GetServerActInfo and sends them in
// AskWhoLeads, and they are part of text keys. Names without a number count on from the one
// before, so LevelRank is 21012, Faction 21016 and WingRank 21021. A name inserted in the middle
// would shift those after it.
ENUM(OpenServerActivityType, FightRank = 21011, LevelRank, RechargeRank, RidingRank, GemRank, Faction, PetRank = 21020,
    WingRank, SkillRank);
using Ranking = std::shared_ptr<std::vector<ActivityRankInfo>>;

struct OpenServerRankPanelManifest {
  WIDGET(LoopVerticalScrollView, rankScroll, ActivityRankCell);
  WIDGET(Text, title);
  WIDGET(Text, name);
  WIDGET(Text, progress);
};
// The full list of one ranking. It holds the same vector as the panel that opened it, so a later
// answer from the server changes the data under its cells.
class OpenServerRankPanel : public UIBase {
 public:
  // `ranking` must not be null. It is stored before Resume, because OnRankShow reads `ranking_` to
  // fill the cells. The key of the title uses ten times the type, such as
  // activity_lord_ring_210110 for FightRank.
  void SetRankInfo(const Ranking& ranking, OpenServerActivityType type) {
    using enum OpenServerActivityType;
    ranking_ = ranking;
    SetText(ui.title, GetLanguageText(Format("activity_lord_ring_{0}", {int(type) * 10})));
    ui.rankScroll->Resume(int(ranking->size()));
    switch (type) {
      case GemRank: SetText(ui.progress, GetLanguageText("common_rank_2")); break;
      case FightRank:
      case RidingRank:
      case PetRank:
      case WingRank:
      case SkillRank: SetText(ui.progress, GetLanguageText("common_rank_1")); break;
      default: SetText(ui.progress, progress_); break;
    }
    SetText(ui.name, GetLanguageText("PanelTextTools_24"));
  }

 private:
  HANDLER(ClosePanel);
  void ClosePanel() { Close(); }
  OpenServerRankPanelManifest ui;
  Ranking ranking_;
  std::string progress_;  // the sheet's own caption

  void Init() override {
    ReadManifest(ui);
    // Read here, before SetRankInfo can write to the same widget. The default case there needs
    // this caption again after another ranking has replaced it.
    progress_ = ui.progress->Caption();
    ui.rankScroll->SetHandler({this, &OpenServerRankPanel::OnRankShow});
  }
  void OnStart() override { ui.rankScroll->ClearCells(); }
  void OnRankShow(Ref<LoopViewPoolCell> cell, int index) {
    // The size is checked again for each cell, because the shared vector may have been refilled
    // with fewer entries since Resume. The check stands first, so an index past the end never
    // reads a name.
    const bool isListed = index < int(ranking_->size()) && !(*ranking_)[size_t(index)].PlayerName.empty();
    SetActive(cell, isListed);
    if (isListed) cell.As<ActivityRankCell>()->SetRankInfo((*ranking_)[size_t(index)]);
  }
};
REGISTER(OpenServerRankPanel);

// An item that a place in the ranking gives.
class OpenSActItemCell : public Component {
 public:
  FIELD(Ref<SImage>, Icon);
  FIELD(Ref<SImage>, Frame);
  FIELD(Ref<SImage>, Bg);
  FIELD(Ref<Text>, Count);
  FIELD(Ref<Node>, StarTrans);
  FIELD(Refs<Node>, Stars);  // if empty, all children of StarTrans
  FIELD(Ref<Text>, rankText);

  void Init(const ItemInfo& reward) {
    const ItemLook look = FindLook(reward.configid);
    ItemID_ = reward.configid;
    FillSlot({Icon, Bg, Frame, Count}, look, reward.number);
    SetRankNum(rankText, look.rank);
    SetActive(StarTrans, look.star > 0);
    // With three stars and five nodes, nodes 0 to 2 are shown and 3 and 4 hidden. With neither
    // Stars nor StarTrans the list is empty and the loop does nothing.
    const Refs<Node> stars = Stars.empty() && StarTrans ? StarTrans->Children() : Stars;
    for (size_t i = 0; i < stars.size(); ++i) SetActive(stars[i], int(i) < look.star);
  }

 private:
  HANDLER(ShowTips);
  void ShowTips() { TipsUtil::OnlyShowTipsByID(ItemID_); }
  int ItemID_ = 0;
};
REGISTER(OpenSActItemCell);

struct OpenSActCellManifest {
  WIDGET(Text, Condition);
};
class OpenSActCell : public CellOf<OpenSActCellManifest> {
 public:
  FIELD(Refs<OpenSActItemCell>, items);

  void Initdata(const std::vector<ItemInfo>& rewards, const std::string& condition) {
    SetText(ui.Condition, condition);
    AddMissing(items, rewards.size());
    // Runs over the items, not the rewards, because a row shown earlier in this cell may have
    // needed more of them. With four items and two rewards, items 0 and 1 are filled, and 2 and 3
    // are hidden.
    for (size_t i = 0; i < items.size(); ++i) {
      SetActive(items[i], i < rewards.size());
      if (i < rewards.size()) items[i]->Init(rewards[i]);
    }
  }
};
REGISTER(OpenSActCell);

struct OpenServerActivityUIPanelManifest {
  WIDGET(LoopVerticalScrollView, rewardsScroll, OpenSActCell);
  WIDGET(Text, myRankDes);
  WIDGET(Text, myRank);
  WIDGET(Text, progressDes);
  WIDGET(Text, progress);
  WIDGET(Text, ways);
  WIDGET(Text, remainTime);
  WIDGET(TriggerListener, desBtn);
  WIDGET(UIModel, m_uiModel);
  WIDGET(RenderRotation, m_render);
  WIDGET(Rect, effectPos);
};

// Shows one ranking at a time. InitData selects it, draws what the client already knows, such as
// the remaining time, the rewards and the player's own value, and asks the server who leads. The
// answers come as messages: OnRanking or OnGuilds fills the list and finds the player's place, and
// OnFirst shows the leader's figure.
class OpenServerActivityUIPanel : public UIBase {
  using enum OpenServerActivityType;
  HANDLER(ShowRank);
  HANDLER(BeginHref);
  OPERATION(InitData);
  FIELD(Refs<Node>, Buttons);  // ways to get a better place

  OpenServerActivityUIPanelManifest ui;
  // Starts as 0, which is none of the enumerators, so the first call of InitData isn't taken for a
  // repeated choice.
  OpenServerActivityType curSelectType_{};
  Ref<activity_template_3Loader> loader_;
  // Created once and then refilled in place, so it is never null and an open OpenServerRankPanel
  // reads the current entries.
  Ranking rankInfos_ = std::make_shared<std::vector<ActivityRankInfo>>();
  bool showsReward_ = false;  // shows a reward instead of the leader

  void Init() override {
    ReadManifest(ui);
    ui.rewardsScroll->SetHandler({this, &OpenServerActivityUIPanel::OnRewardItemShow});
    ui.m_uiModel->onFinish.Add({this, &OpenServerActivityUIPanel::PlaceModel});
    ExplainOnClick(ui.desBtn, "text_ui_openrank");
  }
  void OnStart() override {
    constexpr int opening = 8000084;
    PlayUIEffect(opening, ui.effectPos, SortTypeEnum::FRONT, true);
  }
  void Register() override {
    Listen<LeadingPlayers>({this, &OpenServerActivityUIPanel::OnRanking});
    Listen<LeadingGuilds>({this, &OpenServerActivityUIPanel::OnGuilds});
    Listen<LeaderLook>({this, &OpenServerActivityUIPanel::OnFirst});
  }

  // Selecting the ranking that is already shown does nothing and sends no request. The type is
  // stored before the request goes out, because OnRanking and OnGuilds drop answers for other
  // types. `loader_` and `curSelectType_` must both be set before the drawing methods, which read
  // them.
  void InitData(OpenServerActivityType type) {
    if (type == curSelectType_) return;
    const Ref<INewActivityXmlLoader> menu = ConfigManager::Get<PloyMenuLoader>()->GetServerActInfo(int(type));
    curSelectType_ = type;
    loader_ = menu.As<activity_template_3Loader>();
    if (!loader_) return;
    ShowTime();
    ui.rewardsScroll->Resume(int(loader_->GetDatas().size()));
    SetUI();
    Send(AskWhoLeads{int(type)});
    SetButton();
    ModelShowDeal(menu->iConfig);
  }
  // Shows the time until the end of this ranking's day.
  void ShowTime() {
    const NewActivityManage& server = *NewActivityManage::Instance();
    // The end is a midnight, since Date() drops the hour of the opening. If the server opened on
    // the 1st at 10:00 and GoingDay is 3, the ranking ends at 0:00 on the 4th.
    if (loader_->GoingDay >= server.serverOpenDay)
      return ShowTimeLeft(
          ui.remainTime, server.openServerTime.Date() + TimeSpan::FromDays(loader_->GoingDay), ActivityTime);
    // The ranking selected before may have left a countdown on this widget, which would write over
    // the text set next.
    StopTime(ui.remainTime);
    SetText(ui.remainTime, GetLanguageText("system_91000062"));
  }

  // ---- texts

  void SetUI() {
    // The player's values are read once, on selection. No handler here follows these properties,
    // so a later increase shows only after another ranking and then this one have been selected.
    const Ref<NetObject> player = MainPlayer();
    const auto show = [&](const Variant& progress, const char* ways) {
      SetText(ui.progress, progress);
      SetText(ui.ways, GetLanguageText(ways));
    };
    SetText(ui.progressDes, GetLanguageText(Format("activity_Carnival_{0}", {int(curSelectType_)})));
    switch (curSelectType_) {
      case FightRank: show(player->Get(prop::FightPower), "activity_Carnival_13"); break;
      case LevelRank: show(player->Get(prop::Level), "activity_Carnival_12"); break;
      case RechargeRank: show(int(player->Get(prop::TotalRecharge)), "activity_Carnival_15"); break;
      case RidingRank: show(OwnMount(), "activity_Carnival_14"); break;
      case GemRank: show(player->Get(prop::TotalJewelLevel), "activity_Carnival_13"); break;
      case Faction:  // the guild's own value arrives with the ranking
        // For a member of a guild the value stays empty until OnGuilds finds the guild in the
        // answer. A player without a guild gets a text in its place.
        show(player->Get(prop::GuildName).empty() ? GetLanguageText("activity_Carnival_02") : "",
            "activity_Carnival_13");
        break;
      case PetRank: show(player->Get(prop::TotalPetFightpower), "activity_Carnival_13"); break;
      case WingRank: show(player->Get(prop::TotalWingFightpower), "activity_Carnival_13"); break;
      case SkillRank: show(player->Get(prop::TotalSkillFightpower), "activity_Carnival_13"); break;
    }
    SetText(ui.myRankDes, GetLanguageText(curSelectType_ == Faction ? "activity_Carnival_17" : "activity_Carnival_16"));
  }
  // Gives the level and the name, such as "Lv.12" and the text name_ with the mount's config
  // number. A player without a mount gets a text that needs no values.
  std::string OwnMount() const {
    const Ref<NetObject> mount = NetObjectManager::GetNetObject(VIEW_ID_MOUNT_BOX, 1);
    return mount
        ? Format("Lv.{0} {1}", {mount->Get(prop::Level), GetLanguageText(Format("name_{0}", {mount->ConfigID()}))})
        : GetLanguageText("activity_Carnival_11");
  }

  // Writes the places that a row of rewards is for. A single place appears as "1", a range as
  // "4-10". The guild ranking has a whole text per row instead, chosen by the first place: 1 gives
  // activity_Carnival_03, 2 gives activity_Carnival_04. A type without a key gives an empty text.
  std::string ConditionOf(const RankActivityCfg& row) const {
    static const std::map<OpenServerActivityType, const char*> keys{{FightRank, "activity_Carnival_10"},
        {LevelRank, "activity_Carnival_01"}, {RechargeRank, "activity_Carnival_08"},
        {RidingRank, "activity_Carnival_07"}, {GemRank, "activity_Carnival_09"}, {PetRank, "activity_Carnival_18"},
        {WingRank, "activity_Carnival_19"}, {SkillRank, "activity_Carnival_20"}};
    const int first = row.RangeLeft(), last = row.RangeRight();
    if (curSelectType_ == Faction) return GetLanguageText(Format("activity_Carnival_0{0}", {first + 2}));
    const auto key = keys.find(curSelectType_);
    return key == keys.end()
        ? ""
        : GameItemUtil::GetLanguageThenFormat(key->second,
              {first == last ? std::to_string(first) : Format("{0}-{1}", {first, last}), row.Condition, "1"});
  }
  void OnRewardItemShow(Ref<LoopViewPoolCell> cell, int index) {
    const auto& rows = loader_->GetDatas();
    // Cells are reused, so one that was hidden for an index past the last row must be shown again
    // for a valid one.
    SetActive(cell, index < int(rows.size()));
    if (index >= int(rows.size())) return;
    cell.As<OpenSActCell>()->Initdata(ForPlayer(rows[size_t(index)].itemInfoList), ConditionOf(rows[size_t(index)]));
  }

  // ---- ways to get a better place; an unknown link ends the list

  void SetButton() {
    const auto links = SplitList(loader_->hreflink, ',');
    size_t shown = 0;
    // `shown` counts the links used so far, and setting it to links.size() stops the search for
    // the buttons that follow. With the links "3,99,5" and no link 99, the first button gets 3 and
    // the others are hidden, although 5 may exist. Links beyond the number of buttons are left
    // out.
    for (const Ref<Node>& button : Buttons) {
      const auto link = shown < links.size() ? FindLink(ParseInt(links[shown])) : nullptr;
      shown = link ? shown + 1 : links.size();
      SetActive(button, bool(link));
      if (!link) continue;
      // The name carries the ID to BeginHref, which reads it back with KeyOf.
      button->name = std::to_string(link->ID);
      const Ref<Node> icon = button->FindChild("Icon");
      SetPhoto(icon ? icon : button, link->PhotoIcon);
      SetText({button, "des"}, GetLanguageText(link->AvenueDescribe));
    }
  }
  void BeginHref(int, Ref<Node> button) { HyperlinkManager::BeginHyperlink(KeyOf(button)); }

  // ---- the main reward, or the leader

  void ModelShowDeal(int prize) {
    // Both views are hidden first, because the ranking before may have used the other one.
    // `showsReward_` is set for the types with a model of their own, and the default case clears
    // it to leave the view to OnFirst. If no wing effect is found it stays set, so the leader
    // doesn't appear there either.
    SetActive(ui.m_uiModel, false);
    SetActive(ui.m_render, false);
    showsReward_ = true;
    switch (curSelectType_) {
      case RidingRank: ShowModel(ConfigManager::Get<MountSkinCfgLoader>()->ConfigByModelName(prize)); break;
      case PetRank: ShowModel(ConfigManager::Get<CommonModelCfgLoader>()->ConfigByModelName(prize)); break;
      case WingRank:
        if (auto effect = ConfigManager::Get<EffectCfgLoader>()->GetConfigByModelName(prize))
          ShowEffect(effect->AssetName, {-0.15f, -0.44f, 2.3f}, effect->ShowRotationVec3, false);
        break;
      case SkillRank: ShowEffect(std::to_string(prize), {-0.24f, -0.47f, 2.37f}, {0, -180, 30}, true); break;
      default: showsReward_ = false; break;
    }
  }
  void ShowModel(int config) {
    SetActive(ui.m_uiModel, true);
    ui.m_uiModel->ChangeNetObjModel(NetObjectManager::CreateClientObject(config), true);
  }
  // Called when the figure in m_uiModel is finished, as its object may not exist when ShowModel
  // returns. Pets and leaders come through here too and keep their placing; these values are for
  // mounts alone.
  void PlaceModel() {
    if (curSelectType_ != RidingRank || !ui.m_uiModel->GetObj()) return;
    ui.m_uiModel->SetCamSize(2.3f);
    ui.m_uiModel->GetObj()->SetLocalPosition({0, -2.5f, 0});
    ui.m_uiModel->OrientVector3({-0.5f, 0, -0.9f});
  }
  void ShowEffect(const std::string& asset, Vec3 place, Vec3 turn, bool moves) {
    // The new object is rendered under the same name, so the one before is cleared first.
    RenderTextureManager::ClearMultiRender(node->name);
    SetActive(ui.m_render, true);
    // Wings and skills share this tween, so it is switched both ways. If it were only switched on,
    // wings shown after a skill would go on moving.
    if (const Ref<SimpleTween> tween = ui.m_render->node->GetAbove<SimpleTween>()) tween->SetEnabled(moves);
    ui.m_render->SetRenderObject(RenderTextureManager::RenderMultiTemplate(
        Format(EffectManager::effectBundlePath, {asset}), asset, place, turn, node->name, false, true, true));
  }
  void OnFirst(const LeaderLook& look) {
    // The leader's figure would otherwise replace the mount or pet in m_uiModel, or appear
    // together with the wings or skill in m_render.
    if (showsReward_) return;
    SetActive(ui.m_uiModel, true);
    ui.m_uiModel->ChangeNetObjModel(
        FigureOf({look.style, look.sex, look.body, look.head, look.weapon, look.wing}), true);
  }

  // ---- the ranking

  void ShowOwnRank(int rank) {
    // Places count from 1. The callers pass 0 if the answer doesn't contain the player or the
    // guild, and a text then stands in for the number.
    SetText(ui.myRank, rank >= 1 ? std::to_string(rank) : GetLanguageText("RankMainPanel_6"));
  }
  void OnRanking(const LeadingPlayers& leading) {
    if (leading.activity != int(curSelectType_)) return;  // others come at any time, such as that of the spenders
    int rank = 0;
    rankInfos_->clear();
    for (const LeadingPlayer& player : leading.players) {
      // Entries without a name are left out, so an index in the vector can differ from the place.
      // If place 2 has no name, place 3 becomes entry 1. That is why each entry stores its own
      // place.
      if (player.name.empty()) continue;
      rankInfos_->push_back({player.place, player.name, std::to_string(player.reached)});
      if (player.name == MainPlayer()->Get(prop::Name)) rank = player.place;
    }
    ShowOwnRank(rank);
  }
  void OnGuilds(const LeadingGuilds& leading) {
    if (leading.activity != int(curSelectType_)) return;
    int rank = 0;
    const std::string own = MainPlayer()->Get(prop::GuildName);
    rankInfos_->clear();
    for (const LeadingGuild& guild : leading.guilds) {
      // This must come before the comparison with `own`, which is empty for a player without a
      // guild and would match a nameless entry.
      if (guild.name.empty()) continue;
      rankInfos_->push_back({guild.place, guild.name,
          GetLanguageText(Format("LeagueGrade_{0}", {guild.grade})) + std::to_string(guild.funds)});
      if (guild.name != own) continue;
      rank = guild.place;
      // Repeats the text of the guild's row in the list, its grade followed by its funds. If the
      // guild isn't in the answer, the text from SetUI stays.
      SetText(ui.progress, rankInfos_->back().Progress);
    }
    ShowOwnRank(rank);
  }
  void ShowRank() {
    if (auto list = OpenPanel("OpenServerRankPanel").As<OpenServerRankPanel>())
      list->SetRankInfo(rankInfos_, curSelectType_);
  }
};
REGISTER(OpenServerActivityUIPanel);
