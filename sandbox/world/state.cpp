/*
 * Turns the states that features keep into saved bytes and back, one field at a time, in
 * MessagePack. Restored bytes wait unread until State is first called for their name; ReadState
 * then fills a fresh struct from them. SaveStates writes the struct if there is one, and otherwise
 * passes the waiting bytes on.
 */
#include "sandbox/world/state.h"

#include <cxxabi.h>

#include <cstdlib>

#include <nlohmann/json.hpp>

#include "base/log.h"
#include "sandbox/world/packed_map.h"

namespace sandbox {
using OrderedJson = nlohmann::ordered_json;

std::string HasState::NameOfState(const std::type_info& type) {
  // The demangled name is allocated with malloc, hence std::free. If demangling fails, the raw
  // name serves instead. sandbox::Mounts becomes "Mounts", so structs of the same name in two
  // namespaces collide, which State reports.
  std::unique_ptr<char, void (*)(void*)> whole(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
  const std::string name = whole ? whole.get() : type.name();
  const size_t last = name.rfind("::");
  return last == name.npos ? name : name.substr(last + 2);
}

static OrderedJson FieldOf(const void* state, const Field& field) {
  MsgWriter out;
  field.type->write(out, static_cast<const char*>(state) + field.offset);
  return OrderedJson::from_msgpack(out.data);
}

// A list inside a field is saved without the names of its members. To find out if they have changed, the state is
// written again after reading: it counts only if the text is the same.
void HasState::ReadState(const std::string& name, const std::string& saved, void* state, const Members& members) {
  if (saved.empty()) return;
  // The last argument turns exceptions off: unreadable bytes give a discarded value, which is no
  // object and ends in the log line below.
  const OrderedJson json = OrderedJson::from_msgpack(saved, true, false);
  if (!json.is_object()) return LogError("sandbox: the saved state " + name + " cannot be read");
  for (auto& [fieldName, value] : json.items()) {
    const Field* field = members.FindField(fieldName);
    if (!field) {
      LogWarning("sandbox: the state " + name + " has no " + fieldName + " any more");
      continue;
    }
    void* place = static_cast<char*>(state) + field->offset;
    // Kept because a failed read can leave the field half filled; read(before) then puts the
    // default back.
    const OrderedJson before = FieldOf(state, *field);
    auto read = [&](const OrderedJson& from) {
      const std::vector<uint8_t> bytes = OrderedJson::to_msgpack(from);
      MsgReader in({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
      field->type->read(in, place);
    };
    bool fits = false;
    try {
      read(value);
      fits = FieldOf(state, *field) == value;
    } catch (const std::exception&) {}
    if (fits) continue;
    LogWarning("sandbox: " + fieldName + " of the state " + name + " has changed and begins anew");
    Guarded([&] { read(before); });
  }
}

void HasState::SaveStates(PackedMap& out) const {
  for (auto& [name, held] : states_)
    if (held.value) {
      PackedMap fields(out[name]);
      for (const Field& field : held.members->declared)
        field.type->write(fields[field.name], static_cast<const char*>(held.value.get()) + field.offset);
    } else if (!held.saved.empty()) {
      out[name].data += held.saved;
    }
}

}  // namespace sandbox
