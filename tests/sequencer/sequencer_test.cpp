#include "platform/sequencer/sequencer.h"

#include <gtest/gtest.h>

#include "platform/scene/scene.h"
#include "platform/sequencer/tracks.h"

namespace {
std::string heard;  // the events, in their order

struct NoteItem : SequenceItem {
  std::string name;
  bool stopsAll = false, fails = false;
  void Begin() override {
    heard += name + " ";
    if (stopsAll) node->GetAbove<Sequencer>()->Stop();
    if (fails) throw std::runtime_error("on purpose");
  }
  void End() override { heard += "-" + name + " "; }
};

struct SequencerTest : testing::Test {
  Ref<Node> root = Scene::Add("show");
  Ref<Sequencer> sequencer = root->Add<Sequencer>();

  SequencerTest() { heard.clear(); }
  ~SequencerTest() override { Scene::Stop(); }
  Ref<NoteItem> Note(const std::string& name, float at, float seconds) {
    Ref<NoteItem> item = Scene::Add(name, root)->Add<NoteItem>();
    item->name = name;
    item->at = at;
    item->seconds = seconds;
    return item;
  }
  std::string Run(double seconds) {
    heard.clear();
    for (int i = 0; i < int(seconds * 10 + 0.5); ++i) Scene::Frame(0.1);
    return heard;
  }
};
}  // namespace

TEST_F(SequencerTest, WhatIsOverEndsBeforeTheNextBegins) {
  Note("second", 1, 1);
  Note("first", 0, 1);
  Note("short", 0.55, 0);
  sequencer->Play();
  EXPECT_EQ(heard, "first ") << "the first moment is there at once";
  EXPECT_EQ(Run(0.9), "short -short ");
  EXPECT_EQ(Run(0.3), "-first second ");
  EXPECT_TRUE(sequencer->IsPlaying());
  EXPECT_EQ(Run(1), "-second ");
  EXPECT_FALSE(sequencer->IsPlaying());
  sequencer->Play();
  EXPECT_EQ(heard, "-second first ") << "and once more from the start";
}

TEST_F(SequencerTest, EveryBeginningHasItsEndHoweverTheSequenceEnds) {
  auto play = [&] {
    heard.clear();
    sequencer->Play();
    Scene::Frame(0.1);
  };
  Note("long", 0, 9);
  Ref<NoteItem> later = Note("later", 5, 1);
  play();
  sequencer->Stop();
  EXPECT_EQ(heard, "long -long ");
  play();
  root->SetActive(false);
  EXPECT_EQ(heard, "long -long ");
  root->SetActive(true);
  EXPECT_FALSE(sequencer->IsPlaying());
  sequencer->Stop();
  later->at = 0;
  later->stopsAll = true;
  play();
  EXPECT_EQ(heard, "long later -long -later ");
  later->stopsAll = false;
  later->fails = true;
  play();
  EXPECT_TRUE(sequencer->IsPlaying()) << "a mistake ends nobody else";
  Scene::DestroyNow(root);
  EXPECT_NE(heard.find("-long"), std::string::npos);
}

TEST_F(SequencerTest, FiguresWalkAtAnEvenPaceAndLookAhead) {
  Ref<Node> figure = Scene::Add("figure", root), timelines = Scene::Add("timelines", root);
  timelines->Add<SequenceActor>()->actor = figure;
  Ref<WalkItem> walk = timelines->Add<WalkItem>();
  walk->seconds = 3;
  walk->way = {{0, 0, 0}, {0, 0, 2}, {4, 0, 2}};
  root->SetPosition({10, 0, 0});
  sequencer->Play();
  Run(2);
  EXPECT_NEAR(glm::distance(figure->Position(), Vec3(12, 0, 2)), 0, 0.01f);
  EXPECT_GT(figure->Forward().x, 0.99f);
  Run(2);
  EXPECT_NEAR(glm::distance(figure->Position(), Vec3(14, 0, 2)), 0, 0.01f);
}
