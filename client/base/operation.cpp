#include "base/operation.h"

bool CallOperation(Ref<Object> object, std::string_view name, QuickVarList& args) {
  const Object& self = *object;
  if (const ClassInfo* info = FindClass(typeid(self)))
    for (const NamedOperation& operation : info->Declared().operations)
      if (operation.name == name) {
        operation.call(*object, args);
        return true;
      }
  LogErrorOnce(self.Describe() + " has no operation " + std::string(name));
  return false;
}
