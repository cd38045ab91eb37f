/*
 * Lists the players of the battle with their results and shows the player's own merit.
 * MakinFightRankPanel sorts the rows of BattleRanks again whenever they change. After the battle,
 * MakinoSettlePanel takes the result from TellBattleEnd and hands it on as SeeBattleRanks to
 * MakinoRecordMainPanel, whose button asks the server to leave. Both lists give their rows to a
 * ListRows, which is bound in Init to the method that fills a cell. MakinoBuffPanel reads the main
 * player's properties instead.
 */
#include "net/network_manager.h"
#include "properties/three_fords.h"
#include "records/scenes.h"
#include "records/team_battle.h"
#include "tables/team_battle.h"
#include "ui/effects/ui_effect.h"
#include "ui/lists/list_rows.h"
#include "ui/motion/on_show.h"
#include "ui/openings/fights.h"
#include "ui/panel.h"

// Rankings of the players, during and after the battle.

static std::vector<BattleRanks> AllRanks() {
  // The rows go into a vector of their own, because Sorted has to reorder them.
  std::vector<BattleRanks> all;
  for (const BattleRanks& each : BattleRanks::Of(NetObjectManager::Scene())) all.push_back(each);
  return all;
}

// ---- during the battle

struct MoBaFightCellManifest {
  WIDGET(Text, rank);
  WIDGET(Text, buffLevel);
  WIDGET(Text, name);
  WIDGET(Text, kill);
  WIDGET(Text, dead);
};
class MoBaFightCell : public CellOf<MoBaFightCellManifest> {};
REGISTER(MoBaFightCell);

struct MakinFightRankPanelManifest {
  WIDGET(LoopVerticalScrollView, m_scrollView, MoBaFightCell);
  WIDGET(TriggerListener, m_exit);
};
class MakinFightRankPanel : public UIBase {
  MakinFightRankPanelManifest ui;
  ListRows<BattleRanks> ranks_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { Close(); }});
    ranks_.Use(ui.m_scrollView, {this, &MakinFightRankPanel::ShowRow});
  }
  void OnStart() override { ranks_.Open(Sorted()); }
  void Register() override {
    Listen<BattleRanks>(NetObjectManager::Scene(), {this, [this] { ranks_.Show(Sorted()); }});
  }
  static std::vector<BattleRanks> Sorted() {
    auto all = AllRanks();
    // The pairs mix a and b on purpose: more kills come first, and with equal kills, fewer deaths.
    // So 5 kills with 2 deaths stand before 5 with 4, and these before 3 with 0. The stable sort
    // keeps the order of the table for equal players, so they don't swap places when the list is
    // shown again.
    std::ranges::stable_sort(
        all, [](auto& a, auto& b) { return std::pair(b.kills, a.deaths) < std::pair(a.kills, b.deaths); });
    return all;
  }
  void ShowRow(Ref<LoopViewPoolCell> cell, const BattleRanks& rank, int index) {
    auto& row = cell.As<MoBaFightCell>()->ui;
    const bool isOwn = rank.name == MainPlayer()->Get(prop::Name), isFoe = rank.camp != MainPlayer()->Get(prop::Camp);
    // The player's own row is green in these columns, whatever foe says. Red is used for the names
    // of enemies alone, as the other calls leave foe at false.
    auto colored = [&](const std::string& text, bool foe = false) {
      return isOwn ? "<color=#00ff00>" + text + "</color>" : foe ? "<color=#ff0000>" + text + "</color>" : text;
    };
    SetText(row.rank, colored(std::to_string(index + 1)));
    SetText(row.name, colored(PlainText(rank.name), isFoe));
    SetText(row.kill, colored(std::to_string(rank.kills)));
    SetText(row.dead, colored(std::to_string(rank.deaths)));
    SetText(row.buffLevel, rank.merit);
  }
};
REGISTER(MakinFightRankPanel);

// ---- the result, until the player leaves

struct MakinoSettlePanelManifest {
  WIDGET(Rect, success);
  WIDGET(Rect, fail);
  WIDGET(TriggerListener, btn);
};
class MakinoSettlePanel : public UIBase {
  MakinoSettlePanelManifest ui;
  // Kept from OnStart for the button, which passes the result on to the ranking.
  bool hasWon_ = false;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.btn, {this, [this] {
      OpenPanel(SeeBattleRanks{.hasWon = hasWon_});
      Close();
    }});
  }
  void OnStart() override {
    const std::optional<int> given = Given<TellBattleEnd>().hasWon;
    // Without a result, neither picture is switched and no sound is played.
    if (!given) return;
    // The result is a number, and just 1 means a victory; other values count as a defeat.
    hasWon_ = *given == 1;
    SetActive(ui.success, hasWon_);
    SetActive(ui.fail, !hasWon_);
    PlayAudio(hasWon_ ? 30000136 : 30000137);
  }
};
REGISTER(MakinoSettlePanel);

struct MoBaRankCellManifest {
  WIDGET(Rect, mvp_1);  // this one marks the best player of the winners, the next one the best of the losers
  WIDGET(Rect, mvp_2);
  WIDGET(Text, rank);
  WIDGET(Text, name);
  WIDGET(Text, buffLevel);
  WIDGET(Text, kill);
  WIDGET(Text, dead);
  WIDGET(Text, tower);
  WIDGET(Text, score);
  WIDGET(Text, honor);
  WIDGET(Rect, success_bg);  // shown for the blue side
  WIDGET(Rect, fail_bg);     // shown for the red side
};
class MoBaRankCell : public CellOf<MoBaRankCellManifest> {};
REGISTER(MoBaRankCell);

struct MakinoRecordMainPanelManifest {
  WIDGET(Rect, success);
  WIDGET(Rect, fail);
  WIDGET(TriggerListener, Close);
  WIDGET(LoopVerticalScrollView, m_scrollView, MoBaRankCell);
};
// The ranking of all players with their rewards. The winners come first.
class MakinoRecordMainPanel : public UIBase {
  MakinoRecordMainPanelManifest ui;
  // A player's row with the two values that depend on the result. They are chosen once in OnStart,
  // so ShowLine needn't know who has won.
  struct Line {
    BattleRanks rank;
    int score = 0, honour = 0;
  };
  ListRows<Line> lines_;
  // The number of winners, and so also the index of the first loser in the list.
  int winners_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.Close, {this, [] { Send(LeaveInstance{}); }});
    lines_.Use(ui.m_scrollView, {this, &MakinoRecordMainPanel::ShowLine});
  }
  void OnStart() override {
    const std::optional<bool> given = Given<SeeBattleRanks>().hasWon;
    // Without a known result the rows can't be divided into winners and losers, so the list stays
    // unopened.
    if (!given) return;
    const bool hasWon = *given;
    SetActive(ui.success, hasWon);
    SetActive(ui.fail, !hasWon);
    const int own = MainPlayer()->Get(prop::Camp);
    std::vector<Line> all;
    // Two passes over the same rows put the winners first. Within a side the order of the table is
    // kept, so its first row is the one that ShowLine marks as the best.
    for (bool won : {true, false}) {
      // A row belongs to the winners if it is of the own side after a victory, or of the other
      // side after a defeat. After a defeat, an enemy gives (false == false) == true and enters in
      // the first pass with ifWon. Lost honour takes the place of the prize: an honourLost of 20
      // is shown as -20.
      for (const BattleRanks& rank : AllRanks())
        if (((rank.camp == own) == hasWon) == won)
          all.push_back(
              {rank, won ? rank.ifWon : rank.ifLost, rank.honourLost > 0 ? -rank.honourLost : HonourOf(rank.name)});
      // Noted between the passes, while the list contains just the winners.
      if (won) winners_ = int(all.size());
    }
    lines_.Open(all);
  }
  static int HonourOf(const std::string& player) {
    // The item that counts as honour among the prizes. It is compared as text with the first part
    // of an entry.
    constexpr std::string_view honour = "20280015";
    std::string items;
    for (const BattlePrizes& prize : BattlePrizes::Of(NetObjectManager::Scene()))
      if (prize.player == player) items = prize.items;  // the last row counts
    // Entries are separated by semicolons, with item and amount parted by a comma:
    // "20280015,30;7,2" gives 30. Entries without exactly two parts are passed over, and without a
    // matching one the result is 0.
    for (auto entry : Split(items, ';'))
      if (const auto parts = Split(entry, ','); parts.size() == 2 && parts[0] == honour) return ParseInt(parts[1]);
    return 0;
  }
  void ShowLine(Ref<LoopViewPoolCell> cell, const Line& line, int index) {
    auto& row = cell.As<MoBaRankCell>()->ui;
    const bool isBest = index == 0 || index == winners_;
    SetActive(row.mvp_1, index == 0);
    // The test of index matters if there are no winners: winners_ is then 0, and the first row
    // would get both marks.
    SetActive(row.mvp_2, index == winners_ && index > 0);
    SetActive(row.rank, !isBest);
    // The count starts again with the losers: with 4 winners, index 3 is number 4 and index 5 is
    // number 2. The first of each side has its mark instead of the number.
    SetText(row.rank, index < winners_ ? index + 1 : index - winners_ + 1);
    const std::string name = PlainText(line.rank.name);
    SetText(row.name, line.rank.name == MainPlayer()->Get(prop::Name) ? "<color=#00ff00>" + name + "</color>" : name);
    SetText(row.buffLevel, line.rank.merit);
    SetText(row.kill, line.rank.kills);
    SetText(row.dead, line.rank.deaths);
    SetText(row.tower, line.rank.towers);
    // A score below 0 is shown as 0, while honour keeps its sign so that a loss can be seen.
    SetText(row.score, std::max(0, line.score));
    SetText(row.honor, line.honour);
    SetActive(row.success_bg, line.rank.camp == BlueSide);
    SetActive(row.fail_bg, line.rank.camp == RedSide);
  }
};
REGISTER(MakinoRecordMainPanel);

// ---- merit, shown while its button is held

struct MakinoBuffPanelManifest {
  WIDGET(Text, level);
  WIDGET(Text, level_name);
  WIDGET(Text, WarScore);
  WIDGET(Text, pveDes);
  WIDGET(Text, pvpDes);
};
class MakinoBuffPanel : public UIBase {
  MakinoBuffPanelManifest ui;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    ShowMerit();
    ShowScore();
  }
  void Register() override {
    Listen(MainPlayer(), prop::XP, {this, &MakinoBuffPanel::ShowScore});
    // The score is shown again as well, because the merit needed depends on the level.
    Listen(MainPlayer(), prop::MeritLevel, {this, [this] {
      ShowMerit();
      ShowScore();
    }});
  }
  void ShowScore() {
    const int needs = ConfigManager::Get<MoBaMeritLoader>()->GetMeritValue(MainPlayer()->Get(prop::MeritLevel));
    // A negative need marks the highest level, where a text replaces the numbers. Otherwise the
    // label reads like "120/300", with XP first.
    SetText(ui.WarScore,
        needs < 0 ? GetLanguageText("BuffTip_8") : Format("{0}/{1}", {MainPlayer()->Get(prop::XP), needs}));
  }
  void ShowMerit() {
    const int level = MainPlayer()->Get(prop::MeritLevel);
    auto rules = ConfigManager::Get<MoBaPublicLoader>();
    auto share = [&](const char* formula) {
      // The same formulas and rounding as in SetUpLevel of the battle panel, but for the present
      // level instead of the next. A change to one has to be made in the other, or the two would
      // show different percentages.
      return Format("{0}%", {int(std::ceil(rules->Bonus(formula, level) * 100 - 0.001))});
    };
    SetText(ui.level, level);
    SetText(ui.level_name, GetLanguageText("BuffLevel_" + std::to_string(level)));
    SetText(ui.pveDes, GameItemUtil::GetLanguageThenFormat("BuffTip_1", {share("PVEFomula1"), share("PVEFomula2")}));
    SetText(ui.pvpDes, GameItemUtil::GetLanguageThenFormat("BuffTip_2", {share("PVPFomula1"), share("PVPFomula2")}));
  }
};
REGISTER(MakinoBuffPanel);
