/*
 * Measures the opening and the scrolling of a full bag with the game's real tables. SetUp packs
 * the content, waits for the tables and fills the views of a main player. Both benchmarks then
 * page through the list once before the timing, so that loading pictures does not count.
 */
#include <benchmark/benchmark.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "bench/clock.h"
#include "bench/ui/frame.h"
#include "core/config/config_manager.h"
#include "net/net_object_manager.h"
#include "packer/pack.h"
#include "platform/device/folders.h"
#include "tables/equipment.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/panel_manager.h"

// A bag with 300 items. Half of them are gear that is compared with the worn pieces. All pictures are loaded. Goals: it
// opens in 10 ms, and no frame takes longer than 16 ms while it scrolls from end to end.

static void Wait(int frames) {
  while (frames-- > 0) {
    Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

static Ref<NetView> AddView(int id, int capacity) {
  Ref<NetView> view = New<NetView>(id, capacity);
  NetObjectManager::AddView(view);
  return view;
}
static void Fill(const Ref<NetView>& view, const std::vector<int>& things) {
  // Ends with the list or the capacity, whichever comes first. Places count from 1, and the
  // amounts repeat from 1 to 7.
  for (size_t i = 0; i < things.size() && int(i) < view->Capacity(); ++i) {
    Ref<NetObject> thing = New<NetObject>(view->ID(), things[i]);
    thing->SetProperty(prop::Amount, int(i % 7 + 1));
    view->AddViewObject(int(i) + 1, thing);
  }
}

static void SetUp() {
  // Comes before the packing, which writes to the folder that follows from it.
  Folders::SetData((std::filesystem::temp_directory_path() / "bag_bench").string());
  GraphicsDevice::Current().SetSize(1920, 1080);
  if (PackAll({"content", Folders::Files()}) != 0) throw std::runtime_error("the content has mistakes");
  PanelManager::CreateInstance();
  for (int i = 0; i < 5000 && !ConfigManager::isDone(); ++i) Wait(1);
  Ref<NetObject> player = New<NetObject>(7);
  player->SetProperty(prop::Level, 60);
  NetObjectManager::AddSceneObject(player);
  NetObjectManager::SetMainPlayerID(7);

  std::vector<int> pieces, things;
  for (auto& [id, row] : ConfigManager::Get<EquipMainCfgLoader>()->GetData()) pieces.push_back(id);
  for (auto& [id, row] : ConfigManager::Get<ItemMainCfgLoader>()->GetData()) things.push_back(id);
  std::vector<int> all;
  // Gear and other items take turns. The remainder starts a short table again: with 40 pieces,
  // turn 45 takes piece 5. Both tables need at least one row.
  for (size_t i = 0; i < 150; ++i) {
    all.push_back(pieces[i % pieces.size()]);
    all.push_back(things[i % things.size()]);
  }
  Fill(AddView(VIEW_ID_EQUIP_BAG, 300), all);
  // The worn pieces that the gear in the bag is compared with; they fill places 1 to 5 of 12.
  Fill(AddView(VIEW_ID_EQUIP, 12), {20000015, 20000121, 20000122, 20000051, 20000124});
  AddView(VIEW_ID_WEAPON_BOX, 12);
}

// Searched anew at each call, because the panel and its list are destroyed and built again between
// openings. The panel has to be open.
static Ref<LoopScrollView> List() {
  return PanelManager::GetPanelTransform("BackpackPanel")->FindBelow("VerticalScrollView")->GetBelow<LoopScrollView>();
}

static void OpenBagOf300(benchmark::State& state) {
  SetUp();
  PanelManager::OpenPanel("BackpackPanel");
  // loads all pictures
  for (int row = 0; row < 300; row += 30) {
    List()->Resume(300, row);
    Wait(10);
  }
  for (auto _ : state) {
    state.PauseTiming();
    PanelManager::DestroyPanel("BackpackPanel");
    // A frame without the panel, so that its removal is finished before the clock runs again.
    Frame();
    state.ResumeTiming();
    PanelManager::OpenPanel("BackpackPanel");
    Frame();
  }
  state.counters["places seen"] = List()->itemTypeEnd - List()->itemTypeStart;
  Scene::Stop();
}
BENCHMARK(OpenBagOf300)->Unit(benchmark::kMillisecond);

static void ScrollBagOf300(benchmark::State& state) {
  SetUp();
  PanelManager::OpenPanel("BackpackPanel");
  for (int row = 0; row < 300; row += 30) {
    List()->Resume(300, row);
    Wait(10);
  }
  double longest = 0;
  for (auto _ : state) {
    // Starts each pass from the beginning of the list.
    List()->Resume(300);
    // 200 frames of 70 units move the content by 14,000 in total.
    for (int frame = 0; frame < 200; ++frame) {
      const double start = Now();
      List()->content->SetAnchoredPosition(List()->content->AnchoredPosition() + Vec2(0, 70));
      Frame();
      // Kept across all passes, so a single slow frame shows in the result.
      longest = std::max(longest, Now() - start);
    }
  }
  state.counters["longest frame, ms"] = longest;
  Scene::Stop();
}
BENCHMARK(ScrollBagOf300)->Unit(benchmark::kMillisecond)->Iterations(3);
