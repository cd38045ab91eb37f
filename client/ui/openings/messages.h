/*
 * Opens a message panel with a kind and an optional text; the default kind is not the enum's zero
 * value.
 */
#pragma once
#include "core/opening.h"

ENUM(ErrorMessagePanelEnum, ErrorMessagePanelEnumNone = 0, ErrorMessagePanelEnumTeamEffect,
    ErrorMessagePanelEnumMessage);

struct Alert {  // a floating message, for places without "CityPromptUIPanel"
  ErrorMessagePanelEnum kind = ErrorMessagePanelEnum::ErrorMessagePanelEnumMessage;
  std::optional<std::string> text;
  OPENS("ErrorMessagePanel", kind, text);
};
