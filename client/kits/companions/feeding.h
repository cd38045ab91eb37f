#pragma once  // To feed mounts, pets or allies with items that make them stronger: FeedingStrip, the part food
#include "tables/growth.h"
#include "ui/widgets/widget_of.h"

// Each food makes all mounts, all pets or all allies of the player stronger. It can be used a limited number of times.
enum class Fed { Nobody = 0, Allies = 1, Pets = 2, Mounts = 3 };

namespace Feeding {
Fed WhoIsIn(int view);                              // returns who eats the food for those in the container `view`
std::vector<Row<CommonGrowthFosterCfg>> FoodOf(Fed who);
int GetFosterLevel(int food);                       // how often it has been used; `food` is the ID of its row
void Feed(const CommonGrowthFosterCfg& food);       // asks the server to use it, or says that the limit is reached
}  // namespace Feeding

// A row of food. A tap uses food that the player has, and opens the tips of the others.
//
//   WIDGET(Rect, m_mountEquip);                     // in the sheet, a row; its parts "food" start at the third child
//   Ref<FeedingStrip> food;
//   void Init() override { food = New<FeedingStrip>(ui.m_mountEquip, Fed::Mounts); }
//   void OnStart() override { food->Show(); }
//   void Register() override {
//     Listen(VIEW_ID_EQUIP_BAG, {food.get(), &FeedingStrip::Show});
//     Listen<FosterCounts>(MainPlayer(), {food.get(), &FeedingStrip::Show});
//   }
//   void OnImageClick(int, Ref<Node> place) { food->Tap(place); }
class FeedingStrip : public Object {
 public:
  FeedingStrip(WidgetOf<Node> row, Fed who);
  void Show();
  void Tap(const Ref<Node>& inPlace);

 private:
  Ref<Node> row_;
  std::vector<Row<CommonGrowthFosterCfg>> food_;
};
