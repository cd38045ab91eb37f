#pragma once
#include "net/net_object.h"
#include "ui/buttons/one_request.h"

// The offer to buy a drug that is out. Whoever has declined one isn't asked again until he has been well, or has had
// some.
class MedicineOffer {
 public:
  bool Begin(int item);   // false: he doesn't want it, or it is on its way
  bool IsNew();           // he sees it for the first time
  void Buy(int item);     // quick taps buy once
  static void Decline(int item);
  static void AskAgain(NetObject& player);  // whenever his health, his energy or his bag change
  static bool HasSome(int item);  // or others of its kind
  static bool IsForHealth(int item);

 private:
  bool isSeen_ = false;
  OneRequest buying_;
};
