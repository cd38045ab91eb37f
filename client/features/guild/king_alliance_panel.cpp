/*
 * Presents the champion of the guild league and the rewards that go with the title, and sends the
 * claim for the daily one. Show reads the champion from the LeagueGuilds record, keeps its streak
 * and guild ID, and asks for the guild; the answer brings the leader's name, and a separate
 * KingLooks message the leader's figure. The streak and the ID are then handed to two smaller
 * panels, which look up the prizes for it in a table. The panels with a Prizes list remember which
 * item is in which slot, so that a press can show its tips.
 */
#include "core/config/system_cfg.h"
#include "figures/render_texture_manager.h"
#include "figures/show_models.h"
#include "figures/ui_model.h"
#include "net/server_time_manager.h"
#include "properties/guild.h"
#include "services/guild.h"
#include "tables/guild_league.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/guild.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

// The champion of the guild league, if there is one.
static std::optional<LeagueGuilds> Champion() {
  // The first row is the champion if its `winner` isn't 0. Without such a row the result is empty,
  // even if the record already contains guilds.
  auto guilds = LeagueGuilds::Of(MainPlayer());
  return guilds.Count() > 0 && guilds[0].winner != 0 ? std::optional(guilds[0]) : std::nullopt;
}

// Shows a reward in a slot, whose children are: background, picture, frame, count.
static void ShowPrize(const Ref<Node>& slot, int thing, const std::string& count, WidgetOf<SImage> frame) {
  // The children start with background and picture, while FillSlot wants the picture first, hence
  // the order 1, 0. The slot needs at least four children, because the count is child 3.
  const auto& parts = slot->Children();
  FillSlot({parts[1], parts[0], frame, parts[3]}, thing, count);
}
using Prizes = std::vector<std::pair<Ref<Node>, int>>;  // slots, and the item in each
static void Tell(const Prizes& prizes, const Ref<Node>& slot) {
  // Compares by descent, because the pressed node may be a part inside the slot.
  for (const auto& [its, thing] : prizes)
    if (slot->IsBelow(its.get())) TipsUtil::OnlyShowTipsByID(thing);
}

struct KingAlliancePanelManifest {
  WIDGET(Text, factionName);
  WIDGET(Text, masterName);
  WIDGET(Text, coutinueWinText);
  WIDGET(Rect, masterAward1);
  WIDGET(Rect, masterAward2);
  WIDGET(Rect, memberAward1);
  WIDGET(Rect, memberAward2);
  WIDGET(Rect, memberAward3);
  WIDGET(SImage, masterAward1Frame);
  WIDGET(SImage, masterAward2Frame);
  WIDGET(SImage, memberAward1Frame);
  WIDGET(SImage, memberAward2Frame);
  WIDGET(SImage, memberAward3Frame);
  WIDGET(UIModel, currentMaster);
  WIDGET(RenderRotation, mountRender);  // a mount that champions can win
  WIDGET(TriggerListener, GetAwardBtn);
};

// The champion of the guild league, its leader, and the daily reward for its members.
class KingAlliancePanel : public UIBase {
  HANDLER(DoGetAwardBtnClick);
  HANDLER(ShowLeagueRewardPanel);
  HANDLER(ShowTerminateRulePanel);
  HANDLER(ShowAwardDetailPanel);
  HANDLER(OnClickClose);

  KingAlliancePanelManifest ui;
  Prizes awardItemDic_;
  // Kept when there is no champion now, so Show can still display the last known number.
  int winsInARow_ = 0;  // the wins in a row of the last champion
  // -1 until Show has seen a champion. GuildInfo messages and the right to the daily reward are
  // checked against it.
  int64_t lastChampion_ = -1;       // the last champion's guild ID

  void Init() override {
    ReadManifest(ui);
    std::vector<int> forLeader, forMembers;
    // The two settings have different formats: the leader's is a plain list of IDs separated by
    // commas, the members' is a list of items. Just the ID of each item is used, so no counts are
    // shown.
    const std::string leader = GuildLeagueCfgLoader::Setting("BestLeaderShow");
    for (std::string_view thing : SplitList(leader, ',')) forLeader.push_back(ParseInt(thing));
    std::vector<ItemInfo> members;
    Parse(GuildLeagueCfgLoader::Setting("BestMemberPrize"), members);
    for (const ItemInfo& thing : members) forMembers.push_back(thing.configid);
    ShowAwards({{ui.masterAward1, ui.masterAward1Frame}, {ui.masterAward2, ui.masterAward2Frame}}, forLeader);
    ShowAwards({{ui.memberAward1, ui.memberAward1Frame}, {ui.memberAward2, ui.memberAward2Frame},
                   {ui.memberAward3, ui.memberAward3Frame}},
        forMembers);
  }
  void ShowAwards(const std::vector<std::pair<Ref<Rect>, Ref<SImage>>>& slots, const std::vector<int>& things) {
    // Goes through the slots and not the items: a slot without an item is hidden, and items beyond
    // the number of slots aren't shown.
    for (size_t i = 0; i < slots.size(); ++i) {
      const auto& [slot, frame] = slots[i];
      SetActive(slot, i < things.size());
      if (!slot || i >= things.size()) continue;
      ShowPrize(slot->node, things[i], "", frame);
      awardItemDic_.emplace_back(slot->node, things[i]);
    }
  }
  void ShowAwardDetailPanel(int, Ref<Node> slot) { Tell(awardItemDic_, slot); }
  void OnClickClose() { Close(); }
  void OnStart() override {
    Send(SeeLeague());
    Send(SeeKing());
    // Draws at once from the record that the client already has. OnLeague repeats both calls when
    // the answer to SeeLeague is complete.
    Show();
    SetButtonGray();
    constexpr Vec3 place(0, -0.8f, 2), ahead(1, 0, 0);
    // A setting that gives 0 leaves the mount out.
    if (const int mount = ParseInt(SystemValue("KingAawrd", "AwardModel")))
      ui.mountRender->SetRenderObject(RenderTextureManager::RenderMultiEntity(
          NetObjectManager::CreateClientObject(mount), place, ahead, uiName, true, true));
  }
  void OnClose() override { ClearRenderTexture(); }
  void Register() override {
    Listen<LeagueGuilds>(MainPlayer(), NetObject::RecordCallback{this, &KingAlliancePanel::OnLeague});
    Listen<KingLooks>({this, &KingAlliancePanel::ShowLeader});
    Listen<GuildInfo>({this, [this](const GuildInfo& info) {
      // The message may be about another guild, so its ID must match the champion that Show has
      // asked for.
      if (Champion() && info.card.m_guildGUID == lastChampion_)
        SetText(ui.masterName, Format("<color=#9900FF>{0}</color>", {PlainText(info.card.m_guildCapName)}));
    }});
  }
  void OnLeague(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int, int, const Variant&) {
    if (change != NetObjectRecordChangeTypes::ClientRefresh) return;  // the record arrives in parts; this is the end
    Show();
    SetButtonGray();  // the league may arrive after OnStart
  }
  void Show() {
    const auto champion = Champion();
    if (!champion) {
      SetText(ui.factionName, GetLanguageText("NoPeople"));
      SetText(ui.masterName, GetLanguageText("NoPeople"));
      return SetText(ui.coutinueWinText, winsInARow_);
    }
    // Stored before SeeGuild is sent, because the handler of the answer compares it with
    // `lastChampion_`. The leader's name isn't in this record and is filled in by that handler.
    winsInARow_ = champion->streak;
    lastChampion_ = champion->guild;
    SetText(ui.factionName, Format("<color=#FF6600>{0}</color>", {PlainText(champion->name)}));
    SetText(ui.coutinueWinText, Format(" <color=#FF6600>{0}</color>", {winsInARow_}));
    Send(SeeGuild{lastChampion_});
  }
  std::string WhyNot() const {  // why the player can't take the daily reward; "" if that is possible
    const LeagueGuilds champion = LeagueGuilds::Of(MainPlayer())[0];
    // Counts whole days, in the same numbering as the days it is compared with. Example:
    // 1,728,000,000,000 ms are 20000 days, and 20000 + 25569 gives 45569.
    const int today = int(double(ServerTimeManager::GetCurrDateTime().Milliseconds()) / 86'400'000) + 25569;
    if (lastChampion_ != Guild::Own()) return "YouAreNotTheMember";
    // The first day is included and the last one isn't. With `firstDay` 45569 and `lastDay` 45576
    // the reward can be taken on days 45569 to 45575.
    if (today < champion.firstDay || champion.lastDay <= today) return "TheAwardTimeHasPassed";
    // The property holds the day of the last claim, so the reward is open again when `today` moves
    // on.
    return MainPlayer()->Get(prop::KingPrizeDay) == today ? "YouHadAlreadyGetTheAward" : "";
  }
  void SetButtonGray() { SetGrey(ui.GetAwardBtn, !WhyNot().empty()); }
  void DoGetAwardBtnClick() {
    // The reason is a key for the log; the player just sees the grey button.
    const std::string why = WhyNot();
    if (!why.empty()) LogInfo(why);
    if (why.empty() || why == "YouAreNotTheMember") SetGrey(ui.GetAwardBtn, true);
    if (why.empty()) Send(ClaimLeaguePrize());
  }

  void ShowLeader(const KingLooks& looks) {
    if (!Champion()) return;
    // Starts from an object with config ID 0 and gives it the looks from the message, so the
    // leader doesn't have to be near the player.
    Ref<NetObject> leader = NetObjectManager::CreateClientObject(0);
    for (auto [property, value] : {std::pair("Prof", looks.profession), {"RoleKey", looks.roleKey},
             {"Weapon", looks.weapon}, {"Body", looks.body}, {"Wing", looks.wing}, {"Sex", looks.sex},
             {"Faction", looks.style}, {"Head", looks.head}})
      leader->SetPropInt(property, value);
    ui.currentMaster->ChangeNetObjModel(leader, true);
  }
  // The argument selects the panel and is read there with Given, in LeagueRewardShowPanel. The
  // next method does the same for TerminateRulePanel.
  void ShowLeagueRewardPanel() { OpenPanel(SeeStreakPrizes{.streak = winsInARow_, .champion = lastChampion_}); }
  void ShowTerminateRulePanel() { OpenPanel(SeeStreakEndPrize{.streak = winsInARow_}); }
};
REGISTER(KingAlliancePanel);

struct TerminateRulePanelManifest {
  WIDGET(Text, m_blessingText);
  WIDGET(Text, m_buffText);
  WIDGET(Text, m_rewardText);
  WIDGET(TriggerListener, m_exit);
  WIDGETS(Rect, ItemList);
};
// The reward for beating the champion. Opened with the champion's number of wins in a row.
class TerminateRulePanel : public UIBase {
  HANDLER(ShowAwardInfoPanel);
  TerminateRulePanelManifest ui;
  Prizes equipInfoDic_;
  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
    SetText(ui.m_blessingText, GetLanguageText("TerminateRulePanel_1"));
    SetText(ui.m_buffText, GetLanguageText("TerminateRulePanel_2"));
    SetText(ui.m_rewardText, GetLanguageText("TerminateRulePanel_3"));
  }
  void OnStart() override {
    const int streak = Given<SeeStreakEndPrize>().streak;
    // There is no prize for ending a streak below 2, so the table isn't asked then. A null row
    // hides all slots.
    auto row = streak >= 2 ? ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(streak) : nullptr;
    // Filled again at each start; old entries would connect a slot with the item of an earlier
    // streak.
    equipInfoDic_.clear();
    // Must come before the loop, which runs over the slots and not over the prizes. With 3 slots
    // and 5 prizes, two slots are needed; with 2 prizes the third slot is hidden below.
    if (row) AddMissing(ui.ItemList, row->killerPriceItems.size());
    for (size_t i = 0; i < ui.ItemList.size(); ++i) {
      const bool has = row && i < row->killerPriceItems.size();
      SetActive(ui.ItemList[i], has);
      if (!has) continue;
      const Ref<Node>& slot = ui.ItemList[i]->node;
      const ThingCount prize = row->killerPriceItems[i];
      ShowPrize(slot, prize.thing, std::to_string(prize.count), slot->ChildCount() > 2 ? slot->Child(2) : nullptr);
      equipInfoDic_.emplace_back(slot, prize.thing);
    }
  }
  void ShowAwardInfoPanel(int, Ref<Node> slot) { Tell(equipInfoDic_, slot); }
};
REGISTER(TerminateRulePanel);

struct LeagueRewardShowCellManifest {
  WIDGET(Text, numText);
  WIDGET(SImage, award1Img);
  WIDGET(SImage, award1ImgFrame);
  WIDGET(SImage, award1ImgBg);
  WIDGET(Text, award1Text);
  WIDGET(SImage, award2Img);
  WIDGET(SImage, award2ImgFrame);
  WIDGET(SImage, award2ImgBg);
  WIDGET(Text, award2Text);
  WIDGET(TriggerListener, allocateBtn);
};
class LeagueRewardShowCell : public CellOf<LeagueRewardShowCellManifest> {};
REGISTER(LeagueRewardShowCell);

struct LeagueRewardShowPanelManifest {
  WIDGET(Text, winningNumText);
  WIDGET(LoopVerticalScrollView, winnerAwardLVSV, LeagueRewardShowCell);
};
// The rewards for wins in a row. Opened with the champion's number of wins, and its guild.
class LeagueRewardShowPanel : public UIBase {
  HANDLER(CheckIsLeader);
  HANDLER(CloseThisPanel);
  HANDLER(ShowItemTips);
  // Row 0 stands for 2 wins in a row, so the 99 rows cover streaks from 2 to 100. Each change
  // between index and streak must use `first`.
  static constexpr int first = 2, rows = 99;
  LeagueRewardShowPanelManifest ui;
  int streak_ = 0;
  int64_t champion_ = 0;  // the champion's guild ID

  void Init() override {
    ReadManifest(ui);
    ui.winnerAwardLVSV->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
      auto& row = cell.As<LeagueRewardShowCell>()->ui;
      auto prize = ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(index + first);
      SetLanguageTextFormat(row.numText, "LeagueRewardShowPanel_1", {index + first});
      // Clears the number that was just set, so that a streak without a row in the table gives an
      // empty line.
      if (!prize) SetText(row.numText, "");
      const SlotParts awards[] = {{row.award1Img, row.award1ImgBg, row.award1ImgFrame, row.award1Text},
          {row.award2Img, row.award2ImgBg, row.award2ImgFrame, row.award2Text}};
      for (size_t i = 0; i < 2; ++i) {
        const bool isGiven = prize && i < prize->priceItems.size();
        // The nodes are called "item0" and "item1". ShowItemTips gets the index of the prize back
        // from these names.
        SetActive({cell->node, "item" + std::to_string(i)}, isGiven);
        if (!isGiven) continue;
        const ThingCount thing = prize->priceItems[i];
        FillSlot(awards[i], thing.thing, thing.count);
      }
      // Just the row of the current streak has the button: with a streak of 5 that is index 3.
      SetActive(row.allocateBtn, prize && index + first == streak_);
    }});
  }
  void OnStart() override {
    const auto given = Given<SeeStreakPrizes>();
    streak_ = given.streak;
    champion_ = given.champion;
    SetText(ui.winningNumText, streak_);
    // Must come after `streak_` is set, because the rows compare themselves with it.
    ui.winnerAwardLVSV->Resume(rows);
  }
  void ShowItemTips(int, Ref<Node> award) {
    auto prize = ConfigManager::Get<LeaguePriceCfgLoader>()->OfStreak(ui.winnerAwardLVSV->GetIndex(award) + first);
    // A negative key becomes a huge number as `size_t`, so the one comparison below rejects it
    // together with keys past the end.
    const auto place = size_t(KeyOf(award, "item"));
    if (prize && place < prize->priceItems.size())
      TipsUtil::OnlyShowTipsByID(ThingCount(prize->priceItems[place]).thing);
  }
  void CloseThisPanel() { Close(); }
  void CheckIsLeader() {
    // Both conditions are needed: the leader of another guild is refused as well as an ordinary
    // member of the champion's guild.
    if (Guild::Position() != guild_pos_leader || Guild::Own() != champion_)
      return GameItemUtil::ShowSystemMessageByLanguage("system_91000134");
    OpenPanel("RewardsAllocatePanel");
  }
};
REGISTER(LeagueRewardShowPanel);
