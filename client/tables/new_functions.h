#pragma once
#include "base/enum_names.h"
#include "core/config/loader_of.h"

// How functions that have just opened, and the next one to come, are shown. The functions themselves are in
// tables/functions.h; all rows have their ids.

// The flight of its icon to its button.
struct FunctionHintCfg {
  NAMES(int, ID, "function");
  NAMES(std::string, Photo, "picture");
  FIELD(std::string, Button);  // its path in the icon bar
  NAMES(std::string, Name, "text");
  NAMES(std::string, Target, "text");
  NAMES(std::string, Desc, "text");
};
class FunctionHintCfgLoader : public LoaderOf<FunctionHintCfg, "function_hint_cfg", &FunctionHintCfg::ID,
                                  TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  Row<FunctionHintCfg> GetConfigByButtonName(std::string_view part) const;  // the first whose path contains it
};

// What can stand for a function. The argument is a sprite, an asset, an effect, nothing, or whoever has that config id.
ENUM(ShowKind, Nothing = 0, Picture, Model, Effect, Player, Figure);

struct FunctionShowCfg {
  NAMES(int, ID, "function");
  // "5,20410001": a kind and its argument; beside the next function to come
  NAMES(std::string, ShowModel, "1,picture | 2,figure | 3,effect | 5,config");
  FIELD(int, ShowModelType);
  FIELD(std::string, ShowModelArg);
  NAMES(std::string, ShowIcon, "picture");
  NAMES(std::string, ShowTitle, "text");  // keys of texts, as all that follow
  NAMES(std::string, ShowCond, "text");
  NAMES(std::string, HelpType, "1,picture | 2,figure | 3,effect | 5,config");  // the same, in the help about it
  FIELD(int, HelpTypeType);
  FIELD(std::string, HelpTypeArg);
  NAMES(std::string, HelpText, "text");
  NAMES(std::string, HelpCond, "text");
  NAMES(std::string, OpenType, "1,picture | 2,figure | 3,effect | 5,config");  // the same, when it has opened
  FIELD(int, OpenTypeType);
  FIELD(std::string, OpenTypeArg);
  NAMES(std::string, OpenText, "text");

  void Init();
};
using FunctionShowCfgLoader = LoaderOf<FunctionShowCfg, "function_show_cfg">;
