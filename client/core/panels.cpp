/*
 * Forwards calls about panels to the one registered PanelHost, so callers depend only on names.
 * Until a host is set, nothing opens and lookups return none.
 */
#include "core/panels.h"

static PanelHost* host = nullptr;

void PanelHost::Set(PanelHost* newHost) { host = newHost; }

Ref<Object> OpenPanel(std::string_view panel, UILAYER layer, const PooledList& args) {
  if (!host) return nullptr;
  // The host takes over the list it gets, while `args` stays with the caller, so the arguments are
  // copied into a list of their own.
  Ref<QuickVarList> own = QuickVarList::Get();
  own->AddVarlist(args);
  return host->Open(panel, layer, own);
}
Ref<Object> OpenOwnPanel(std::string_view panel) { return host ? host->OpenOwn(panel) : nullptr; }
void ClosePanel(std::string_view panel) {
  if (host) host->Close(panel);
}
void DestroyPanel(std::string_view panel) {
  if (host) host->Destroy(panel);
}
Ref<Object> GetPanel(std::string_view panel) { return host ? host->Find(panel) : nullptr; }

bool CallPanel(std::string_view panel, std::string_view operation, const PooledList& args) {
  Ref<Object> open = GetPanel(panel);
  if (!open) return false;
  const Object& self = *open;
  // Plain UIBase objects stand for panels without a class, which know no operations.
  const ClassInfo* toCome = FindClass("UIBase");
  // typeid compares the exact class, so panels derived from UIBase still receive the call.
  return (!toCome || typeid(self) != *toCome->type) && CallOperation(open, operation, args);
}
