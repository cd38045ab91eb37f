#pragma once  // To show red points on a panel, the cells of its list or any node: FollowRedPoints, ShowRedPoint
// To read the state of a red point: RedPoints::Find
#include "net/subscriptions.h"
#include "tables/red_points.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/widgets/widget_of.h"

struct redPoint {
  int redPointId = 0;
  int redPointStatus = 0;  // above 0: shown
  std::string redPointStr;  // "3,7": the parts of a list that it belongs to
  bool clickedThisLogin = false;
  std::vector<int> Parts() const;
};

// The state of all red points. It starts with the player's RedPointStates at entering the scene, and follows their
// changes. To show them on a panel, use FollowRedPoints.
class RedPoints : public ManagerTemplate<RedPoints> {
 public:
  std::map<int, redPoint> points;
  static redPoint* Find(int id);  // none until the server has sent its state
  static void Change(redPoint now);  // also raises RedPointRefresh with a Box<redPoint>

 private:
  void InitManager() override;
  void OnEnterScene(GameEventTypes, QuickVarList&) { FollowPlayer(); }
  void FollowPlayer();
  void OnChange(
      Ref<NetObject> player, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant&);
  Subscriptions scenes_, player_;
};

// On a panel's node: updates its red points whenever it is shown or the server sends a change.
class PanelRedPoints : public Component {
 public:
  int part = 0;  // the part of a list that the panel shows now, see SetPanelAllRedPoint

 protected:
  void OnCreate() override { changes_.Listen(GameEventTypes::RedPointRefresh, {this, &PanelRedPoints::OnRefresh}); }
  void OnEnable() override;

 private:
  void OnRefresh(GameEventTypes, QuickVarList& args);
  Subscriptions changes_;
};
inline void FollowRedPoints(const Ref<Node>& panel) { panel->GetOrAdd<PanelRedPoints>(); }  // call it in Init

// Shows a dot on a cell, or any other node, while a red point of its panel is lit for this part of the list. The dot is
// the node "redPoint" in the cell.
//
//   void ShowActivity(Ref<LoopViewPoolCell> cell, int index) { ShowRedPoint(cell, activities[index].ID); }
void ShowRedPoint(WidgetOf<Node> cell, int part);
void ShowRedPoint(WidgetOf<Node> cell, const std::vector<int>& parts);  // for any of these parts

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

// On a panel's node: shows its dot for daily activities while there is one to do.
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
// `panel` is the node of an open panel. `part`, if above 0, is the part of a list that the panel shows now.
void SetPanelOneRedPoint(const Ref<Node>& panel, const redPoint& point, int part = 0);
void SetPanelAllRedPoint(const Ref<Node>& panel, int part = 0);
// Changes only red points with this argument.
void SetPanelOneRedPointWithCustomArg(const Ref<Node>& panel, const redPoint& point, int customArg);
void SetPanelAllRedPointWithCustomArg(const Ref<Node>& panel, int customArg);

std::vector<int> GetRedPointDic(std::string_view panel);  // returns all parts with a lit point, without duplicates
// For cells whose name is their part.
void ShowOrHideRedPoint(int count, const Ref<LoopScrollView>& list, std::string_view panel);
void SetRedPointClickStatu(int id, bool clicked);
void ClearAllRedPointClickStatu();  // called at login: also forgets the points, because another player may log in
}  // namespace GameItemUtil
