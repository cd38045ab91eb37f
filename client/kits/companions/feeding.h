#pragma once  // To feed mounts, pets or allies with what makes them stronger: FeedingStrip, the part food
#include "tables/growth.h"
#include "ui/widgets/widget_of.h"

// Some things make the player's mounts stronger, others his pets or his allies, each so many times.
enum class Fed { Nobody = 0, Allies = 1, Pets = 2, Mounts = 3 };

namespace Feeding {
Fed WhoIsIn(int view);                              // whom the things are for that are fed to those in a container
std::vector<Row<CommonGrowthFosterCfg>> FoodOf(Fed who);
int GetFosterLevel(int food);                       // how often it has been fed, by the ID of its row
void Feed(const CommonGrowthFosterCfg& food);       // asks the server, or says that they have had enough of it
}  // namespace Feeding

// A row of food: a tap feeds what the player has, and tells about the rest.
//
//   WIDGET(Rect, m_mountEquip);                     // in the sheet a row with the parts "food" from its third child on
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
