#pragma once  // To know a function of the game and its button: FindFunction; from which level on it is open: OpensAt
#include "base/enum_names.h"
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// The functions of the game open one after the other; each has a button somewhere.

ENUM(ButtonStatus, ButtonStatus_OK = 0, ButtonStatus_Hide = 1, ButtonStatus_Lock = 2, ButtonStatus_Fly = 10);

struct ButtonControl {
  FIELD(int, ID);
  NAMES(std::string, Name, "text");  // keys of texts: what it is called,
  NAMES(std::string, Target, "text");  // what opens it,
  NAMES(std::string, Desc, "text");  // and what it is good for
  NAMES(std::string, Panel, "screen");
  FIELD(std::string, Button);  // its path in the panel
  FIELD(int, UnlockType);  // 1: opens at a level; 2, 3: with a task
  NAMES(int, UnlockNum, "UnlockType=1: level | UnlockType=2,3: task");  // that level or task
  FIELD(int, UnlockStatus);  // a ButtonStatus, as long as the server has said nothing at all
  NAMES(std::string, IconName, "picture");
  NAMES(int, HrefEvent, "link");
  FIELD(int, NewFunID);  // not 0: its opening is announced
  FIELD(int, FunctionPreview);
  FIELD(int, RightTips);  // 1: may be shown as the next function to come
  NAMES(std::string, LockTips, "text");  // key of what a tap on the locked button says; {0} is the level

  std::string_view ButtonName() const;  // the last part of the path
};
class ButtonControlCfgLoader : public LoaderOf<ButtonControl, "button_control_cfg"> {
 public:
  Row<ButtonControl> GetValue(int id) const { return GetConfig(id); }
  Row<ButtonControl> GetValueByName(std::string_view part) const;  // the first whose path contains it
  std::vector<Row<ButtonControl>> GetButtonListByName(std::string_view part) const;
  Row<ButtonControl> GetValueByFuncID(int newFunction) const;  // lasting
  // by the button's whole name
  Row<ButtonControl> GetValueOfPanel(std::string_view panel, std::string_view button) const;
};
inline Row<ButtonControl> FindFunction(int id) { return ConfigManager::Get<ButtonControlCfgLoader>()->GetValue(id); }
inline int OpensAt(int function) {  // the player's level; 0 for one that is always open
  auto row = FindFunction(function);
  return row ? row->UnlockNum : 0;
}

// The places of the two upper rows of the icon bar in the city.
struct TopIconCfg {
  FIELD(int, ID);
  FIELD(std::string, Addres);  // "x,y"
  FIELD(int, Row);             // 1 or 2
  FIELD(int, Arrange);         // from 1 on
  FIELD(RowPoint, position);   // from Addres

  void Init();
};
class TopIconCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<TopIconCfg>("top_icon_cfg", {this, &TopIconCfgLoader::ReadRow}); }
  bool GetPosition(int row, int arrange, Vec3& position) const;  // false, and 0, when there is no such place

 private:
  void ReadRow(TopIconCfg& row) { places_.Add({row.Row, row.Arrange}, std::move(row)); }
  TableOf<std::pair<int, int>, TopIconCfg> places_;
};
