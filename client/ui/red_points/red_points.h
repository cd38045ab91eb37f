#pragma once  // To show red points on a panel, the cells of its list or any node: FollowRedPoints, ShowRedPoint; the state of one: RedPoints::Find
#include "net/subscriptions.h"
#include "tables/red_points.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/widget_of.h"

struct redPoint {
  int redPointId = 0;
  int redPointStatus = 0;  // above 0: lit
  std::string redPointStr;  // "3,7": the parts of a list that it is about
  bool clickedThisLogin = false;
  std::vector<int> Parts() const;
};

// The state of all red points, as the player's RedPointStates said when he came into the scene, and what has become of
// those since. Panels show it, see FollowRedPoints.
class RedPoints : public ManagerTemplate<RedPoints> {
 public:
  std::map<int, redPoint> points;
  static redPoint* Find(int id);  // none until the server has said something about it
  static void Change(redPoint now);  // raises RedPointRefresh with it, as a Box<redPoint>

 private:
  void InitManager() override;
  void OnEnterScene(GameEventTypes, QuickVarList&) { FollowPlayer(); }
  void FollowPlayer();
  void OnChange(
      Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&);
  Subscriptions scenes_, player_;
};

// On a panel's node: its red points are right whenever it is shown, and change with what the server says.
class PanelRedPoints : public Component {
 public:
  int part = 0;  // of a list, that the panel is about now, see SetPanelAllRedPoint

 protected:
  void OnCreate() override { changes_.Listen(GameEventTypes::RedPointRefresh, {this, &PanelRedPoints::OnRefresh}); }
  void OnEnable() override;

 private:
  void OnRefresh(GameEventTypes, QuickVarList& args);
  Subscriptions changes_;
};
inline void FollowRedPoints(const Ref<Node>& panel) { panel->GetOrAdd<PanelRedPoints>(); }  // for Init

// A cell, or any other node, has a dot as long as a red point of its panel is about this part of the list, or of the
// places. The dot is the node "redPoint" of the cell.
//
//   void ShowActivity(Ref<LoopViewPoolCell> cell, int index) { ShowRedPoint(cell, activities[index].ID); }
void ShowRedPoint(WidgetOf<Node> cell, int part);
void ShowRedPoint(WidgetOf<Node> cell, const std::vector<int>& parts);  // about any of them

class CellRedPoint : public Component {
 public:
  void Show(const std::vector<int>& parts) {
    parts_ = parts;
    Show();
  }

 protected:
  void OnCreate() override { changes_.Listen(GameEventTypes::RedPointRefresh, {this, &CellRedPoint::OnRefresh}); }

 private:
  void Show();
  void OnRefresh(GameEventTypes, QuickVarList&) { Show(); }
  std::vector<int> parts_;
  Subscriptions changes_;
};

// On a panel's node: its dot for the daily activities is lit while there is one to do.
//
//   node->GetOrAdd<DailyRedPoint>()->Follow(ui.dailyRedPoint);
class DailyRedPoint : public Component {
 public:
  void Follow(const Ref<Node>& dot);

 private:
  void Show();
  void OnRecord(Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes, int, int, const Variant&) { Show(); }
  void OnProperty(Ref<NetObject>, const std::string& name, const Variant&, const Variant&) {
    if (name == prop::Level) Show();
  }
  Ref<Node> dot_;
  Subscriptions changes_;
};

namespace GameItemUtil {
// Of an open panel's node. `part`, above 0, is the part of a list that the panel is about now.
void SetPanelOneRedPoint(const Ref<Node>& panel, const redPoint& point, int part = 0);
void SetPanelAllRedPoint(const Ref<Node>& panel, int part = 0);
// the others stay as they are
void SetPanelOneRedPointWithCustomArg(const Ref<Node>& panel, const redPoint& point, int customArg);
void SetPanelAllRedPointWithCustomArg(const Ref<Node>& panel, int customArg);

std::vector<int> GetRedPointDic(std::string_view panel);  // all parts with a lit point, each once
// For cells that are named by their part.
void ShowOrHideRedPoint(int count, const Ref<LoopScrollView>& list, std::string_view panel);  // lasting
void SetRedPointClickStatu(int id, bool clicked);
void ClearAllRedPointClickStatu();  // at a login, for whoever plays next: forgets the points too
}  // namespace GameItemUtil
