/*
 * Walks through the game's tables and checks that every figure, picture, effect, scene and sound
 * they name was packed. ContentTest opens the real bundles; SetUp then lets ConfigManager read its
 * tables from them and collects the names of all pictures. The tests go through the rows and pass
 * each name to HasBundle, HasPicture or HasFigure, which put the row's ID into the message. These
 * helpers don't stop a test, so one run shows all the gaps.
 */
#include <set>

#include "base/text.h"
#include "core/config/config_manager.h"
#include "core/config/language_pack.h"
#include "platform/assets/kinds.h"
#include "tables/companions.h"
#include "tables/dragons.h"
#include "tables/effects.h"
#include "tables/equipment.h"
#include "tables/model_heights.h"
#include "tables/mounts.h"
#include "tables/npcs.h"
#include "tables/scenes.h"
#include "tables/sounds.h"
#include "tests/core/tables.h"
#include "tests/packer/content.h"

// All assets that the game's tables name must be in its bundles.
struct Named : ContentTest {
  // The names from all picture bundles together. A picture counts as present whichever bundle
  // holds it.
  std::set<std::string> pictures;

  void SetUp() override {
    ContentTest::SetUp();
    // Must come after ContentTest::SetUp and before the first Get, as the tables are read from the
    // packed bundles. A missing bundle gives null.
    ConfigManager::SetSource([](const std::string& bundle, const std::string& name) {
      Ref<Bundle> found = Bundle::Find(bundle);
      return found ? found->Load<TextAsset>(name) : nullptr;
    });
    Tables::Load();
    for (auto& bundle : open)
      if (bundle->name.starts_with("ui/texture/"))
        for (auto& name : bundle->AssetNames()) pictures.insert(name);
  }
  void TearDown() override {
    // The base goes first, so that errors logged by the loaders during the test are still counted.
    ContentTest::TearDown();
    ConfigManager::SetSource(nullptr);
  }

  template <class Loader>
  static const auto& Rows() {
    return ConfigManager::Get<Loader>()->GetData();
  }
  static void HasBundle(int id, const std::string& name) {
    // Tables may write names with capitals; the bundles' names are in lower case.
    EXPECT_TRUE(Bundle::Find(LowerCase(name) + ".bundle")) << id << " names " << name;
  }
  void HasPicture(int id, const std::string& photo) const {
    // An empty name is allowed and means that the row has no picture.
    EXPECT_TRUE(photo.empty() || pictures.contains(photo)) << id << " names " << photo;
  }
  static void HasFigure(int id, const std::string& model, const std::string& controller) {
    // For "Guard,Head_2" the bundle is models/mdl_guard.bundle; what follows the comma isn't
    // checked here.
    HasBundle(id, "models/mdl_" + std::string(Split(model, ',').front()));  // the name of a head may follow
    if (!controller.empty()) HasBundle(id, "controllers/" + controller);  // figures that never move have no controller
  }
};

TEST_F(Named, FiguresStand) {
  for (auto& [id, row] : Rows<NpcCfgLoader>()) HasFigure(id, row.ModelName, row.Controller);
  for (auto& [id, row] : Rows<MountAttributeCfgLoader>()) {
    HasFigure(id, row.ModelName, row.ControllerName);
    HasPicture(id, row.Photo);
  }
  for (auto& [id, row] : Rows<DragonMainCfgLoader>()) {
    HasFigure(id, row.ModelName, row.ControllerName);
    HasPicture(id, row.Photo);
  }
  for (auto& [id, row] : Rows<CommonModelCfgLoader>()) {
    // A row with wing effects is shown by an effect, so its model isn't looked for.
    if (row.WingEffects == 0) HasFigure(id, row.ModelName, row.Controller);
    HasPicture(id, row.Photo);
  }
}

TEST_F(Named, ThingsAreWorn) {
  auto effects = ConfigManager::Get<EffectCfgLoader>();
  for (auto& [id, row] : Rows<EquipMainCfgLoader>()) {
    // Zero stands for nothing worn. Other numbers must be rows of the effect table, whose own
    // bundles are checked below.
    for (int worn : {row.LeftWeapon, row.RightWeapon, row.WingEffects})
      EXPECT_TRUE(worn == 0 || effects->GetConfig(worn)) << id << " names " << worn;
    // Each sex has its own body, and both bundles must exist.
    for (auto& [sex, body] : row.ClothSkins) HasBundle(id, "models/skin_" + body);
    HasPicture(id, row.Photo);
  }
  for (auto& [id, row] : effects->GetData()) HasBundle(id, "effects/fx_" + row.AssetName);
}

TEST_F(Named, ScenesHaveGroundMapNameAndMusic) {
  auto scenes = ConfigManager::Get<SceneListCfgLoader>();
  auto sounds = ConfigManager::Get<AudioCfgLoader>();
  for (int id : scenes->GetKeys()) {
    const SceneListCfg& scene = *scenes->GetConfig(id);
    HasBundle(id, "scenes/scene_" + scene.AssetPath);
    HasBundle(id, "ui/texture/" + scene.Map);
    EXPECT_NE(ConfigManager::Get<LanguagePackLoader>()->GetConfig(Format("minmap_name_{0}", {id})), "")
        << id << " has no name on its map";
    // The music must exist and also be marked as a loop, or a scene would fall silent after one
    // round.
    EXPECT_TRUE(sounds->GetConfig(scene.BGM) && sounds->GetConfig(scene.BGM)->Loop) << id << " names " << scene.BGM;
  }
  for (auto& [id, row] : sounds->GetData()) HasBundle(id, "audio/audio_" + row.AssetName);
}
