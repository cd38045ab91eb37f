/*
 * Runs the whole packer on small content folders and checks what it makes, what it keeps after a
 * mistake, and what it reports. NoteMaker adds a tiny kind of content whose words trigger lookups,
 * errors or a pause in the middle of a run. PackerTest writes files with Put, runs PackAll through
 * Pack, and reads results back with Text and Manifest. Most tests pack a good state first and then
 * change it, because the packer's memory of its last run is what they are about.
 */
#include "packer/pack.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <future>
#include <thread>

#include "effects/weapon_trail.h"
#include "packer/plan.h"
#include "platform/assets/bundle.h"
#include "platform/assets/kinds.h"
#include "platform/device/files.h"
#include "platform/effects/particle_system.h"

namespace files = std::filesystem;

// Makes a bundle from a note. The note may refer to other notes, so the content depends on several files.
class NoteMaker : public Maker {
 public:
  // Must be set before a note with this word is packed, since calling an empty std::function
  // throws. It is static, because the packer creates the maker itself and a test has no hold on
  // it.
  static inline std::function<void()> meanwhile;  // called for the word "meanwhile", while the packer runs

 private:
  void Plan(Packer& packer) override {
    for (const std::string& file : packer.Files("notes", ".note")) {
      // Fails while planning, before any bundle is known for this file. The word "wrong" below
      // fails later, while the bundle is made. The packer must keep the old bundle in both cases.
      if (packer.Read(file) == "nameless") throw ContentError(file, 1, "it has no name");
      // The file's name is captured as a copy, as the bundle is made after this loop has gone on.
      packer.Add("notes/" + StemOf(file) + ".bundle", {{StemOf(file), "TextAsset"}}, [file](NewBundle& bundle) {
        const std::string note = bundle.Read(file);
        std::string text;
        for (std::string_view word : Split(note, ' ')) {
          // Nothing has been added under the note's own name yet, so the bundle is given up as a
          // whole.
          if (word == "wrong") throw ContentError(file, 3, "\"wrong\" is no word");
          if (word == "meanwhile") meanwhile();
          if (word == "drafted") bundle.Add("draft", "TextAsset", note);  // not planned, as the textures of sprites
          // The words are joined without spaces: "see @b" becomes "see<notes/b.bundle|b>", and
          // "see<>" if there is no b.
          text += word.starts_with('@') ? "<" + bundle.Find("TextAsset", word.substr(1)) + ">" : std::string(word);
        }
        if (note.ends_with("...")) {
          // Reports an error but carries on, so the result is a usable though incomplete bundle.
          bundle.Complain(file, 1, "it has no end");
          bundle.AddIfNew(StemOf(file), "TextAsset", text);
        } else bundle.Add(StemOf(file), "TextAsset", text);
      });
    }
  }
};
// Makes PackAll run this maker along with the real ones.
REGISTER(NoteMaker);

struct PackerTest : testing::Test {
  std::string folder = testing::TempDir() + "packer_test";
  // Uses `folder`, which must therefore be declared before it.
  PackOptions options{folder + "/content", folder + "/out"};

  // Clears what an earlier test or run has left, or the packer would take its bundles for current
  // ones.
  PackerTest() { files::remove_all(folder); }
  void Put(const std::string& file, std::string_view text) { Files::Write(options.content + "/" + file, text); }
  std::string Text(const std::string& bundle, const std::string& asset) {
    // Opens the file anew each time, so the text is what lies on the disk now. A missing bundle
    // and a missing asset both give "none".
    Ref<Bundle> open = Bundle::Open(bundle, options.out + "/Windows/" + bundle);
    Ref<TextAsset> text = open ? open->Load<TextAsset>(asset) : nullptr;
    return text ? text->text : "none";
  }
  Ref<AssetManifest> Manifest() {
    return Bundle::Open("Windows", options.out + "/Windows/Windows")->Load<AssetManifest>("AssetBundleManifest");
  }
  // Runs the packer, and returns the bundles that it has made.
  std::string Pack(int result = 0) {
    // A bundle counts as made if it is new or its time of writing has changed. Names are kept
    // without their folders and come out sorted, so the result doesn't depend on the order of
    // work.
    std::map<std::string, files::file_time_type> before;
    auto each = [&](auto&& see) {
      if (files::exists(options.out))
        for (auto& entry : files::recursive_directory_iterator(options.out))
          if (entry.path().extension() == ".bundle") see(entry.path().filename().string(), entry.last_write_time());
    };
    each([&](const std::string& name, auto time) { before[name] = time; });
    // The result is 1 however many mistakes there are: a later test has five broken documents in
    // one run and still expects 1.
    EXPECT_EQ(PackAll(options), result) << CountedLogs().lastError;
    std::set<std::string> made;
    each([&](const std::string& name, auto time) {
      if (!before.contains(name) || before[name] != time) made.insert(name);
    });
    std::string text;
    for (auto& name : made) text += name + " ";
    return text;
  }
};

TEST_F(PackerTest, MakesAnewOnlyWhatHasChanged) {
  Put("notes/a.note", "see @b");
  Put("notes/b.note", "b");
  Put("notes/c.note", "c");
  EXPECT_EQ(Pack(), "a.bundle b.bundle c.bundle ");
  EXPECT_EQ(Text("notes/a.bundle", "a"), "see<notes/b.bundle|b>");
  EXPECT_EQ(Pack(), "");
  Put("notes/c.note", "other");
  EXPECT_EQ(Pack(), "c.bundle ");

  // The note a is unchanged, but its lookup of b now fails. It must be made anew, so the packer
  // has to remember failed and successful lookups as well as files.
  files::remove(options.content + "/notes/b.note");  // changes the result of a lookup, and removes a bundle
  EXPECT_EQ(Pack(), "a.bundle ");
  EXPECT_EQ(Text("notes/a.bundle", "a"), "see<>");
  EXPECT_FALSE(files::exists(options.out + "/Windows/notes/b.bundle"));
}

TEST_F(PackerTest, ListsWhatEachBundleNeeds) {
  Put("notes/a.note", "@c @b @c @a");
  Put("notes/b.note", "@c");
  Put("notes/c.note", "c");
  Put("documents/rule/rule.bundle/deep/list.json", "{}");
  Pack();
  Ref<AssetManifest> manifest = Manifest();
  // In the order of first mention, each bundle once, and without the bundle itself, although the
  // note names c twice and also a.
  EXPECT_EQ(manifest->Dependencies("notes/a.bundle"), (std::vector<std::string>{"notes/c.bundle", "notes/b.bundle"}));
  EXPECT_EQ(manifest->Dependencies("notes/c.bundle").size(), 0u);
  EXPECT_EQ(manifest->bundles.size(), 4u);
  EXPECT_EQ(Text("rule/rule.bundle", "deep/list"), "{}");
}

TEST_F(PackerTest, EffectsHaveTheirMaterialsAndFadeOut) {
  files::create_directories(options.content + "/effects");
  // The effect below names the material "glow", which needs the game's real pictures.
  files::copy("content/effects/pictures", options.content + "/effects/pictures", files::copy_options::recursive);
  Put("effects/swing.txt",
      "effect Swing\n  blade: node\n    + WeaponTrailCreator material=glow\n"
      "  sparks: particles glow colorOverLife=\"#FFFFFF #FFFFFF #FFFFFF/0\"\n");
  Pack();
  const std::string folder = options.out + "/Windows/effects/";
  // `pictures` isn't used again, but holding it keeps that bundle open while the effect is loaded
  // and looks for its material.
  const Ref<Bundle> pictures = Bundle::Open("effects/pictures.bundle", folder + "pictures.bundle"),
                    swing = Bundle::Open("effects/fx_swing.bundle", folder + "fx_swing.bundle");
  const Ref<Node> blade = swing->Load<NodeTemplate>("Swing")->Copy()->FindBelow("blade");
  EXPECT_TRUE(blade->Get<WeaponTrailCreator>()->material);
  const Gradient& fades = blade->Parent()->FindBelow("sparks")->Get<ParticleSystem>()->colorOverLife;
  // Three colours lie at 0, 0.5 and 1, and "/0" makes the last one transparent. So the sparks are
  // still solid halfway and then fade.
  EXPECT_EQ(fades.At(0.5f).a, 1);
  EXPECT_EQ(fades.At(1).a, 0);
  Scene::Stop();
}

TEST_F(PackerTest, TellsMistakesAndKeepsWhatWasThere) {
  Put("notes/a.note", "a");
  Put("notes/b.note", "b");
  Pack();
  Put("notes/a.note", "wrong");
  Put("notes/b.note", "better");
  Put("notes/new.note", "@b");
  // One bad note must not hold up the others. The bundle of a isn't listed, as its old version
  // stays untouched.
  EXPECT_EQ(Pack(1), "b.bundle new.bundle ");
  EXPECT_EQ(CountedLogs().lastError, "content/notes/a.note:3: \"wrong\" is no word");
  EXPECT_EQ(Text("notes/a.bundle", "a"), "a");
  EXPECT_EQ(Manifest()->Dependencies("notes/new.bundle"), std::vector<std::string>{"notes/b.bundle"});

  // The same kind of mistake in two situations: a has a complete bundle from before, which is
  // kept, while half has none and gets the incomplete one.
  Put("notes/a.note", "and so...");
  Put("notes/half.note", "@b and...");
  EXPECT_EQ(Pack(1), "half.bundle ");  // an incomplete bundle is better than none
  EXPECT_EQ(Text("notes/a.bundle", "a"), "a");
  EXPECT_EQ(Manifest()->Dependencies("notes/half.bundle"), std::vector<std::string>{"notes/b.bundle"});
  // Otherwise its complaint could be the last error in the runs below, instead of the circle.
  files::remove(options.content + "/notes/half.note");

  Put("notes/a.note", "@b");
  Put("notes/b.note", "@a");
  // A packer that remembered the failed run as done would be silent the second time.
  for (int run = 0; run < 2; ++run) {  // the error is repeated until it is corrected
    ResetLogCounts();
    Pack(1);
    EXPECT_EQ(
        CountedLogs().lastError, "these bundles need each other: notes/a.bundle -> notes/b.bundle -> notes/a.bundle");
  }
}

TEST_F(PackerTest, TellsWhichPicturesAndNamesAreWrong) {
  // A real picture, so that the only mistake in each case is the one put there on purpose.
  const std::string picture = Files::Read("content/pictures/start/start_bar.png");
  Put("pictures/some_ui/bar.png", picture);
  Put("sounds/bell.ogg", "ring");
  const struct {
    std::string file, text, finding;
  } cases[] = {
      {"pictures/some_ui/frames.json", R"({"frames": {"bar": {"cut": [8, 8, 8]}}})",
          "bar: \"cut\" needs four numbers: top, right, bottom, left"},
      {"pictures/some_ui/frames.json", R"({"frames": {"bar": {"cuts": [8, 8, 8, 8]}}})",
          "bar: there is no \"cuts\"; the nearest is \"cut\""},
      {"pictures/some_ui/frames.json", R"({"frame": {}})", "\"frames\" is missing"},
      {"pictures/some_ui/frames.json", R"({"frames": {"bar": {"tile": "yes"}}})", "[json.exception.type_error"},
      {"pictures/some_ui.png", picture, "there is also a folder of this name. Choose another name"},
      {"pictures/icons.tsv", "name\ticon\ttint\nplum\tplum\tgold\n", "move this into the folder of an atlas"},
      {"sounds/more/bell.ogg", "ring", "the name \"bell\" is already used in content/sounds/bell.ogg. Choose another"},
  };
  // Each mistake is taken away again before the next, so every case starts from the two good
  // files. The message must begin with the file at fault; its end may vary.
  for (auto& [file, text, finding] : cases) {
    ResetLogCounts();
    Put(file, text);
    Pack(1);
    EXPECT_TRUE(CountedLogs().lastError.starts_with("content/" + file + ": " + finding)) << CountedLogs().lastError;
    files::remove(options.content + "/" + file);
  }
}

TEST_F(PackerTest, StopsWhenItCannotWrite) {
  for (const char* name : {"a", "b", "c"}) Put("notes/" + std::string(name) + ".note", name);
  // The folder for the notes' bundles can't be created, because a file has its name.
  Files::Write(options.out + "/Windows/notes", "a file where the folder should be");
  ResetLogCounts();
  // Trouble with the disk isn't a mistake in the content: it ends the run with an exception, and
  // nothing is counted as an error.
  EXPECT_THROW(PackAll(options), FileError);
  EXPECT_EQ(CountedLogs().errors, 0) << CountedLogs().lastError;
}

// A single file that can't be planned must not take away what other files of its kind have made.
TEST_F(PackerTest, KeepsWhatAMakerCannotPlan) {
  Put("notes/a.note", "see @b");
  Put("notes/b.note", "drafted");
  // Goes into the same bundle as b.note, so two makers contribute to notes/b.bundle. When one of
  // them fails, the other's part must still be renewed.
  Put("documents/notes/b.bundle/list.json", "{}");
  Put("tables/capital_cfg.tsv", "ID\n1\n");
  files::create_directories(options.content + "/pictures/some_ui");
  files::copy("content/pictures/start/start_bar.png", options.content + "/pictures/some_ui/bar.png");
  Pack();
  // This table is derived from the pictures. It is kept here to compare with what remains after
  // the mistake.
  const std::string pictures = Text("configbin.bundle", "icon_cfg");
  EXPECT_NE(pictures.find("some_ui"), pictures.npos);

  Put("notes/a.note", "look at @b");
  Put("notes/b.note", "nameless");
  Put("documents/notes/b.bundle/list.json", "[]");
  // The byte E9 followed by a line break isn't valid UTF-8, so the list can't be read.
  Put("pictures/some_ui/icons.tsv", "# caf\xE9\n");
  // The second run starts from what the first has left. It shows that the kept parts are
  // remembered, and not lost one run later.
  for (int run = 0; run < 2; ++run) {
    Pack(1);
    // The new a must still find b, although b.note gives no plan in this run.
    EXPECT_EQ(Text("notes/a.bundle", "a"), "lookat<notes/b.bundle|b>");
    // Both assets of the note survive, also "draft", which no plan has ever named. The document
    // beside them is the new one.
    EXPECT_EQ(Text("notes/b.bundle", "b") + Text("notes/b.bundle", "draft"), "drafteddrafted");
    EXPECT_EQ(Text("notes/b.bundle", "list"), "[]");
    EXPECT_EQ(Text("configbin.bundle", "icon_cfg"), pictures);
  }

  files::remove(options.content + "/pictures/some_ui/icons.tsv");
  Put("notes/b.note", "wrong");  // now it can be planned, but not made
  Pack(1);
  EXPECT_EQ(Text("notes/b.bundle", "b") + Text("notes/b.bundle", "draft"), "drafteddrafted");
  Put("notes/b.note", "b");
  Pack();
  // Once the note is good again, its old assets are replaced as a whole: "draft" isn't made any
  // more and must not linger.
  EXPECT_EQ(Text("notes/b.bundle", "b") + Text("notes/b.bundle", "draft"), "bnone");
}

TEST_F(PackerTest, KeepsTheLastVersionOfADocumentThatCanBeRead) {
  Put("documents/rule/rule.bundle/list.json", R"({"one": 1})");
  Put("documents/rule/rule.bundle/intro.txt", "Welcome");
  Put("documents/rule/rule.bundle/outro.txt", "Goodbye");
  Put("packaged/config.json", "{}");
  Put("packaged/credits.txt", "old");
  Put("documents/configbin.bundle/draw.xml", "<Table><Row/></Table>");
  Put("documents/configbin.bundle/other.xml", "<Table/>");
  Pack();
  // The closing brace is missing. Of the changes here, five are broken and must leave the old
  // version, while credits.txt and other.xml are sound and must get through.
  Put("documents/rule/rule.bundle/list.json", R"({"one": 1)");
  Put("documents/rule/rule.bundle/intro.txt", std::string(7, '\0'));  // after a power cut
  Put("documents/rule/rule.bundle/outro.txt", "");  // saved on a full disk
  Put("packaged/config.json", "{");
  Put("packaged/credits.txt", "new");
  Put("documents/configbin.bundle/draw.xml", "<Table><Row></Table>");
  Put("documents/configbin.bundle/other.xml", "<Table></Table>");
  Pack(1);
  EXPECT_EQ(Text("rule/rule.bundle", "list"), R"({"one": 1})");
  EXPECT_EQ(Text("rule/rule.bundle", "intro") + Text("rule/rule.bundle", "outro"), "WelcomeGoodbye");
  // Files from "packaged" go to the top of the output folder as they are, not into a bundle.
  EXPECT_EQ(Files::Read(options.out + "/config.json") + Files::Read(options.out + "/credits.txt"), "{}new");
  EXPECT_EQ(Text("configbin.bundle", "draw"), "<Table><Row/></Table>");
  EXPECT_EQ(Text("configbin.bundle", "other"), "<Table></Table>");
}

TEST_F(PackerTest, KeepsAllBundlesIfTheContentFolderIsMissing) {
  Put("notes/a.note", "a");
  Pack();
  // A missing folder must not be taken for an empty one. Removing a note removes its bundle, so an
  // empty content would clear the whole output.
  EXPECT_THROW(PackAll({folder + "/no content", options.out}), std::runtime_error);
  EXPECT_EQ(Text("notes/a.bundle", "a"), "a");
}

TEST_F(PackerTest, MakesAnewWhatARunThatWasBrokenOffHasChanged) {
  Put("notes/a.note", "one");
  Put("notes/z.note", "z");
  Pack();
  const std::string changed = options.out + "/Windows/notes/a.bundle", before = Files::Read(changed);
  // Waits until the new a.bundle is on the disk, at most about 10 seconds, and then copies the
  // output. The copy is what a run would leave if it stopped at this moment.
  NoteMaker::meanwhile = [&] {
    for (int wait = 0; wait < 1000 && Files::Read(changed) == before; ++wait)
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    files::copy(options.out, folder + "/broken off", files::copy_options::recursive);
  };
  // Both notes change: a gives the bundle that is already written, and z holds the run open while
  // the copy is made.
  Put("notes/a.note", "two");
  Put("notes/z.note", "meanwhile");
  Pack();

  options.out = folder + "/broken off";
  EXPECT_EQ(Text("notes/a.bundle", "a"), "two");
  // The note is again what it was at the last completed run, but the bundle in the copy says
  // "two". A packer that compares only with that run would see no change and keep the wrong text.
  Put("notes/a.note", "one");  // reverts the change
  Put("notes/z.note", "z");
  Pack();
  EXPECT_EQ(Text("notes/a.bundle", "a"), "one");
}

TEST_F(PackerTest, WaitsForAnotherRunInTheSameFolder) {
  Put("notes/a.note", "one");
  Put("notes/z.note", "z");
  Pack();
  std::future<int> other;
  NoteMaker::meanwhile = [&] {
    // The other run may also come to the note z and call this again. It must not start a third
    // one.
    if (other.valid()) return;
    // Changed while the first run is under way, so the second run has something new to pack.
    Put("notes/a.note", "two");
    other = std::async(std::launch::async, [&] { return PackAll(options); });
    // Gives the other run a second in which it could interfere. Waiting for its end would never
    // return if it waits for this run, which can't go on before this function is left.
    other.wait_for(std::chrono::seconds(1));
  };
  Put("notes/z.note", "meanwhile");
  Pack();
  EXPECT_EQ(other.get(), 0);
  // The second run came last, so its text must stand and not be overwritten by the first.
  EXPECT_EQ(Text("notes/a.bundle", "a"), "two");
  // Going back to the first text shows that the packer's memory matches the bundles after both
  // runs; otherwise "two" would remain.
  Put("notes/a.note", "one");
  Pack();
  EXPECT_EQ(Text("notes/a.bundle", "a"), "one");
}
