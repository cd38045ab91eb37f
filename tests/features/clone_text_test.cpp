#include "kits/instances/clone_text.h"

#include "net/net_object_manager.h"
#include "properties/trials.h"
#include "tables/rules.h"
#include "tests/core/tables.h"

// Placeholders in braces show values of the player, the scene and its record. Unknown ones stay as they are.
TEST(CloneText, FillsIn) {
  Tables tables;
  tables.AddTexts("pack",
      "title\tThe Field\nwolves\t{0}/{3} wolves\nmore\t{&PlayerCount / 4}, level {%Level}, inspired {Inspire_Global}, "
      "{nobody}, {open\nnone\t\n");
  tables.Add("language", "Value\npack\n");
  ConfigManager::CreateInstance();
  NetObjectManager::CreateInstance();
  Tables::Load();
  Ref<NetObject> player = New<NetObject>(7), scene = NetObjectManager::Scene();
  NetObjectManager::AddSceneObject(player);
  NetObjectManager::SetMainPlayerID(7);
  player->SetProperty(prop::Level, 9);
  player->SetProperty(prop::RGuid, int64_t(70));
  scene->SetProperty(prop::Temp0, 2);
  scene->SetProperty(prop::Temp3, 9);
  scene->SetProperty(prop::PlayerCount, 10);
  scene->AddRecordRow("clone_prop_rec", 0, {int64_t(70), 0, 3});
  scene->AddRecordRow("clone_prop_rec", 1, {int64_t(71), 0, 5});  // another player

  Ref<RuleCfg> node = New<RuleCfg>();
  node->SetProp("clone_title", "title");
  node->SetProp("contents", "wolves,none,more");
  const CloneText text = ReadCloneText(*node);
  EXPECT_EQ(text.title, "The Field");
  EXPECT_EQ(text.lines, "2/9 wolves\n\n2.5, level 9, inspired 30%, {nobody}, {open");
  EXPECT_TRUE(text.playerProperties.contains("Level") && text.sceneProperties.contains("PlayerCount"));
}
