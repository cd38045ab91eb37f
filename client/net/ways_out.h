#pragma once
#include <span>
#include <string>

#include "base/object.h"
#include "base/variant.h"
#include "net/wire/messages.h"

// Whether the player is asked before a command leads him out of what he has paid for. The room that knows registers a
// class, as for those of net/surroundings.h.
class WaysOut : public Object {
 public:
  using Family = WaysOut;
  virtual std::string WhatIsLost() { return ""; }  // if he left now, as he reads it; "": nothing
  // If so, the command goes once he has said "Yes".
  virtual bool AsksFirst(CLIENT_CUSTOM_MESSAGE_ENUM /*command*/, std::span<const Variant> /*args*/) { return false; }
};
