#pragma once  // To open a panel, or ask one something, that your room doesn't know: OpenPanel, CallPanel
#include <string_view>

#include "base/enum_names.h"
#include "base/operation.h"

ENUM(UILAYER, LOW = 0, NORMAL, HIGH);

// The door to the screens for everyone who knows them by name only. A panel may not be open, or not
// be built yet: then calls do nothing and openings give none. No room needs a feature's header.
//
//   CallPanel("MarryScenePanel", "TrueMoveToNpc", {npcId});
//
// The panel declares it with OPERATION, see base/operation.h; an open panel that lacks it is told in the log.
Ref<Object> OpenPanel(std::string_view panel, UILAYER layer = UILAYER::NORMAL, const PooledList& args = {});
void ClosePanel(std::string_view panel);    // it may stay ready for the next time
void DestroyPanel(std::string_view panel);
Ref<Object> GetPanel(std::string_view panel);  // none unless it is open
Ref<Object> OpenOwnPanel(std::string_view panel);  // also one whose function is shut for the player
// whether somebody took it
bool CallPanel(std::string_view panel, std::string_view operation, const PooledList& args = {});

// Who opens panels; the panel manager says so when it starts.
class PanelHost {
 public:
  static void Set(PanelHost* host);  // none: there are no panels
  // takes over a pooled list
  virtual Ref<Object> Open(std::string_view panel, UILAYER layer, Ref<QuickVarList> args) = 0;
  // for the game's own steps: whether the player may open it is not asked
  virtual Ref<Object> OpenOwn(std::string_view panel) { return Open(panel, UILAYER::NORMAL, QuickVarList::Get()); }
  virtual void Close(std::string_view panel) = 0;
  virtual void Destroy(std::string_view panel) { Close(panel); }
  virtual Ref<Object> Find(std::string_view panel) = 0;

 protected:
  ~PanelHost() = default;
};
