#include "tests/ui/panels.h"
#include "ui/bindings/player_label.h"

struct BindingTest : testing::Test {
  Ref<NetObject> player = New<NetObject>(7);
  BindingTest() { trace.clear(); }
  std::string Seen(const std::string& value) {
    std::string seen = "nothing";
    PropertyBinding binding(
        player, {value}, [&](const std::vector<Variant>& now) { seen = now.empty() ? "" : now[0].ToString(); });
    return seen;
  }
};

TEST_F(BindingTest, ValuesAreWorkedOutFromProperties) {
  player->SetProperty(prop::HP, 50);
  player->SetProperty(prop::MaxHP, 200);
  player->SetProperty(prop::Name, "Lin");
  player->SetProperty("A^2", "odd");
  struct {
    const char* value;
    const char* seen;
  } cases[] = {
      {"@HP", "50"}, {"@HP*100/@MaxHP", "25"}, {"(@HP+@Gone)*2", "100"}, {"@Name", "Lin"}, {"@Gone", "0"},
      {"text", "text"}, {"@A^2", "odd"}, {"@Name*2", "nothing"},  // these can't be calculated, which is logged
  };
  for (auto& [value, seen] : cases) EXPECT_EQ(Seen(value), seen) << value;
}

TEST_F(BindingTest, RedrawsOnlyWhatUsesTheProperty) {
  player->SetProperty(prop::HP, 50);
  player->SetProperty(prop::MaxHP, 200);
  {
    PropertyBinding share(player, {"@HP*100/@MaxHP"},
        [](const std::vector<Variant>& now) { trace += "share" + now[0].ToString() + " "; });
    PropertyBinding both(player, {"@HP", "@Level"},
        [](const std::vector<Variant>& now) { trace += "both" + FillFormat("{1}:{0}\\n", now); });
    EXPECT_EQ(Trace(), "share25 both0:50\n");
    player->SetProperty(prop::MaxHP, 100);
    EXPECT_EQ(Trace(), "share50 ");
    player->SetProperty(prop::Level, 3);
    EXPECT_EQ(Trace(), "both3:50\n");
    player->SetProperty(prop::MaxHP, "none");  // the shown value stays
    EXPECT_EQ(Trace(), "");
    PropertyBinding plain(player, {"Gold"}, [](const std::vector<Variant>& now) { trace += now[0].ToString() + " "; });
    for (int gold : {5, 6}) player->SetProperty("Gold", gold);
    EXPECT_EQ(Trace(), "Gold 5 6 ");
  }
  player->SetProperty(prop::HP, 1);
  EXPECT_EQ(Trace(), "");
}

TEST_F(BindingTest, ListsFollowRecords) {
  Ref<LoopScrollView> list = Scene::AddRect("List", nullptr)->Add<LoopVerticalScrollView>();
  for (int i : {1, 2}) player->AddRecordRow("team_rec", player->GetRecordRowNum("team_rec"), {i});
  RecordBindingCallback fill{&*list, [](Ref<LoopViewPoolCell> cell, int index, const RecordRow& values) {
    trace += (cell ? "row" : "none") + std::to_string(index) + " " + (values.empty() ? "" : values[0].ToString());
  }};
  Ref<RecordBinding> binding = New<RecordBinding>(list, player, "team_rec", fill, 0);
  EXPECT_EQ(list->totalCount, 2);
  player->AddRecordRow("team_rec", player->GetRecordRowNum("team_rec"), {3});
  EXPECT_EQ(list->totalCount, 3);
  binding = New<RecordBinding>(list, player, "team_rec", fill, 4);
  for (int i = 0; i < 3; ++i) player->RemoveRecordRow("team_rec", 0);
  EXPECT_EQ(list->totalCount, 4);
  EXPECT_EQ(Trace(), "none-1 ");
  binding = nullptr;
  player->AddRecordRow("team_rec", player->GetRecordRowNum("team_rec"), {3});
  EXPECT_EQ(Trace(), "");
  Scene::Stop();
}

TEST_F(BindingTest, LabelsShowTheMainPlayer) {
  NetObjectManager::AddSceneObject(player);
  NetObjectManager::SetMainPlayerID(7);
  player->SetProperty("Rate", 0.35);
  player->SetProperty("Gold", 123456);
  Ref<Node> money = Scene::AddRect("Money", nullptr), node = Scene::AddRect("Label", nullptr);
  money->SetActive(false);
  Ref<Text> amount = money->Add<Text>();
  money->Add<UINumFormat>()->vals = "@Gold";
  money->SetActive(true);
  SetText(amount, "sold out");
  player->SetProperty("Gold", 5);
  EXPECT_EQ(amount->text, "sold out");
  node->SetActive(false);
  Ref<Text> text = node->Add<Text>();
  Ref<UILabelParse> label = node->Add<UILabelParse>();
  label->vals = "@Rate";
  label->percentNum = 100;
  label->decimalPlaces = "0.0";
  node->SetActive(true);
  EXPECT_EQ(text->text, "35.0");
  player->SetProperty("Rate", 0.5);
  EXPECT_EQ(text->text, "50.0");
  SetText(text, "closed");
  player->SetProperty("Rate", 0.6);
  EXPECT_EQ(text->text, "closed");
  SetText({nullptr, "Gone"}, "nothing happens");
  Scene::Stop();
}
