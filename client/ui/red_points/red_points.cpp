/*
 * Keeps the state of red points by id and switches the dots that show them. RedPoints copies the
 * player's records when it starts and at each EnterScene; later changes go through Change, which
 * raises RedPointRefresh. PanelRedPoints and CellRedPoint listen to that event and call
 * GameItemUtil, which joins the states with the rows of RedPointCfg to find and set the dots.
 * DailyRedPoint stands apart: it reads the player's own records and property changes, not this
 * map.
 */
#include "ui/red_points/red_points.h"

#include "net/net_object_manager.h"
#include "records/daily.h"
#include "records/player_records.h"
#include "records/red_points.h"
#include "records/tasks.h"
#include "ui/panels/ui_base.h"

REGISTER(RedPoints);
REGISTER(PanelRedPoints);
REGISTER(CellRedPoint);
REGISTER(DailyRedPoint);

std::vector<int> redPoint::Parts() const {
  std::vector<int> parts;
  for (std::string_view part : Split(redPointStr, ',')) parts.push_back(ParseInt(part));
  return parts;
}

redPoint* RedPoints::Find(int id) {
  auto& points = Instance()->points;
  auto found = points.find(id);
  return found == points.end() ? nullptr : &found->second;
}

void RedPoints::Change(redPoint now) {
  if (redPoint* known = Find(now.redPointId)) {
    // OnChange builds its state without a click flag, so the known one is carried over before the
    // assignment overwrites it.
    now.clickedThisLogin = known->clickedThisLogin;
    *known = now;
  }
  PooledList args{New<Box<redPoint>>(now)};
  GameEventManager::RaiseEvent(GameEventTypes::RedPointRefresh, args);
}

void RedPoints::InitManager() {
  scenes_.Listen(GameEventTypes::EnterScene, {this, &RedPoints::OnEnterScene});
  // Fills the points now, without waiting for the next EnterScene.
  FollowPlayer();
}
void RedPoints::FollowPlayer() {
  player_.EndAll();  // each scene has a new player object
  Ref<NetObject> player = MainPlayer();
  player_.Listen<RedPointStates>(player, {this, &RedPoints::OnChange});
  // Keeps the click flag of a point that is already known; a new one starts as not clicked. Points
  // without a record of this player stay in the map.
  for (const RedPointStates& its : RedPointStates::Of(player))
    points[its.point] = {its.point, its.lit, its.details, points[its.point].clickedThisLogin};
  // The loop above raises no RedPointRefresh, so this panel is updated directly.
  if (Ref<UIBase> icons = ::GetPanel("CityFunctionIconUIPanel").As<UIBase>())
    GameItemUtil::SetPanelAllRedPoint(icons->node);
}
void RedPoints::OnChange(
    Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&) {
  if (change != NetObjectRecordChangeTypes::SetValue) return;
  const RedPointStates its = RedPointStates::Of(player)[row];
  Change({its.point, its.lit, its.details});
}

// Repaints with the part that was stored last, since the panel may have missed nothing but its
// dots still depend on that part.
void PanelRedPoints::OnEnable() { GameItemUtil::SetPanelAllRedPoint(node, part); }
void PanelRedPoints::OnRefresh(GameEventTypes, QuickVarList& args) {
  const auto [point] = ArgumentsAs<Ref<Box<redPoint>>>(args);
  if (point) GameItemUtil::SetPanelOneRedPoint(node, point->value, part);
}

void ShowRedPoint(WidgetOf<Node> cell, int part) { ShowRedPoint(cell, std::vector{part}); }
void ShowRedPoint(WidgetOf<Node> cell, const std::vector<int>& parts) {
  if (cell) cell->GetOrAdd<CellRedPoint>()->Show(parts);
}

// With lit parts {3, 7} and parts_ {7, 9} the dot is shown, because 7 is in both. Without a panel
// above, the list is empty and the dot is hidden.
void CellRedPoint::Show() {
  Ref<UIBase> panel = node->GetAbove<UIBase>();
  const std::vector<int> lit = panel ? GameItemUtil::GetRedPointDic(panel->uiName) : std::vector<int>();
  SetActive(node->FindBelow("redPoint"), std::ranges::find_first_of(lit, parts_) != lit.end());
}

void DailyRedPoint::Follow(const Ref<Node>& dot) {
  dot_ = dot;
  // Lets Follow be called again without doubling the subscriptions. They belong to the player
  // object of this moment.
  changes_.EndAll();
  for (const char* record : {DailyEvents::Record, DailyActivities::Record, CompletedTasks::Record})
    changes_.Listen(MainPlayer(), record, {this, &DailyRedPoint::OnRecord});
  changes_.Listen(MainPlayer(), {this, &DailyRedPoint::OnProperty});
  Show();
}
template <class Record>
static bool IsAnyToDo(int fromLevel) {
  return MainPlayer()->Get(prop::Level) >= fromLevel && Record::Has(MainPlayer(), &Record::flag, ToDo);
}
// At level 52, with the quest complete, only daily events can light the dot, because activities
// count from level 55. Completed tasks are followed too, since the quest is part of the condition.
void DailyRedPoint::Show() {
  constexpr int OpensDailyActivities = 317;  // a quest
  SetActive(dot_,
      GameItemUtil::TaskIsComplete(OpensDailyActivities) &&
          (IsAnyToDo<DailyActivities>(55) || IsAnyToDo<DailyEvents>(50)));
}

namespace GameItemUtil {
static bool Contains(const std::vector<int>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

// The dot that shows a red point in a panel. `node` is none if the point belongs to another panel.
struct Dot {
  // A reference, so the point must outlive the Dot.
  const redPoint& point;
  Row<RedPointCfg> row;
  Ref<Node> node;
  // The node is looked up only if the row exists and names this panel. A node therefore implies a
  // row, and callers check just the node before they use *row.
  Dot(const Ref<Node>& panel, const redPoint& point) : point(point), row(Rows()->GetValue(point.redPointId)) {
    if (panel && row && row->Panel == panel->name && !row->RedPoint.empty())
      node = panel->Find(row->Button + "/" + row->RedPoint);
  }
  static Ref<RedPointCfgLoader> Rows() { return ConfigManager::Get<RedPointCfgLoader>(); }
  static bool IsDone(const RedPointCfg& row, const redPoint& point) {
    return row.ClickEnd == 1 && point.clickedThisLogin;
  }

  // Several red points may share the dot. It is shown if isLit(row, point) is true for any of them.
  template <class IsLit>
  void Show(IsLit isLit) const {
    // Judges the point that was passed in, not the copy in the map; the loop skips its id for that
    // reason.
    bool lit = isLit(*row, point);
    for (int id : Rows()->GetRedPointPanelDic(row->Panel)) {
      // None once the dot is lit, so the remaining ids can't switch it off again. If points 4 and
      // 5 share a dot and 4 goes out, a lit 5 keeps it shown.
      const redPoint* other = lit || id == point.redPointId ? nullptr : RedPoints::Find(id);
      if (!other) continue;
      const Row<RedPointCfg> its = Rows()->GetValue(id);
      lit = its->Button == row->Button && its->RedPoint == row->RedPoint && isLit(*its, *other);
    }
    node->SetActive(lit);
  }
};

void SetPanelOneRedPoint(const Ref<Node>& panel, const redPoint& point, int part) {
  const Dot dot(panel, point);
  if (!dot.node) return;
  dot.Show([part](const RedPointCfg& row, const redPoint& point) {
    if (point.redPointStatus <= 0 || Dot::IsDone(row, point)) return false;
    // For part 3 a point with "3,7" is lit, but for part 5 it isn't. Part 0 accepts every part,
    // and so does a row with IsSingle. For "button_pasy" any list that isn't empty is enough.
    return part <= 0 || row.IsSingle != 0 ||
        (!point.redPointStr.empty() && (row.Button == "button_pasy" || Contains(point.Parts(), part)));
  });
}

void SetPanelOneRedPointWithCustomArg(const Ref<Node>& panel, const redPoint& point, int customArg) {
  const Dot dot(panel, point);
  if (!dot.node) return;
  auto isMeant = [customArg](const RedPointCfg& row) { return row.CustomArg < 1 || row.CustomArg == customArg; };
  // With customArg 2, rows with 0 or 2 are meant and a row with 3 isn't. A point that isn't meant
  // leaves the dot as it is, unless a click has ended it; then the dot is worked out anew.
  if (!isMeant(*dot.row) && !Dot::IsDone(*dot.row, point)) return;
  dot.Show([&](const RedPointCfg& row, const redPoint& point) {
    return isMeant(row) && point.redPointStatus > 0 && !Dot::IsDone(row, point);
  });
}

// Skips points whose state isn't known yet, so their dots aren't touched.
template <class Set>
static void SetAll(const Ref<Node>& panel, Set set) {
  if (!panel) return;
  for (int id : ConfigManager::Get<RedPointCfgLoader>()->GetRedPointPanelDic(panel->name))
    if (const redPoint* point = RedPoints::Find(id)) set(*point);
}
void SetPanelAllRedPoint(const Ref<Node>& panel, int part) {
  // Stored so that later refreshes of the panel use the same part. A call without a part sets it
  // back to 0.
  if (const auto follows = panel ? panel->Get<PanelRedPoints>() : nullptr) follows->part = part;
  SetAll(panel, [&](const redPoint& point) { SetPanelOneRedPoint(panel, point, part); });
}
void SetPanelAllRedPointWithCustomArg(const Ref<Node>& panel, int customArg) {
  SetAll(panel, [&](const redPoint& point) { SetPanelOneRedPointWithCustomArg(panel, point, customArg); });
}

// Counts by status alone; the click flag has no influence here.
std::vector<int> GetRedPointDic(std::string_view panel) {
  std::vector<int> lit;
  for (int id : ConfigManager::Get<RedPointCfgLoader>()->GetRedPointPanelDic(panel))
    if (const redPoint* point = RedPoints::Find(id); point && point->redPointStatus > 0)
      for (int part : point->Parts())
        if (!Contains(lit, part)) lit.push_back(part);
  return lit;
}

void ShowOrHideRedPoint(int count, const Ref<LoopScrollView>& list, std::string_view panel) {
  const std::vector<int> lit = GetRedPointDic(panel);
  for (int i = 0; i < count; ++i) {
    Ref<Node> cell = list->GetRect(i), dot = cell ? cell->FindBelow("redPoint") : nullptr;
    // The cell with this name keeps its dot unchanged. Other names are read as numbers and looked
    // up among the lit parts.
    if (dot && cell->name != "8001002") dot->SetActive(Contains(lit, ParseInt(cell->name)));
  }
}

// Sets only the flag. The dot changes when it is next worked out.
void SetRedPointClickStatu(int id, bool clicked) {
  if (redPoint* point = RedPoints::Find(id)) point->clickedThisLogin = clicked;
}
void ClearAllRedPointClickStatu() { RedPoints::Instance()->points.clear(); }
}  // namespace GameItemUtil
