#pragma once
#include <functional>
#include <stdexcept>

#include "base/nearest.h"
#include "base/registry.h"

// The packer makes the client's bundles from the texts and pictures in content/. Each maker handles one folder, and
// plans its bundles:
//
//   class SoundMaker : public Maker {
//     void Plan(Packer& packer) override {
//       for (const std::string& file : packer.Files("sounds", ".ogg"))
//         packer.Add("audio/audio_" + StemOf(file) + ".bundle", {{StemOf(file), "AudioClip"}},
//                    [file](NewBundle& bundle) { bundle.Add(StemOf(file), "AudioClip", bundle.Read(file)); });
//     }
//   };
//   REGISTER(SoundMaker);
//
// File names start below content/ and use "/": "sounds/bell.ogg".

// A mistake in the content: the file, the line (0: none) and a sentence about it. If the same sentence comes from
// several places, it is reported once. So write the cause, "there is no picture moon", without the place that needs it.
struct ContentError : std::runtime_error {
  ContentError(const std::string& file, int line, const std::string& sentence);
  const std::string file, sentence;
  const int line;
  bool isCause = false;  // a mistake that causes others; only causes are reported then
};

// Explains why a JSON document can't be read. `place` is how far the parser got, `reason` its message.
ContentError MistakeInJson(const std::string& file, std::string_view text, size_t place, std::string_view reason);

struct AssetName {
  std::string name, kind;  // `kind` is the name of its class
  std::string file = {};  // for messages
  bool operator==(const AssetName& other) const { return name == other.name && kind == other.kind; }
};

// A bundle that is being made, on any thread. Read all input through this class, not from the disk: the packer
// remembers what was asked, and makes the bundle again when an answer changes.
class NewBundle {
 public:
  virtual ~NewBundle() = default;
  virtual void Add(std::string name, std::string_view kind, std::string data) = 0;
  // Adds an asset that has mistakes. It is only used if the old bundle has no version of it.
  virtual void AddIfNew(std::string name, std::string_view kind, std::string data) {
    Add(std::move(name), kind, std::move(data));
  }

  // Reports a mistake and goes on, with a default for the wrong value. To give up, throw a ContentError. Then this
  // maker's old assets stay in the bundle, and all others are still made.
  virtual void Complain(const std::string& file, int line, const std::string& sentence) = 0;
  // Reports a mistake that causes others, such as a missing cell. The others aren't reported until it is fixed.
  virtual void ComplainOfCause(const std::string& file, int line, const std::string& sentence) {
    Complain(file, line, sentence);
  }

  virtual std::string Read(const std::string& file) = 0;
  virtual std::vector<std::string> Files(const std::string& folder, std::string_view ending) = 0;  // see Packer

  // Returns the class of that name, to see what it declares, or none.
  virtual const ClassInfo* Class(std::string_view name) = 0;

  // Returns a reference to an asset of any bundle: "page" becomes "ui/texture/basic_ui.bundle|page". Use it for fields
  // of templates and other assets; the game then loads that bundle first. Returns "" if there is no such asset. If
  // several have the same name, write the end of the bundle's name before it: "basic_ui|page".
  virtual std::string Find(std::string_view kind, std::string_view asset) = 0;
  // Returns the names of all assets of a kind, in bundles whose names start with `bundles`.
  virtual std::vector<std::string> Assets(std::string_view kind, std::string_view bundles = {}) = 0;
};

class Packer {
 public:
  virtual ~Packer() = default;

  // Returns the files with that ending in a folder and all folders below, in alphabetical order.
  virtual std::vector<std::string> Files(const std::string& folder, std::string_view ending) = 0;
  virtual std::string Read(const std::string& file) = 0;  // for planning only; the bundle must read the file again

  // Plans assets for a bundle; `make` adds them. Other assets can refer to them, and several makers can add to one
  // bundle. "resources.bundle" is for assets that the game finds by name before it loads other bundles.
  // `key` must contain everything that `make` uses without asking the NewBundle.
  virtual void Add(const std::string& bundle, std::vector<AssetName> assets, std::function<void(NewBundle&)> make,
      const std::string& key = {}) = 0;
  // Plans a check that makes nothing. It runs again when anything that it has asked `bundle` for changes.
  virtual void Check(const std::string& name, std::function<void(NewBundle& bundle)> look, const std::string& key) = 0;
  // Reports a mistake and goes on planning. To give up, throw a ContentError: then this maker plans nothing more.
  virtual void Complain(const std::string& file, int line, const std::string& sentence) = 0;
  virtual bool IsPlanned(const std::string& bundle, std::string_view asset) const = 0;
};

class Maker : public Object {
 public:
  using Family = Maker;
  virtual void Plan(Packer& packer) = 0;  // called on the main thread, one maker after another
  virtual void Complete(Packer&) {}  // called when all makers have planned, to add what is missing
  virtual int Version() const { return 1; }  // increase it when the maker produces something else from the same content
};

std::string StemOf(std::string_view file);  // "sounds/bell.ogg" gives "bell"
int LineAt(std::string_view text, size_t place);
