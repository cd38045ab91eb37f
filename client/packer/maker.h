#pragma once
#include <functional>
#include <stdexcept>

#include "base/nearest.h"
#include "base/registry.h"

// The packer makes the bundles that the client loads from the texts and pictures in content/.
// A maker knows one folder of it and says which bundles come from there:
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
// All files are named from content/ on, with "/": "sounds/bell.ogg".

// A mistake in the content: the file, the line (0: none) and a sentence that says what is wrong. One sentence is told
// once, with the first of its places: so let it name the cause, "there is no picture moon", and not who asks for it.
struct ContentError : std::runtime_error {
  ContentError(const std::string& file, int line, const std::string& sentence);
  const std::string file, sentence;
  const int line;
  bool isCause = false;  // of others, which nobody is told of while it is there
};

// Why a JSON document can't be read, in plain words. `place`: how far it could; `reason`: what the parser says of it.
ContentError MistakeInJson(const std::string& file, std::string_view text, size_t place, std::string_view reason);

struct AssetName {
  std::string name, kind;  // kind: the name of its class
  friend bool operator==(const AssetName&, const AssetName&) = default;
};

// A bundle while it is made, on any thread. Whatever it asks here is remembered with the answer, and
// the bundle is made anew when an answer has changed: so ask here, not the disk.
class NewBundle {
 public:
  virtual ~NewBundle() = default;
  virtual void Add(std::string name, std::string_view kind, std::string data) = 0;
  // What came of something with mistakes, where the one that was there before them is better. Used if there was none.
  virtual void AddIfNew(std::string name, std::string_view kind, std::string data) {
    Add(std::move(name), kind, std::move(data));
  }

  // A mistake after which making goes on: what is wrong gets a default. To give up, throw a ContentError: then what
  // this maker would have added stays as it was, and all else in the bundle is made.
  virtual void Complain(const std::string& file, int line, const std::string& sentence) = 0;
  // One that brings others along, such as a missing cell: they are not told as long as it is there.
  virtual void ComplainOfCause(const std::string& file, int line, const std::string& sentence) {
    Complain(file, line, sentence);
  }

  virtual std::string Read(const std::string& file) = 0;
  virtual std::vector<std::string> Files(const std::string& folder, std::string_view ending) = 0;  // see Packer

  // The class of that name, to see what it declares; none when there is none.
  virtual const ClassInfo* Class(std::string_view name) = 0;

  // The reference to an asset of any bundle, "page" -> "ui/texture/basic_ui.bundle|page", for a
  // field of a template or of another asset; its bundle will be open before this one. Empty when no
  // bundle holds it. Two of the same name are told apart as "basic_ui|page", the end of the bundle's name.
  virtual std::string Find(std::string_view kind, std::string_view asset) = 0;
  // The names of all assets of a kind, in bundles whose names begin so.
  virtual std::vector<std::string> Assets(std::string_view kind, std::string_view bundles = {}) = 0;
};

class Packer {
 public:
  virtual ~Packer() = default;

  // The files with that ending in a folder and in all below it, in alphabetical order.
  virtual std::vector<std::string> Files(const std::string& folder, std::string_view ending) = 0;
  virtual std::string Read(const std::string& file) = 0;  // to know what to plan; the bundle reads it again

  // `make` adds the assets named here; others can refer to them. Several may add to the same bundle.
  // "resources.bundle" holds what the program finds by name without any other bundle.
  // `key`: anything that decides what is made and that `make` does not ask the new bundle for.
  virtual void Add(const std::string& bundle, std::vector<AssetName> assets, std::function<void(NewBundle&)> make,
      const std::string& key = {}) = 0;
  // Looks for mistakes, and makes nothing: anew when what it has asked `bundle` for has changed.
  virtual void Check(const std::string& name, std::function<void(NewBundle& bundle)> look, const std::string& key) = 0;
  // A mistake after which planning goes on. To give up, throw a ContentError: then this maker plans no more.
  virtual void Complain(const std::string& file, int line, const std::string& sentence) = 0;
  virtual bool IsPlanned(const std::string& bundle, std::string_view asset) const = 0;
};

class Maker : public Object {
 public:
  using Family = Maker;
  virtual void Plan(Packer& packer) = 0;  // on the main thread, one maker after the other
  virtual void Complete(Packer&) {}  // once all have planned: adds what is still missing
  virtual int Version() const { return 1; }  // raise it when it makes something else from the same content
};

std::string StemOf(std::string_view file);  // "sounds/bell.ogg" -> "bell"
int LineAt(std::string_view text, size_t place);
