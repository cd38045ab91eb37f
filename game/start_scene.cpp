#include "game/start_scene.h"

#include "core/assets/asset_load_manager.h"
#include "platform/anim/animator.h"
#include "platform/assets/kinds.h"
#include "platform/device/random.h"
#include "platform/nav/navigation.h"
#include "platform/scene/manager.h"

// Walks from one place to the next, for ever.
class Stroller : public Component {
 public:
  std::vector<Vec3> places;

 private:
  static constexpr float pace = 1.4f;  // metres a second; the clip "escort" keeps its soles on the ground
  NavPath path_;
  int next_ = 0;

  void OnUpdate() override {
    if (next_ >= path_.count) {
      Vec3 place = places.at(size_t(Random::Game().Int(0, int(places.size()))));
      if (!Navigation::FindPath(node->Position(), place, path_)) return;
      next_ = 1;
    }
    if (next_ >= path_.count) return;
    Vec3 way = path_.points[next_] - node->Position();
    way.y = 0;
    float step = pace * FrameClock::FrameTime(), left = glm::length(way);
    if (left <= step) return void(++next_);
    node->SetRotation(glm::slerp(node->Rotation(), LookRotation(way), std::min(1.0f, 5 * FrameClock::FrameTime())));
    if (auto reached = Navigation::Move(node->Position(), way * (step / left))) node->SetPosition(*reached);
  }
};
REGISTER(Stroller);

class StartScene : public ManagerTemplate<StartScene> {
  void InitManager() override { StartRoutine(Open()); }

  Routine Open() {
    Ref<AssetLoadOperation> level = AssetLoadManager::LoadLevelAsync("scenes/scene_willow_ford.bundle", "willow_ford", false);
    co_await level;
    std::vector<Vec3> places;
    for (auto& spawn : Scene::Find("Spawns")->Children()) places.push_back(spawn->Position());
    for (const char* figure : {"villager_aunt", "villager_farmer", "villager_merchant", "heron_boy", "moon_girl"}) {
      Ref<Node> walker = Scene::Add(figure);
      walker->SetPosition(places.at(size_t(Random::Game().Int(0, int(places.size())))));
      walker->Add<Stroller>()->places = places;
      Ref<NodeTemplate> pattern = AssetLoadManager::LoadAsset<NodeTemplate>("models/mdl_" + std::string(figure) + ".bundle", figure);
      if (!pattern) continue;
      pattern->Copy(walker)->Get<Animator>()->SetBool("escort", true);
    }
  }
};
REGISTER(StartScene);

void OpenStartScene() { StartScene::CreateInstance(); }
