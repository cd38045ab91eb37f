/*
 * Plans one bundle for each cutscene text and leaves the making to CutsceneText.
 */
#include "packer/shows/cutscene_text.h"

// Makes cutscenes. content/cutscenes/NAME.txt becomes the template "NAME" in "cutscenes/name.bundle".
class CutsceneMaker : public Maker {
  int Version() const override { return 2; }
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("cutscenes", ".txt")) {
      const std::string name = StemOf(file), flight = CutsceneText::FlightOf(name);
      std::vector<AssetName> assets{{name, "NodeTemplate"}};
      // The text is read while planning because a flight adds a clip and a controller to the
      // bundle's assets. FlightOf gives them the same name here and in TakeFlight.
      for (const SheetLine& line : ReadSheetText(file, packer.Read(file)))
        if (line.part == "flight")
          assets.insert(assets.end(), {{flight, "AnimationClip"}, {flight, "AnimatorController"}});
      packer.Add("cutscenes/" + LowerCase(name) + ".bundle", assets,
          [=](NewBundle& bundle) { CutsceneText(bundle, file).Make(name); });
    }
  }
};
REGISTER(CutsceneMaker);
