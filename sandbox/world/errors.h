#pragma once

namespace sandbox {

// What the server refuses; clients show the text "error_NUMBER" (content/texts/server_errors.tsv).
enum ServerError : int {
  NoError = 0,
  WrongPassword = 1,
  ServerFull = 2,
  SignedInElsewhere = 3,  // sent to the connection that has to go
  NameRefused = 10,
  NameTaken = 11,
  NoFreeSlot = 12,
  NoSuchRole = 13,
  NameHasSpace = 14,
  NotPossibleNow = 20,
  BagFull = 21,     // a thing stays on the ground
  WaitsBeside = 22,  // beside the bag, which is full
  TooLittleMoney = 23,  // Player::Error says so by itself, see Deal::ReasonOf
  TooFewThings = 24,
  OnlyForLeaders = 25,  // of a guild
};

}  // namespace sandbox
