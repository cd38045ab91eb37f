#pragma once
#include "core/opening.h"

ENUM(ErrorMessagePanelEnum, ErrorMessagePanelEnumNone = 0, ErrorMessagePanelEnumTeamEffect,
    ErrorMessagePanelEnumMessage);

struct Alert {  // a line that floats, for whom "CityPromptUIPanel" isn't there
  ErrorMessagePanelEnum kind = ErrorMessagePanelEnum::ErrorMessagePanelEnumMessage;
  std::optional<std::string> text;
  OPENS("ErrorMessagePanel", kind, text);
};
