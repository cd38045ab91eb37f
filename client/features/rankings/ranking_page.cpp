#include "features/rankings/ranking_page.h"

#include <numeric>

#include "net/network_manager.h"
#include "platform/widgets/canvas_group.h"
#include "properties/rankings.h"
#include "records/friends.h"
#include "tables/companions.h"
#include "tables/mounts.h"
#include "tables/rune_tower.h"
#include "tables/team_ranks.h"

REGISTER(RankTypeCell);

using GameItemUtil::GetLanguage;

void RankingPage::Init() {
  ReadManifest(ui);
  m_rankList = {ui.m_rank_0->node, ui.m_rank_1->node, ui.m_rank_2->node, ui.m_rank_3->node, ui.m_rank_4->node,
      ui.m_rank_5->node, ui.m_rank_6->node};
  SetBtnClick(ui.m_before, {this, [this](int, Ref<Node>) {
    if (curPage > 1) Ask(curPage - 1);
  }});
  SetBtnClick(ui.m_next, {this, [this](int, Ref<Node>) { Ask(curPage + 1); }});
  types_.Use(ui.m_types_View, {this, [this](Ref<LoopViewPoolCell> cell, const int& type) {
    SetText(cell.As<RankTypeCell>()->ui.m_name, GetLanguage(RankingInfo::Of(rankings_[size_t(type)]).name));
    cell->node->GetOrAdd<CanvasGroup>()->opacity = IsEmpty(type) ? 0.45f : 1.0f;
  }});
}
void RankingPage::OnStart() {
  std::vector<int> all(rankings_.size());
  std::iota(all.begin(), all.end(), 0);
  types_.Open(all);
  leader_.reset();
  Clear();  // whoever opens it says which ranking
}
void RankingPage::Register() {
  for (Ranking ranking : rankings_)
    Listen(RankingInfo::Of(ranking).answer, {this, [this, ranking](SERVER_CUSTOM_MESSAGE_ENUM, QuickVarList& args) {
      if (ranking == Shown()) OnRanking(args);
    }});
  for (const char* value : {"FightPower", "Level", "SkillPower", "RuneSchedule", "LadderScore"})
    Listen(MainPlayer(), value, {this, &RankingPage::ShowOwn});
}

// ---- which ranking, which page

// The panel has opened with the names of those in which nobody is yet.
bool RankingPage::IsEmpty(int type) const {
  const std::string record = RankingInfo::Of(rankings_[size_t(type)]).record;
  const QuickVarList& none = const_cast<RankingPage*>(this)->Data();
  for (int i = 0; i < none.Count(); ++i)
    if (!record.empty() && none.GetString(i) == record) return true;
  return false;
}
void RankingPage::TriggerSelected(int, Ref<Node> cell) {
  const int type = ui.m_types_View->GetIndex(cell);
  if (type >= 0 && IsEmpty(type)) return GameItemUtil::ShowSystemMessageByLanguage("ranking_nobody");
  if (type >= 0 && rankings_[size_t(type)] != Shown()) {
    types_.ChooseAt(type);
    ShowRanking();
  }
}
void RankingPage::ShowPanelInfo(int showType) {
  if (showType < 0 || showType >= int(rankings_.size())) return;
  types_.Open(types_.Rows(), showType);
  ShowRanking();
}
void RankingPage::ShowRanking() {
  Clear();
  Ask(1);
}
void RankingPage::Clear() {
  const std::string title = GetLanguage(RankingInfo::Of(Shown()).value);
  SetText(ui.m_type_name, title);
  SetText(ui.m_self_type_name, title);
  ownPlace_.reset();
  for (auto& text : {ui.m_self_rank, ui.m_self_name, ui.m_self_prof, ui.m_self_type_name_value}) SetText(text, "");
  SetActive(ui.m_self_grade, false);
  SetActive(ui.topLevelImage, false);
  for (auto& row : m_rankList) SetActive(row, false);
  SetText(ui.m_page, 1);
  checkInfoDic.clear();
  curPage = 1;
}
void RankingPage::Ask(int page) {
  curPage = page;
  const int rows = int(m_rankList.size());
  NetworkManager::SendCustom(RankingInfo::Of(Shown()).asks, {rows * (page - 1), rows * page - 1});
}

void RankingPage::OnRanking(const QuickVarList& args) {
  const RankingInfo& info = RankingInfo::Of(Shown());
  const bool endsWithOwn = Shown() != Ranking::Arena;  // which has the player's own place first
  const auto [own, from, to] = ArgumentsAs<int, int, int>(args);
  const int last = args.Count() - 1, end = args.Count() - endsWithOwn;
  if (from == to || (from < 0 && to < 0)) {  // beyond the last page, or nobody is in it
    if (curPage > 1) --curPage;
    else {
      ownPlace_ = args.GetInt(last);
      ShowOwn();
    }
    return;
  }
  SetText(ui.m_page, from / int(m_rankList.size()) + 1);  // he may have tapped on meanwhile
  checkInfoDic.clear();
  for (auto& row : m_rankList) SetActive(row, false);
  for (size_t i = 0; i < m_rankList.size(); ++i) {
    const int at = RankingInfo::Head + int(i) * info.block.width;
    if (at + info.block.width > end) break;
    const RankedPlayer player = info.Read(args, at);
    checkInfoDic.push_back(player.name);
    ShowRow(m_rankList[i], player);
    if (player.place == 1) ShowLeader(player);
  }
  ownPlace_ = endsWithOwn ? args.GetInt(last) : own;
  ShowOwn();
}

// ---- its places

static void ShowGrade(WidgetOf<SImage> image, int grade) {
  SetActive({image->node}, grade >= 1);
  if (grade >= 1) SetPhoto(image, Format("grade_{0}", {grade}));
}

void RankingPage::ShowRow(const Ref<Node>& row, const RankedPlayer& player) const {
  SetActive(row, true);
  SetText({row, "name_text"}, PlainText(player.name));
  for (int medal = 1; medal <= 3; ++medal) SetActive({row, Format("ranking_list_{0}", {medal})}, player.place == medal);
  SetActive({row, "ranking_list"}, player.place > 3);
  SetText({row, "ranking_list"}, player.place);
  ShowGrade({row, "grade"}, player.grade);
  SetText({row, "function_text"}, GetLanguage(Format("Skill_{0}", {player.style})));
  auto role = RoleWith(player.style, player.sex);
  const Value value = ValueOf(Shown(), player, role ? role->TopLevel : 0);
  SetText({row, "occupation_text"}, value.text);
  SetActive({row, "occupation_text/Image"}, value.isBeyondTop);
}
void RankingPage::ShowLeader(const RankedPlayer& player) {
  const PlayerLook look{player.style, player.sex, player.body, player.head, player.weapon, player.wing};
  if (leader_ != look) ui.m_uiModel->ChangeNetObjModel(FigureOf(look), true);
  leader_ = look;
  SetActive(ui.m_no_guild, player.guild.empty());
  SetActive(ui.m_guild_text, !player.guild.empty());
  SetText(ui.m_guild_text, PlainText(player.guild));
  SetText(ui.m_name_text, PlainText(player.name));
  SetText(ui.m_fight_text, player.power);
}
void RankingPage::ShowOwn() {
  if (!ownPlace_) return;
  Ref<NetObject> self = MainPlayer();
  auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(self->Get(prop::RoleKey));
  const Value value = Shown() == Ranking::TeamBattle
      ? Value{TeamRankText(self->Get(prop::MobaDan), self->Get(prop::MobaLine))}
      : ValueOf(Shown(), OwnValue(Shown()), role ? role->TopLevel : 0);
  SetText(ui.m_self_rank, *ownPlace_ < 1 ? Variant(GetLanguage("RankMainPanel_6")) : Variant(*ownPlace_));
  SetText(ui.m_self_name, PlainText(self->Get(prop::Name)));
  ShowGrade(ui.m_self_grade, self->Get(prop::GradeID));
  SetText(ui.m_self_prof, GetLanguage(Format("Skill_{0}", {self->Get(prop::Faction)})));
  SetText(ui.m_self_type_name_value, value.text);
  SetActive(ui.topLevelImage, value.isBeyondTop);
}
void RankingPage::CheckInfo(int, Ref<Node> row) {
  const auto index = size_t(std::ranges::find(m_rankList, row) - m_rankList.begin());
  if (index < checkInfoDic.size()) Send(SeePlayer{checkInfoDic[index]});
}

// ---- what counts

RankingPage::Value RankingPage::ValueOf(Ranking ranking, const RankedPlayer& player, int topLevel) {
  const int value = player.value;
  switch (ranking) {
    case Ranking::Level:
    case Ranking::Arena:
      return topLevel > 0 && value > topLevel ? Value{std::to_string(value - topLevel), true}
                                              : Value{std::to_string(value)};
    case Ranking::Mounts: {
      auto mount = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(player.kind);
      return {mount ? Format("Lv.{0} {1}", {value, mount->Name}) : ""};
    }
    case Ranking::RuneTower:
      for (auto& floor : ConfigManager::Get<RuneTowerCfgLoader>()->GetTowerDataByID(value))
        if (floor->ID == value) return {GetLanguage(floor->describe)};
      return {};
    case Ranking::TeamBattle: {
      auto step = ConfigManager::Get<MoBaDanCfgLoader>()->GetSelfDan(value);
      return {step ? TeamRankText(step->Dan, step->Line) : TeamRankText(0, 0)};
    }
    default: return {std::to_string(value)};
  }
}

static int PowerIn(E_VIEW_ID_DEF container, const auto& counts) {
  int64_t sum = 0;
  if (Ref<NetView> view = NetObjectManager::GetView(container))
    for (int slot = 1; slot <= view->Capacity(); ++slot)
      if (Ref<NetObject> companion = view->GetViewObject(slot); companion && counts(*companion))
        sum += companion->Get(prop::FightPower);
  return int(sum);
}

RankedPlayer RankingPage::OwnValue(Ranking ranking) {
  RankedPlayer own;
  Ref<NetObject> self = MainPlayer();
  auto all = [](NetObject&) { return true; };
  switch (ranking) {
    case Ranking::Power: own.value = int(self->Get(prop::FightPower)); break;
    case Ranking::Level:
    case Ranking::Arena: own.value = self->Get(prop::Level); break;
    case Ranking::Skills: own.value = self->Get(prop::SkillPower); break;
    case Ranking::Allies: own.value = PowerIn(VIEW_ID_PET_BAG, all) + PowerIn(VIEW_ID_PET_BOX, all); break;
    case Ranking::Pets:
      own.value = PowerIn(VIEW_ID_GROWTH_BOX, [](NetObject& companion) {
        constexpr int pet = 2;
        auto model = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(companion.ConfigID());
        return model && model->NPCType == pet;
      });
      break;
    case Ranking::Mounts:
      if (Ref<NetView> mounts = NetObjectManager::GetView(VIEW_ID_MOUNT_BOX))
        for (int slot = 1; slot <= mounts->Capacity(); ++slot)
          if (Ref<NetObject> mount = mounts->GetViewObject(slot);
              mount && ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(mount->ConfigID())) {
            own.value = mount->Get(prop::Level);
            own.kind = mount->ConfigID();
          }
      break;
    case Ranking::RuneTower: own.value = self->Get(prop::RuneSchedule); break;
    case Ranking::TeamBattle: break;
    case Ranking::Ladder:
    case Ranking::AllLadders: own.value = self->Get(prop::LadderScore); break;
  }
  return own;
}
