#pragma once

namespace sandbox {

// Reasons for which the server refuses something. Clients show the text "error_NUMBER"
// (content/texts/server_errors.tsv).
enum ServerError : int {
  NoError = 0,
  WrongPassword = 1,
  ServerFull = 2,
  SignedInElsewhere = 3,  // sent to the connection that is closed
  NameRefused = 10,
  NameTaken = 11,
  NoFreeSlot = 12,
  NoSuchRole = 13,
  NameHasSpace = 14,
  NotPossibleNow = 20,
  BagFull = 21,     // an item stays on the ground
  WaitsBeside = 22,  // the item waits next to the full bag
  TooLittleMoney = 23,  // Player::Error finds this reason by itself, see Deal::ReasonOf
  TooFewThings = 24,
  OnlyForLeaders = 25,  // leaders of a guild
};

}  // namespace sandbox
