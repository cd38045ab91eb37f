#pragma once
#include "base/enum_names.h"
#include "core/config/loader_of.h"

// How the client shows functions that have just opened, and the next one to open. The functions themselves are in
// tables/functions.h; the rows here have the same IDs.

// The flight of a new function's icon to its button.
struct FunctionHintCfg {
  NAMES(int, ID, "function");
  NAMES(std::string, Photo, "picture");
  FIELD(std::string, Button);  // the button's path in the icon bar
  NAMES(std::string, Name, "text");
  NAMES(std::string, Target, "text");
  NAMES(std::string, Desc, "text");
};
class FunctionHintCfgLoader : public LoaderOf<FunctionHintCfg, "function_hint_cfg", &FunctionHintCfg::ID,
                                  TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  Row<FunctionHintCfg> GetConfigByButtonName(std::string_view part) const;  // the first one whose path contains `part`
};

// What can represent a function. The argument is a sprite, an asset, an effect, nothing, or a config ID.
ENUM(ShowKind, Nothing = 0, Picture, Model, Effect, Player, Figure);

struct FunctionShowCfg {
  NAMES(int, ID, "function");
  // shown beside the next function to open: a kind and its argument, as "5,20410001"
  NAMES(std::string, ShowModel, "1,picture | 2,figure | 3,effect | 5,config");
  FIELD(int, ShowModelType);
  FIELD(std::string, ShowModelArg);
  NAMES(std::string, ShowIcon, "picture");
  NAMES(std::string, ShowTitle, "text");  // a key, as the texts below
  NAMES(std::string, ShowCond, "text");
  NAMES(std::string, HelpType, "1,picture | 2,figure | 3,effect | 5,config");  // shown in the help about the function
  FIELD(int, HelpTypeType);
  FIELD(std::string, HelpTypeArg);
  NAMES(std::string, HelpText, "text");
  NAMES(std::string, HelpCond, "text");
  NAMES(std::string, OpenType, "1,picture | 2,figure | 3,effect | 5,config");  // shown when the function has opened
  FIELD(int, OpenTypeType);
  FIELD(std::string, OpenTypeArg);
  NAMES(std::string, OpenText, "text");

  void Init();
};
using FunctionShowCfgLoader = LoaderOf<FunctionShowCfg, "function_show_cfg">;
