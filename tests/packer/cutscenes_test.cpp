#include <gtest/gtest.h>

#include "packer/shows/cutscene_text.h"
#include "platform/device/files.h"

// Errors in cut-scenes are reported with their lines.
TEST(Cutscenes, TellWhatIsWrongAndWhere) {
  struct Case {
    const char *text, *mistake;
  };
  const Case cases[] = {
      {"camera\n  0-2: shot way=62,57,1 looks=60,40", ":3: the camera is in a wall or in the ground after 0 s"},
      {"camera\n  2-1: shot way=62,90,1 looks=60,40", ":3: it ends before it begins"},
      {"dou: figure villager_child at=61,88\n  1: play swim", ":3: this model has no clip swim"},
      {"dou: figure villager_child at=62,66\n  1-9: walk to=62,50", ":3: this walk leads through a wall"},
      {"events\n  1-2: subtitle subTitleText=no_such_text", ":3: content/texts has no no_such_text"},
      {"events\n  1-2: subtitle loud=yes", ":3: subtitle has no loud"},
      {"events\n  1-2: bang", ":3: there is no event bang"},
      {"curtain", ":2: curtain is none of place, camera"},
  };
  // Nothing is written: added assets and complaints are dropped, so only a thrown ContentError
  // counts as a finding.
  struct Bundle : NewBundle {
    std::string cutscene;
    void Add(std::string, std::string_view, std::string) override {}
    void Complain(const std::string&, int, const std::string&) override {}
    std::string Read(const std::string& file) override {
      // The leading :: is needed, because the method Files below hides the global name inside this
      // struct.
      return file.starts_with("cutscenes/") ? cutscene : ::Files::Read("content/" + file);
    }
    std::vector<std::string> Files(const std::string&, std::string_view) override { return {"texts/story.tsv"}; }
    const ClassInfo* Class(std::string_view name) override { return FindClass(name); }
    std::vector<std::string> Assets(std::string_view, std::string_view) override { return {}; }
    // Every lookup succeeds, so a missing asset is never the reason for a refusal.
    std::string Find(std::string_view, std::string_view asset) override { return "some|" + std::string(asset); }
  } bundle;
  for (auto& [text, mistake] : cases) {
    bundle.cutscene = std::string("place willow_ford\n") + text;
    try {
      CutsceneText(bundle, "cutscenes/test.txt").Make("test");
      ADD_FAILURE() << text;
    } catch (const ContentError& error) {
      EXPECT_NE(std::string(error.what()).find(mistake), std::string::npos) << error.what();
    }
  }
}
