#pragma once  // To know a function of the game and its button: FindFunction
// To know the level from which a function is open: OpensAt
#include "base/enum_names.h"
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// The functions of the game. They open one after the other, and each has a button.

ENUM(ButtonStatus, ButtonStatus_OK = 0, ButtonStatus_Hide = 1, ButtonStatus_Lock = 2, ButtonStatus_Fly = 10);

struct ButtonControl {
  FIELD(int, ID);
  NAMES(std::string, Name, "text");  // a key: its name
  NAMES(std::string, Target, "text");  // a key: what opens it
  NAMES(std::string, Desc, "text");  // a key: what it is good for
  NAMES(std::string, Panel, "screen");
  FIELD(std::string, Button);  // the button's path in the panel
  FIELD(int, UnlockType);  // 1: opens at a level; 2 and 3: opens with a quest
  NAMES(int, UnlockNum, "UnlockType=1: level | UnlockType=2,3: task");  // the level or quest
  FIELD(int, UnlockStatus);  // a ButtonStatus, used until the server has sent any
  NAMES(std::string, IconName, "picture");
  NAMES(int, HrefEvent, "link");
  FIELD(int, NewFunID);  // not 0: announced when it opens; needs a row in function_hint_cfg
  FIELD(int, FunctionPreview);
  FIELD(int, RightTips);  // 1: may be shown as the next function to open
  NAMES(std::string, LockTips, "text");  // shown when the player taps the locked button; {0} is the level

  std::string_view ButtonName() const;  // the last part of Button
};
class ButtonControlCfgLoader : public LoaderOf<ButtonControl, "button_control_cfg"> {
 public:
  Row<ButtonControl> GetValue(int id) const { return GetConfig(id); }
  Row<ButtonControl> GetValueByName(std::string_view part) const;  // the first one whose path contains `part`
  std::vector<Row<ButtonControl>> GetButtonListByName(std::string_view part) const;
  Row<ButtonControl> GetValueByFuncID(int newFunction) const;  // lasting
  // `button` is the whole name of the button
  Row<ButtonControl> GetValueOfPanel(std::string_view panel, std::string_view button) const;
};
inline Row<ButtonControl> FindFunction(int id) { return ConfigManager::Get<ButtonControlCfgLoader>()->GetValue(id); }
inline int OpensAt(int function) {  // the player level; 0 for functions that are always open
  auto row = FindFunction(function);
  return row ? row->UnlockNum : 0;
}

// Positions in the two upper rows of the icon bar in the city.
struct TopIconCfg {
  FIELD(int, ID);
  FIELD(std::string, Addres);  // "x,y"
  FIELD(int, Row);             // 1 or 2
  FIELD(int, Arrange);         // the position in the row, from 1
  FIELD(RowPoint, position);   // Addres as numbers

  void Init();
};
class TopIconCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<TopIconCfg>("top_icon_cfg", {this, &TopIconCfgLoader::ReadRow}); }
  bool GetPosition(int row, int arrange, Vec3& position) const;  // returns false and sets 0 if there is no such place

 private:
  void ReadRow(TopIconCfg& row) { places_.Add({row.Row, row.Arrange}, std::move(row)); }
  TableOf<std::pair<int, int>, TopIconCfg> places_;
};
