/*
 * Asks the server for one page of a ranking at a time and fills the rows, the leader's figure and
 * the player's own row from the answer. ShowPanelInfo selects a ranking and calls Ask, and the
 * answer comes back through the listeners of Register to OnRanking, which calls SetRankInfo for
 * each row and SetSelfInfo at the end. curSelectRankType_ and curPage_ say what was asked for
 * last. checkInfoDic_ runs parallel to rankList_, and CheckInfo uses it to turn a tapped row into
 * a player's name.
 */
#include "features/rankings/ranking_page.h"

#include "figures/other_player.h"
#include "net/network_manager.h"
#include "properties/rankings.h"
#include "records/friends.h"
#include "tables/companions.h"
#include "tables/mounts.h"
#include "tables/rune_tower.h"
#include "tables/team_ranks.h"
#include "ui/widgets/node_looks.h"

REGISTER(RankTypeCell);

using GameItemUtil::GetLanguage;

void RankingPage::Init() {
  ReadManifest(ui);
  // The position in this list is the row's index everywhere else, and its length is the page size
  // in Ask and OnRanking.
  rankList_ = {ui.m_rank_0->node, ui.m_rank_1->node, ui.m_rank_2->node, ui.m_rank_3->node, ui.m_rank_4->node,
      ui.m_rank_5->node, ui.m_rank_6->node};
  SetBtnClick(ui.m_Exit, {this, [this] { Close(); }});
  SetBtnClick(ui.m_before, {this, [this] {
    if (curPage_ <= 1) return;
    --curPage_;
    // With the names emptied, a tap on a row that is still visible sends nothing until the answer
    // arrives.
    checkInfoDic_.assign(rankList_.size(), "");
    Ask();
  }});
  SetBtnClick(ui.m_next, {this, [this] {
    // The number of pages isn't known here, so this may go one too far. OnRanking then steps back.
    ++curPage_;
    Ask();
  }});
  ui.m_types_View->SetHandler({this, [this](Ref<LoopViewPoolCell> cell, int index) {
    SetText(cell.As<RankTypeCell>()->ui.m_name, GetLanguage(RankingInfo::Of(rankings_[size_t(index)]).name));
    SetSelected(Ref<Node>(cell->node), index == curSelectRankType_);
  }});
}
void RankingPage::OnStart() {
  // Nothing is asked for yet. The rows stay hidden until a ranking has been selected and answered.
  HideRows();
  curPage_ = 1;
  ui.m_types_View->Resume(int(rankings_.size()));
}
void RankingPage::Register() {
  for (Ranking ranking : rankings_)
    Listen(RankingInfo::Of(ranking).answer, {this, [this, ranking](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
      // An answer may arrive after the player has changed to another ranking. It is dropped, as
      // its values would be read as those of the shown one.
      if (ranking == Shown()) OnRanking(args);
    }});
}

// ---- selecting a ranking and a page

void RankingPage::TriggerSelected(int, Ref<Node> cell) {
  const int type = ui.m_types_View->GetIndex(cell);
  // Tapping the selected ranking again asks for nothing.
  if (type < 0 || type == curSelectRankType_) return;
  const std::string record = RankingInfo::Of(rankings_[size_t(type)]).record;
  // For an empty ranking only the list is redrawn, and the old selection stays.
  for (int i = 0; i < Data().Count(); ++i)  // the arguments name the records of empty rankings
    if (!record.empty() && Data().GetString(i) == record) return ui.m_types_View->Refresh();
  for (auto& text : {ui.m_self_rank, ui.m_self_name, ui.m_self_prof, ui.m_self_type_name_value}) SetText(text, "");
  SetActive(ui.m_self_grade, false);
  SetActive(ui.topLevelImage, false);
  HideRows();
  // Must come before Refresh, because the cells compare their index with curSelectRankType_, which
  // changes here.
  ShowPanelInfo(type);
  ui.m_types_View->Refresh();
}
void RankingPage::ShowPanelInfo(int showType) {
  if (showType < 0 || showType >= int(rankings_.size())) return;
  curSelectRankType_ = showType;
  const std::string title = GetLanguage(RankingInfo::Of(Shown()).value);
  SetText(ui.m_type_name, title);
  SetText(ui.m_self_type_name, title);
  curPage_ = 1;
  Ask();
}
void RankingPage::HideRows() {
  for (auto& row : rankList_) SetActive(row, false);
  checkInfoDic_.assign(rankList_.size(), "");
}
void RankingPage::Ask() {
  const int rows = int(rankList_.size());
  // The bounds count from 0 and include both ends: with seven rows, page 1 asks for 0 to 6 and
  // page 3 for 14 to 20.
  NetworkManager::SendCustom(RankingInfo::Of(Shown()).asks, {rows * (curPage_ - 1), rows * curPage_ - 1});
}

void RankingPage::OnRanking(const QuickVarList& args) {
  const RankingInfo& info = RankingInfo::Of(Shown());
  const auto [own, from, to] = ArgumentsAs<int, int, int>(args);
  if (from == to || (from < 0 && to < 0)) {  // there is no such page, or the ranking is empty
    // Takes back the step of the next button. The rows on screen stay as they are.
    if (curPage_ > 1) --curPage_;
    return;
  }
  HideRows();
  // The page comes from the answer: from 14 gives 14 / 7 + 1 = 3.
  SetText(ui.m_page, from / int(rankList_.size()) + 1);  // the player may have gone to another page meanwhile
  const int last = args.Count() - 1;
  for (size_t i = 0; i < rankList_.size(); ++i) {
    // The rows follow the head as blocks of equal width. With a width of 5, the third row starts
    // at Head + 10.
    const int at = RankingInfo::Head + int(i) * info.block.width;
    // The last argument isn't part of a row. On a short page the loop ends here, and the remaining
    // rows stay hidden.
    if (at >= last) break;
    SetRankInfo(i, info.Read(args, at));
  }
  // The arena sends the player's own place as the first argument, the other rankings as the last.
  SetSelfInfo(Shown() == Ranking::Arena ? own : args.GetInt(last));
}
void RankingPage::CheckInfo(int, Ref<Node> row) {
  // The tapped node may lie deeper inside a row, so the row above it is searched. Without a match
  // the index equals the list's length, and the name stays empty.
  const auto index =
      size_t(std::ranges::find_if(rankList_, [&](auto& each) { return row->IsBelow(each.get()); }) - rankList_.begin());
  const std::string name = index < checkInfoDic_.size() ? checkInfoDic_[index] : "";
  if (!name.empty()) Send(SeePlayer{name});
  LogInfo(name);
}

// ---- the rows of a ranking

static void ShowGrade(WidgetOf<SImage> image, int grade) {
  SetActive({image->node}, grade >= 1);
  if (grade >= 1) SetPhoto(image, Format("grade_{0}", {grade}));
}

void RankingPage::SetRankInfo(size_t index, const RankedPlayer& player) {
  const Ref<Node>& row = rankList_[index];
  // Kept as sent, without PlainText, because CheckInfo sends this name back to the server.
  checkInfoDic_[index] = player.name;
  SetActive(row, true);
  SetText({row, "name_text"}, PlainText(player.name));
  // Places 1 to 3 show their medal and hide the number; any other place shows the number alone.
  for (int medal = 1; medal <= 3; ++medal) SetActive({row, Format("ranking_list_{0}", {medal})}, player.place == medal);
  SetActive({row, "ranking_list"}, player.place < 1 || player.place > 3);
  SetText({row, "ranking_list"}, player.place);
  ShowGrade({row, "grade"}, player.grade);
  SetText({row, style_}, GetLanguage(Format("Skill_{0}", {player.style})));
  const Value value = ValueOf(Shown(), player);
  SetText({row, value_}, value.text);
  SetActive({row, Format("{0}/Image", {value_})}, value.isBeyondTop);
  // Only the first place changes the figure and its texts, so later pages keep the leader shown
  // before.
  if (player.place != 1) return;
  ui.m_uiModel->ChangeNetObjModel(
      FigureOf({player.style, player.sex, player.body, player.head, player.weapon, player.wing}), true);
  SetActive(ui.m_no_guild, player.guild.empty());
  SetActive(ui.m_guild_text, !player.guild.empty());
  SetText(ui.m_guild_text, PlainText(player.guild));
  SetText(ui.m_fight_text, player.power);
  SetText(ui.m_name_text, PlainText(player.name));
}
void RankingPage::SetSelfInfo(int place) {
  const Ref<NetObject> self = MainPlayer();
  // The own value comes from the player's local properties, not from the answer. The answer gives
  // only the place.
  const Value value = OwnValue(Shown());
  // A place below 1 shows a text instead of a number. Both branches are wrapped in Variant to give
  // them one type.
  SetText(ui.m_self_rank, place < 1 ? Variant(GetLanguage("RankMainPanel_6")) : Variant(place));
  SetText(ui.m_self_name, PlainText(self->Get(prop::Name)));
  ShowGrade(ui.m_self_grade, self->Get(prop::GradeID));
  SetText(ui.m_self_prof, GetLanguage(Format("Skill_{0}", {self->Get(prop::Faction)})));
  SetText(ui.m_self_type_name_value, value.text);
  SetActive(ui.topLevelImage, value.isBeyondTop);
}

// ---- the values of a ranking

static std::string TowerText(int progress) {
  // Takes only the floor whose ID equals the progress. If there is none, the text is empty.
  for (auto& floor : ConfigManager::Get<RuneTowerCfgLoader>()->GetTowerDataByID(progress))
    if (floor->ID == progress) return GetLanguage(floor->describe);
  return "";
}

RankingPage::Value RankingPage::ValueOf(Ranking ranking, const RankedPlayer& player) {
  const int value = player.value;
  switch (ranking) {
    case Ranking::Level:
    case Ranking::Arena: {
      auto roles = ConfigManager::Get<RoleKeyCfgLoader>();
      auto role = roles->GetConfigByFaction(player.style, player.sex);
      // If no role fits the style and sex, a fixed one for the sex supplies the highest level.
      if (!role) role = roles->GetConfig(player.sex == 0 ? 2 : 1);
      // Beyond the highest level only the excess is shown: level 320 with a TopLevel of 300 gives
      // "20" and the mark.
      const bool isBeyondTop = role && value > role->TopLevel;
      return {std::to_string(isBeyondTop ? value - role->TopLevel : value), isBeyondTop};
    }
    case Ranking::Mounts: return {Format("Lv.{0} {1}", {value, GetLanguage(Format("name_{0}", {player.kind}))})};
    case Ranking::RuneTower: return {TowerText(value)};
    case Ranking::TeamBattle: {
      auto step = ConfigManager::Get<MoBaDanCfgLoader>()->GetSelfDan(value);
      return {step ? TeamRankText(step->Dan, step->Line) : TeamRankText(0, 0)};
    }
    default: return {std::to_string(value)};
  }
}

static int64_t PowerIn(E_VIEW_ID_DEF container, const auto& counts) {
  int64_t sum = 0;
  // A missing container adds 0. Slots count from 1, so the capacity itself is a valid slot.
  if (Ref<NetView> view = NetObjectManager::GetView(container))
    for (int slot = 1; slot <= view->Capacity(); ++slot)
      if (Ref<NetObject> companion = view->GetViewObject(slot); companion && counts(*companion))
        sum += companion->Get(prop::FightPower);
  return sum;
}

// The counterpart of ValueOf for the player's own row. Both must format a ranking alike, or the
// own row won't match the list.
RankingPage::Value RankingPage::OwnValue(Ranking ranking) {
  const Ref<NetObject> self = MainPlayer();
  switch (ranking) {
    case Ranking::Power: return {std::to_string(self->Get(prop::FightPower))};
    case Ranking::Level:
    case Ranking::Arena: {
      auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(self->Get(prop::RoleKey));
      const int level = self->Get(prop::Level);
      const bool isBeyondTop = role && level > role->TopLevel;
      return {std::to_string(isBeyondTop ? level - role->TopLevel : level), isBeyondTop};
    }
    case Ranking::Skills: return {std::to_string(self->Get(prop::SkillPower))};
    case Ranking::Allies: {
      auto all = [](NetObject&) { return true; };
      // The power of allies is the sum over two containers.
      return {std::to_string(PowerIn(VIEW_ID_PET_BAG, all) + PowerIn(VIEW_ID_PET_BOX, all))};
    }
    case Ranking::Pets:
      return {std::to_string(PowerIn(VIEW_ID_GROWTH_BOX, [](NetObject& companion) {
        constexpr int pet = 2;
        auto model = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion.ConfigID());
        // The container may hold other companions too, so only those whose model has the pet type
        // count.
        return model && model->NPCType == pet;
      }))};
    case Ranking::Mounts: {
      Value last;
      if (Ref<NetView> mounts = NetObjectManager::GetView(VIEW_ID_MOUNT_BOX))
        for (int slot = 1; slot <= mounts->Capacity(); ++slot)
          if (Ref<NetObject> mount = mounts->GetViewObject(slot))
            if (auto row = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->ConfigID()))
              last.text = Format("Lv.{0} {1}", {mount->Get(prop::Level), row->Name});
      return last;
    }
    case Ranking::RuneTower: return {TowerText(self->Get(prop::RuneSchedule))};
    case Ranking::TeamBattle: return {TeamRankText(self->Get(prop::MobaDan), self->Get(prop::MobaLine))};
    case Ranking::Ladder:
    case Ranking::AllLadders: return {std::to_string(self->Get(prop::LadderScore))};
  }
  return {};
}
