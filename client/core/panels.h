#pragma once  // To open or call a panel that your folder may not include: OpenPanel, CallPanel
#include <string_view>

#include "base/enum_names.h"
#include "base/operation.h"

ENUM(UILAYER, LOW = 0, NORMAL, HIGH);

// Opens and calls panels by name, so that no folder needs the headers of a feature. If a panel isn't open or doesn't
// exist, calls do nothing and OpenPanel returns none.
//
//   CallPanel("MarryScenePanel", "TrueMoveToNpc", {npcId});
//
// Panels declare their operations with OPERATION, see base/operation.h. If an open panel lacks the operation, the log
// says so.
Ref<Object> OpenPanel(std::string_view panel, UILAYER layer = UILAYER::NORMAL, const PooledList& args = {});
void ClosePanel(std::string_view panel);  // the panel may be kept for the next time
void DestroyPanel(std::string_view panel);
Ref<Object> GetPanel(std::string_view panel);  // none if it isn't open
Ref<Object> OpenOwnPanel(std::string_view panel);  // works even if its function is locked for the player
// Returns true if the panel knows the operation.
bool CallPanel(std::string_view panel, std::string_view operation, const PooledList& args = {});

// Opens and closes panels. The panel manager implements it and registers itself at the start.
class PanelHost {
 public:
  static void Set(PanelHost* host);  // none: removes it, and no panel can be opened
  // Takes over `args`, a list from the pool.
  virtual Ref<Object> Open(std::string_view panel, UILAYER layer, Ref<QuickVarList> args) = 0;
  // For the game's own steps. Doesn't check whether the player may open the panel.
  virtual Ref<Object> OpenOwn(std::string_view panel) { return Open(panel, UILAYER::NORMAL, QuickVarList::Get()); }
  virtual void Close(std::string_view panel) = 0;
  virtual void Destroy(std::string_view panel) { Close(panel); }
  virtual Ref<Object> Find(std::string_view panel) = 0;

 protected:
  ~PanelHost() = default;
};
