/*
 * Checks how bundles are opened, counted and closed, with small bundle files that are written into
 * a temporary folder. A request for an asset adds one use to its bundle and to those that it
 * needs, directly or through others; releasing the request takes them back. Ask starts requests,
 * Finish runs frames until they are done, and Uses shows the counts that are left. Further tests
 * stop the game while a worker still reads, and check how heavy jobs are spread over frames.
 */
#include "core/assets/asset_load_manager.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "core/assets/heavy_job.h"
#include "platform/device/files.h"
#include "platform/device/folders.h"
#include "tests/until.h"

// An asset that refers to another one, and takes some time to load.
class SlowLetter : public Asset {
 public:
  // The worker sets the first flag and waits for the second, so a test can act while the load is
  // certainly in progress. Neither is reset, so a later load of this class in the same process
  // would not wait.
  static inline std::atomic<bool> isBeingRead = false, mayEnd = false;
  Ref<TextAsset> other;
  void Load(std::string data) override {
    isBeingRead = true;
    mayEnd.wait(false);
    other = ReferenceScope::Get<TextAsset>(data);
  }
};
REGISTER(SlowLetter);

// The bundle house needs wall and door, and wall needs stone. The bundle ruin needs wall and gap, but gap isn't a valid
// bundle.
struct AssetLoading : testing::Test {
  const std::string folder = testing::TempDir() + "asset_loading";
  AssetLoading() {
    // Files that a previous test has put here, such as a changed house, would otherwise be found
    // again.
    std::filesystem::remove_all(folder);
    Folders::SetData(folder);
    std::vector<AssetManifest::Entry> bundles{{"stone"}, {"door"}, {"wall", {"stone"}}, {"house", {"wall", "door"}},
        {"ruin", {"wall", "gap"}}, {"gap", {"door"}}};
    for (auto& bundle : bundles) Put(bundle.Name, {{bundle.Name, "TextAsset", "the " + bundle.Name}});
    // Overwrites the valid bundle from the loop above, so it must come after it. The manifest
    // still lists gap with its need for door.
    Files::Write(Folders::Files() + "/Windows/gap", "no bundle");
    MsgWriter out;
    Write(out, bundles);
    Put("Windows", {{"AssetBundleManifest", "AssetManifest", out.data}});
    ResetLogCounts();
  }
  ~AssetLoading() override { Scene::Stop(); }
  static void Put(const std::string& name, std::vector<PackedAsset> assets) {
    BundleFile::Write(Folders::Files() + "/Windows/" + name, assets);
  }

  // The number of uses of each open bundle, such as "house1 wall1". Bundles that can't be opened have a "!".
  static std::string Uses(
      std::initializer_list<const char*> names = {"stone", "wall", "door", "house", "ruin", "gap"}) {
    std::string text, error;
    for (const char* name : names) {
      auto open = AssetLoadManager::GetLoadedAssetBundle(name, error);
      if (open || !error.empty()) text += name + (open ? std::to_string(open->referencedCount) : "!") + " ";
    }
    return text;
  }
  static auto Ask(const char* bundle) { return AssetLoadManager::LoadAssetAsync<TextAsset>(bundle, bundle); }
  static std::string Text(const Ref<AssetBundleLoadAssetOperation>& operation) {
    Ref<TextAsset> text = operation->GetAsset<TextAsset>();
    return text ? text->text : "none";
  }
  static void Finish(std::initializer_list<Ref<AssetLoadOperation>> operations) {
    // The frames drive the loading. A failed ASSERT leaves only this function, and the calling
    // test goes on.
    for (auto& operation : operations)
      ASSERT_TRUE(Comes([&] { return operation->IsDone(); }, [] { Scene::Frame(0.01); }));
  }
};

TEST_F(AssetLoading, CountsEveryUse) {
  EXPECT_EQ(AssetLoadManager::LoadAsset<TextAsset>("house", "house")->text, "the house");
  // The wrong class: returns nothing, but counts as a use.
  EXPECT_FALSE(AssetLoadManager::LoadAsset<NodeTemplate>("wall", "wall"));
  // House brings one use each to wall, door and stone, the last through wall. The load of wall
  // adds one more to wall and stone.
  EXPECT_EQ(Uses(), "stone2 wall2 door1 house1 ");
  AssetLoadManager::UnLoadAssetBundle("house");
  EXPECT_EQ(Uses(), "stone1 wall1 ");
  AssetLoadManager::UnLoadAssetBundle("wall");
  // One release too many does nothing; the count doesn't fall below zero.
  AssetLoadManager::UnLoadAssetBundle("wall");
  EXPECT_EQ(Uses(), "");
}

TEST_F(AssetLoading, JoinsRequestsOfTheSameBundle) {
  auto first = Ask("house"), second = Ask("house"), released = Ask("door");
  // Released before it has loaded, the request still gets done, but yields no asset and leaves no
  // use. So door has 2 below, from the two requests for house.
  released->Unload();
  EXPECT_FALSE(first->IsDone());
  Finish({first, second, released});
  EXPECT_EQ(Text(first) + Text(second) + Text(released), "the housethe housenone");
  EXPECT_EQ(Uses(), "stone2 wall2 door2 house2 ");
  first->Unload();
  // An operation gives back its uses once, however often it is unloaded; otherwise the second
  // request would lose its bundle.
  first->Unload();
  EXPECT_EQ(Uses(), "stone1 wall1 door1 house1 ");
  second->Unload();
  EXPECT_EQ(Uses(), "");
  EXPECT_EQ(Text(first), "the house");  // an asset that is in use stays loaded
}

TEST_F(AssetLoading, TakesOverWhatIsOnItsWay) {
  auto pending = Ask("house");
  EXPECT_TRUE(AssetLoadManager::LoadAsset<TextAsset>("house", "house"));
  Finish({pending});
  // The direct load and the pending request each count, although they share one opened bundle.
  EXPECT_EQ(Uses(), "stone2 wall2 door2 house2 ");
}

TEST_F(AssetLoading, HoldsNothingForBundlesThatFail) {
  auto ruin = Ask("ruin"), gap = Ask("gap");
  Finish({ruin, gap});
  // Ruin loads although gap, which it needs, can't be opened. Both requests meet the same bad
  // file, but it is logged once.
  EXPECT_EQ(Text(ruin) + Text(gap), "the ruinnone");
  EXPECT_TRUE(gap->HasFailed());
  EXPECT_EQ(CountedLogs().errors, 1);
  EXPECT_EQ(Uses(), "stone1 wall1 ruin1 gap! ");
  AssetLoadManager::LoadAsset<TextAsset>("house", "house");
  auto again = Ask("gap");
  Finish({again});
  gap->Unload();
  again->Unload();
  AssetLoadManager::UnLoadAssetBundle("gap");
  ruin->Unload();
  // Gap needs door, but as it failed it holds no use of it. Releasing it three times therefore
  // leaves door at the 1 that belongs to house.
  EXPECT_EQ(Uses(), "stone1 wall1 door1 house1 gap! ");
  // The path would lead to an existing file, but a name that climbs out of the folder is refused.
  EXPECT_FALSE(AssetLoadManager::LoadAsset<TextAsset>("../Windows/wall", "wall"));
}

TEST_F(AssetLoading, KeepsPreservedBundlesOpen) {
  AssetLoadManager::PreSaveLoadAssetBundle("wall");
  AssetLoadManager::LoadAsset<TextAsset>("house", "house");
  for (int i = 0; i < 3; ++i) {
    AssetLoadManager::UnLoadAssetBundle("house");
    AssetLoadManager::UnLoadAssetBundle("wall");
  }
  // Releasing leaves wall at 2, one use for keeping it and one from house, and the same holds for
  // stone, which it needs. House and door are not kept and close.
  EXPECT_EQ(Uses({"stone", "wall", "door", "house"}), "stone2 wall2 ");
}

TEST_F(AssetLoading, DropsWhatIsPendingWhenTheSceneChanges) {
  auto loaded = Ask("wall");
  Finish({loaded});
  auto dropped = Ask("house");
  AssetLoadManager::OnDispose();
  EXPECT_TRUE(dropped->IsDone() && dropped->HasFailed());
  EXPECT_EQ(Uses(), "stone1 wall1 ");
  auto again = Ask("house");
  dropped->Unload();  // doesn't release the uses of others
  Finish({again});
  EXPECT_EQ(Uses(), "stone2 wall2 door1 house1 ");
}

TEST_F(AssetLoading, GivesBackWhatNobodyWantedWhenTheSceneChanges) {
  auto wall = Ask("wall");
  Finish({wall});
  // Nobody holds this request when the scene changes. Had its uses stayed behind, the last check
  // would find house at 2.
  Ask("house")->Unload();
  AssetLoadManager::OnDispose();
  auto again = Ask("house");
  Finish({again});
  EXPECT_EQ(Text(again), "the house");
  EXPECT_EQ(Uses(), "stone2 wall2 door1 house1 ");
}

TEST_F(AssetLoading, LeavesAWorkerWhatHeReadsFromWhenTheGameEnds) {
  // The letter's text names the bundle and the asset that it refers to. The worker looks them up
  // only after the game has stopped, so the old bundles must stay open for him.
  Put("house", {{"letter", "SlowLetter", "wall|wall"}});
  auto load = AssetLoadManager::LoadAssetAsync<SlowLetter>("house", "letter");
  ASSERT_TRUE(Comes([] { return bool(SlowLetter::isBeingRead); }, [] { Scene::Frame(0.01); }));
  load->Unload();
  Scene::Stop();
  AssetLoadManager::LoadAsset<TextAsset>("wall", "wall");  // another game starts and ends
  Scene::Stop();
  // The value has to change before the notification, since a waiting thread that still sees false
  // goes on waiting.
  SlowLetter::mayEnd = true;
  SlowLetter::mayEnd.notify_all();
  ASSERT_TRUE(Comes([&] { return load->IsDone(); }));
  ASSERT_TRUE(load->GetAsset<SlowLetter>() && load->GetAsset<SlowLetter>()->other);
  EXPECT_EQ(load->GetAsset<SlowLetter>()->other->text, "the wall");
  EXPECT_EQ(CountedLogs().errors, 0);
  EXPECT_TRUE(Comes([] { return !Bundle::Find("house") && !Bundle::Find("stone"); })) << "he was the last";
}

TEST_F(AssetLoading, KnowsWhatASmallClientHas) {
  EXPECT_TRUE(AssetLoadManager::AssetBundleFileExists("no such bundle"));
  AssetLoadManager::isSmallClient = true;
  EXPECT_FALSE(AssetLoadManager::AssetBundleFileExists("later"));
  Put("later", {});
  EXPECT_TRUE(AssetLoadManager::AssetBundleFileExists("later"));
  // The flag is static and would change the answers in later tests.
  AssetLoadManager::isSmallClient = false;
}

TEST(HeavyJobs, LeaveTimeForTheFrameAndBeginWithTheNearest) {
  std::vector<float> waiting{9, 3, 7, 1, 5}, done;
  for (int frame = 0; frame < 5; ++frame) {
    FrameClock::Advance(0.01);
    // A job takes 5 ms of a 10 ms frame. In the first frame 9 is asked first and runs, and the
    // others are refused, but their distances are now known. So 1 goes next, although 3 and 7
    // stand before it in the list.
    std::erase_if(waiting, [&](float distance) {
      if (!HeavyJob::CanDo(distance)) return false;
      HeavyJob job;
      for (Stopwatch time; time.Seconds() < 0.005;) {}
      done.push_back(distance);
      return true;
    });
  }
  EXPECT_EQ(done, (std::vector<float>{9, 1, 3, 5, 7}));  // in the first frame the jobs don't know of each other
}
