#include "platform/assets/bundle.h"

#include <gtest/gtest.h>

#include "platform/assets/kinds.h"
#include "platform/device/files.h"
#include "platform/scene/scene.h"
#include "tests/until.h"

// An asset that refers to another one, as "=" and its name.
class Pointer : public Asset {
 public:
  Ref<TextAsset> target;
  void Load(std::string data) override {
    if (!data.starts_with('=')) throw std::runtime_error("no pointer");
    target = ReferenceScope::Get<TextAsset>(data.substr(1));
  }
};
REGISTER(Pointer);

struct Bundles : testing::Test {
  const std::string path = testing::TempDir() + "bundles/a.bundle";
  Bundles() { ResetLogCounts(); }
  static std::vector<PackedAsset> Sample() {
    return {{"long", "TextAsset", std::string(3000, 'x')}, {"same name", "Pointer", "=long"},
        {"same name", "TextAsset", "short"}, {"lost", "Pointer", "=nothing"}, {"far", "Pointer", "=b.bundle|there"},
        {"strange", "NoSuchKind", ""}};
  }
  Ref<Bundle> Open(const std::string& name = "a.bundle") {
    BundleFile::Write(path, Sample());
    return Bundle::Open(name, path);
  }
};

TEST_F(Bundles, GiveAssetsByNameAndKind) {
  Ref<Bundle> bundle = Open();
  EXPECT_LT(Files::Length(path), 1500);
  Ref<TextAsset> text = bundle->Load<TextAsset>("same name");
  EXPECT_EQ(text->text, "short");
  Ref<Pointer> pointer = bundle->LoadAsync<Pointer>("same name")->Wait().As<Pointer>();
  EXPECT_EQ(pointer->target->text, std::string(3000, 'x'));
  EXPECT_EQ(bundle->Load<TextAsset>("long"), pointer->target);  // read only once, then shared
  EXPECT_EQ(CountedLogs().errors, 0);

  bundle = nullptr;
  EXPECT_TRUE(Comes([] { return !Bundle::Find("a.bundle"); }));  // the worker also closes it
  EXPECT_EQ(text->text, "short");
}

TEST_F(Bundles, FindAssetsOfOtherOpenBundles) {
  Ref<Bundle> bundle = Open();
  EXPECT_FALSE(bundle->Load<Pointer>("far")->target);
  EXPECT_EQ(CountedLogs().lastError, "the bundle of b.bundle|there is not open");
  bundle = nullptr;

  std::string other = testing::TempDir() + "bundles/b.bundle";
  BundleFile::Write(other, std::vector<PackedAsset>{{"there", "TextAsset", "hello"}});
  Ref<Bundle> b = Bundle::Open("b.bundle", other);
  bundle = Open();
  EXPECT_EQ(bundle->Load<Pointer>("far")->target->text, "hello");
}

TEST_F(Bundles, TellWhatIsMissing) {
  EXPECT_FALSE(Bundle::Open("x", testing::TempDir() + "bundles/none"));
  EXPECT_EQ(
      CountedLogs().lastError, "cannot open the bundle x: there is no file " + testing::TempDir() + "bundles/none");
  Ref<Bundle> bundle = Open();
  EXPECT_FALSE(bundle->Load<TextAsset>("nothing"));
  EXPECT_EQ(CountedLogs().lastError, "a.bundle holds no TextAsset called nothing");
  EXPECT_FALSE(bundle->Load<Pointer>("long"));
  EXPECT_FALSE(bundle->Load("strange"));
  EXPECT_EQ(CountedLogs().errors, 4);
}

// If the file is damaged, an asset is either intact or missing, and each failure is logged.
TEST_F(Bundles, SurviveDamage) {
  BundleFile::Write(path, Sample());
  const std::string whole = Files::Read(path);
  auto check = [&](const std::string& damaged, const std::string& how) {
    ResetLogCounts();
    std::ofstream(path, std::ios::binary) << damaged;
    Ref<Bundle> bundle = Bundle::Open("a.bundle", path);
    if (!bundle) {
      EXPECT_EQ(CountedLogs().errors, 1) << how;
      return;
    }
    for (auto [name, right] : {std::pair("long", std::string(3000, 'x')), {"same name", "short"}}) {
      Ref<TextAsset> text = bundle->Load<TextAsset>(name);
      if (text) {
        EXPECT_EQ(text->text, right) << how;
      } else {
        EXPECT_GT(CountedLogs().errors, 0) << how;
      }
    }
  };
  for (size_t size = 0; size < whole.size(); size += 3) check(whole.substr(0, size), "cut at " + std::to_string(size));
  for (size_t at = 0; at < whole.size(); ++at) {
    std::string flipped = whole;
    flipped[at] ^= char(1 << at % 8);
    check(flipped, "flipped at " + std::to_string(at));
  }
}

// Indexes with a correct checksum that contain wrong values on purpose.
TEST_F(Bundles, SurviveWrongIndexes) {
  const int64_t far = int64_t(1) << 40, most = INT64_MAX;
  for (auto [offset, size, full] : std::initializer_list<std::tuple<int64_t, int64_t, int64_t>>{{far, 5, 5},
           {0, far, far}, {most, most, 1}, {-1, 5, 5}, {0, -5, -5}, {0, 5, most}, {0, 5, far}, {0, 5, 100}}) {
    BundleEntry entry{"a", "TextAsset", offset, size, full, BundleFile::ChecksumOf("hello")};
    BundleFile::Write(path, {entry}, "hello");
    Ref<Bundle> bundle = Bundle::Open("a.bundle", path);
    EXPECT_FALSE(bundle && bundle->Load("a"));
  }
}

TEST_F(Bundles, ATemplateThatALoadingThreadDropsIsTakenApartByTheMainThread) {
  Ref<NodeTemplate> dropped = New<NodeTemplate>();
  Weak<Node> node = dropped->Pattern()->Pattern();
  std::thread([last = std::move(dropped)]() mutable { last = nullptr; }).join();
  EXPECT_TRUE(node);
  Scene::FreeMemory();
  EXPECT_FALSE(node);
}
