#pragma once  // To keep data of a feature for a player, a scene or the world: p.State<Gifts>()
#include <map>
#include <memory>
#include <string>

#include "base/members.h"

// Data that a feature keeps for itself. It is saved with the player or the world; that of a scene ends with the scene.
// Clients never see it. Declare the struct in the feature's own file.
// The names of the struct and its fields stand in saved worlds: whoever renames one loses what was saved under it.
// A struct without FIELDs isn't saved, and must say so: struct Hall { using EndsWithServer = void; ... };
//
//   struct Mounts {
//     FIELD(int, rides);
//     FIELD(std::vector<int>, known);
//     FIELD(ById<MountStar>, stars);  // structs like this one, by a whole number
//   };
//   player.State<Mounts>().rides += 1;
//   world.State<Guilds>().names.push_back("Herons");
//
// A new field begins with its default. So does a field whose type has changed, with a line in the log. That includes
// lists and maps of structs that get a new field: keep the new values in a map of their own.
namespace sandbox {
class PackedMap;

template <class T>
using ById = std::map<int, T>;

class HasState {
 public:
  virtual ~HasState() = default;
  template <class T>
  T& State() {
    static const std::string name = NameOfState(typeid(T));
    constexpr bool isSaved = !requires { typename T::EndsWithServer; };
    BeforeChange();
    Held& held = states_[name];
    if (!held.value) {
      if (isSaved && Members::Of<T>().fields.empty()) throw std::logic_error("nothing of " + name + " is saved");
      auto state = std::make_shared<T>();
      ReadState(name, held.saved, state.get(), Members::Of<T>());
      held = {state, &typeid(T), &Members::Of<T>(), {}};
    }
    if (*held.type != typeid(T)) throw std::logic_error("two features keep a state " + name);
    return *static_cast<T*>(held.value.get());
  }

  // By name, as packed maps. States that no feature has asked for are saved as they were read.
  void SaveStates(PackedMap& out) const;
  void RestoreState(const std::string& name, std::string saved) { states_[name].saved = std::move(saved); }

 protected:
  virtual void BeforeChange() {}  // called before somebody gets a state, and so may change it

 private:
  struct Held {
    std::shared_ptr<void> value;
    const std::type_info* type = nullptr;
    const Members* members = nullptr;
    std::string saved;  // until a feature asks for the state
  };
  static std::string NameOfState(const std::type_info& type);
  static void ReadState(const std::string& name, const std::string& saved, void* state, const Members& members);
  std::map<std::string, Held> states_;
};

}  // namespace sandbox

// Reads maps with numbers as keys, from lists of pairs.
template <class T>
void Read(MsgReader& in, std::map<int, T>& entries) {
  entries.clear();
  for (size_t left = in.ReadArraySize() / 2; left > 0; --left) {
    int id = 0;
    Read(in, id);
    Read(in, entries[id]);
  }
}
template <class T>
void Write(MsgWriter& out, const std::map<int, T>& entries) {
  out.WriteArraySize(entries.size() * 2);
  for (auto& [id, value] : entries) {
    Write(out, id);
    Write(out, value);
  }
}
template <class T>
void Parse(std::string_view, std::map<int, T>&) {
  UnsupportedField(typeid(std::map<int, T>));
}
